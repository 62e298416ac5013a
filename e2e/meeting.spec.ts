/*
 * Plays one meeting between two pages, from the mirror through mute, camera, screen share and
 * raised hands to leaving and coming back. The steps share both pages and build on each other: the
 * microphone that Ben mutes early is still muted when he returns at the end. What people see is
 * looked up by accessible labels, while the media are judged by drawn frames, loudness and the
 * state of the captured tracks.
 */
import { expect, test, type Page } from './harness';

test.use({ ownService: true });

const anna = 'Anna Berg';
const ben = 'Ben Okafor';

const press = (page: Page, name: string) => page.getByRole('button', { name }).click();
const microphone = 'Turn microphone on or off';
const camera = 'Turn camera on or off';
const screenShare = 'Start / Stop sharing your screen';
const hand = 'Raise / Lower your hand';

/**
 * Without the exact match, "Ben Okafor" would also find "Ben Okafor's screen".
 */
const tileOf = (page: Page, person: string) => page.getByLabel(person, { exact: true });
const isMuted = (page: Page, person: string) => tileOf(page, person).getByLabel('Microphone muted');
const handOf = (page: Page, person: string) => tileOf(page, person).getByLabel('Hand raised');

/** Pictures that move, not one that has stopped. */
async function expectPictures(page: Page, place: ReturnType<typeof tileOf>) {
  const video = place.locator('video');
  const drawn = () =>
    video.evaluate(
      (element: HTMLVideoElement) => element.getVideoPlaybackQuality().totalVideoFrames,
    );
  await expect(video).toBeVisible();
  // A frozen video keeps its frame count, so the count has to grow: from 40 it must reach at least
  // 46.
  const before = await drawn();
  await expect.poll(drawn).toBeGreaterThan(before + 5);
}

/** Whether anything of what the others say comes out of the speaker within a while. */
const hearsSomebody = (page: Page) =>
  page.evaluate(async () => {
    const context = new AudioContext();
    const analyser = context.createAnalyser();
    for (const { srcObject, paused } of document.querySelectorAll('audio')) {
      // A paused element makes no sound even if its stream carries some, so it does not count as
      // heard.
      if (!paused && srcObject instanceof MediaStream) {
        // All sources feed one analyser, which mixes them. It is not connected on to the speaker,
        // as it is there for measuring.
        context.createMediaStreamSource(srcObject).connect(analyser);
      }
    }
    const samples = new Float32Array(analyser.fftSize);
    let loudest = 0;
    // Listens for 2.5 seconds, because speech has pauses. The analyser holds 2048 samples by
    // default, about 43 ms at 48 kHz, so a look every 20 ms overlaps with the one before.
    for (const end = performance.now() + 2500; performance.now() < end;) {
      analyser.getFloatTimeDomainData(samples);
      loudest = Math.max(loudest, ...samples.map(Math.abs));
      await new Promise(resolve => setTimeout(resolve, 20));
    }
    // The function is polled and opens a context on each call; browsers limit how many may stay
    // open.
    await context.close();
    return loudest > 0.01;
  });

/** `window.captured`: every track that the devices gave. */
const keepCaptured = (page: Page) =>
  page.addInitScript(() => {
    // An init script runs before the page's own scripts, so the module already finds the wrapped
    // methods when it first asks for a device.
    window.captured = [];
    const { mediaDevices } = navigator;
    for (const name of ['getUserMedia', 'getDisplayMedia'] as const) {
      // These methods throw when called without their mediaDevices object, hence the bind.
      const capture = mediaDevices[name].bind(mediaDevices);
      mediaDevices[name] = async constraints => {
        const stream = await capture(constraints);
        window.captured.push(...stream.getTracks());
        return stream;
      };
    }
  });

/**
 * Stopped tracks stay in the list with the state "ended", so this counts the devices still in use
 * and not those ever opened.
 */
const liveDevices = (page: Page) =>
  page.evaluate(() => window.captured.filter(({ readyState }) => readyState === 'live').length);

declare global {
  interface Window {
    captured: MediaStreamTrack[];
  }
}

test('a meeting of two', async ({ openModule }, testInfo) => {
  const screenshot = (page: Page, name: string) =>
    page.screenshot({ path: testInfo.outputPath(`${name}.png`) });
  const annasPhone = await openModule({ user: 'anna', prepare: keepCaptured });
  const bensPhone = await openModule({ user: 'ben', prepare: keepCaptured });

  await test.step('each looks into the mirror and joins', async () => {
    await expectPictures(annasPhone, tileOf(annasPhone, anna));
    await screenshot(annasPhone, '1 before the meeting');
    await press(annasPhone, 'Join meeting');
    // The hand button shows that Anna is in the meeting. Ben joins after that, so that she is
    // there to get the notice about him.
    await expect(annasPhone.getByRole('button', { name: hand })).toBeVisible();
    await press(bensPhone, 'Join meeting');
    await expect(annasPhone.getByText('Joined the meeting')).toBeVisible();
  });

  await test.step('they see and hear each other', async () => {
    await expectPictures(annasPhone, tileOf(annasPhone, ben));
    await expectPictures(bensPhone, tileOf(bensPhone, anna));
    for (const page of [annasPhone, bensPhone]) {
      await expect.poll(() => hearsSomebody(page)).toBe(true);
    }
    const sounds = () => annasPhone.evaluate(() => window.host.playedSounds);
    // The whole list is compared: one arrival gives one sound, and Anna's own joining gives none.
    await expect.poll(sounds).toEqual(['participantJoined']);
    await screenshot(annasPhone, '2 two people');
  });

  await test.step('Ben mutes his microphone and turns his camera off and on', async () => {
    await press(bensPhone, microphone);
    await expect(isMuted(annasPhone, ben)).toBeVisible();
    // The last word is still on its way.
    await expect.poll(() => hearsSomebody(annasPhone)).toBe(false);

    await press(bensPhone, camera);
    await expect(tileOf(annasPhone, ben).locator('video')).toHaveCount(0);
    // Turning the camera off stops its track and so frees the device. The one live track left is
    // the microphone, which stays captured while muted.
    expect(await liveDevices(bensPhone)).toBe(1);
    await screenshot(annasPhone, '3 Ben without camera and microphone');
    await press(bensPhone, camera);
    await expectPictures(annasPhone, tileOf(annasPhone, ben));
  });

  await test.step('he shares his screen, and then his camera comes back', async () => {
    await press(bensPhone, screenShare);
    await expectPictures(annasPhone, annasPhone.getByLabel("Ben Okafor's screen"));
    // While the screen is shared, Ben's tile has no video; the screen has a place of its own.
    await expect(tileOf(annasPhone, ben).locator('video')).toHaveCount(0);
    await screenshot(annasPhone, '4 a shared screen');
    await press(bensPhone, screenShare);
    await expectPictures(annasPhone, tileOf(annasPhone, ben));
    await expect(annasPhone.getByLabel("Ben Okafor's screen")).toHaveCount(0);
  });

  await test.step('both raise their hands', async () => {
    // Whoever speaks has the hand lowered.
    await press(annasPhone, microphone);
    await expect(isMuted(bensPhone, anna)).toBeVisible();
    await press(bensPhone, hand);
    // Anna raises her hand once Ben's has reached her, which settles the order: Ben is 1 and Anna
    // 2 on both pages.
    await expect(annasPhone.getByText('Hand raised')).toBeVisible();
    await press(annasPhone, hand);
    for (const page of [annasPhone, bensPhone]) {
      await expect(handOf(page, ben)).toHaveText('1');
      await expect(handOf(page, anna)).toHaveText('2');
    }
    await screenshot(bensPhone, '5 raised hands');
    await press(bensPhone, hand);
    await expect(handOf(annasPhone, ben)).toHaveCount(0);
    // With the first hand down, the next one moves up from 2 to 1.
    await expect(handOf(annasPhone, anna)).toHaveText('1');
  });

  await test.step('Ben leaves, and comes back as he was', async () => {
    await press(bensPhone, 'Leave the meeting');
    // The notice stays for a few seconds only.
    await expect(annasPhone.getByText('Left the meeting')).toBeVisible();
    await expect(bensPhone.getByText('Ready to close')).toBeVisible();
    // Leaving gives back microphone and camera, though the page stays open.
    expect(await liveDevices(bensPhone)).toBe(0);
    await expect(tileOf(annasPhone, ben)).toHaveCount(0);

    await press(bensPhone, 'Start again');
    await expectPictures(bensPhone, tileOf(bensPhone, ben));
    // The mute from before he left holds, though nobody pressed the button again.
    await expect(isMuted(bensPhone, ben)).toBeVisible();
  });
});
