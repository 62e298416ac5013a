/*
 * Cuts the media of running meetings and checks that the pictures return sooner than the media
 * engine would notice by itself. The first test drops the media socket through the service's
 * control and also follows mute, raised hand and the number of restarts. The second moves a
 * browser from one real network to another by means of namespaces. Both remove the video elements
 * before the cut, so an old picture cannot pass for a recovered one.
 */
import type { Browser } from '@playwright/test';
import { enter, openLibrary } from './conferenceLibrary/openLibrary';
import { type Page, expect, test } from './harness';
import { PhoneNetworks } from './harness/phoneNetworks';

test.use({ ownService: true });

interface Directory {
  people: { name: string; sessionToken: string }[];
}

/** Comes to the conference with microphone and camera. */
async function join(page: Page, serviceUrl: string, { people }: Directory, user: string) {
  await openLibrary(page, serviceUrl);
  await enter(page, people.find(({ name }) => name === user)!.sessionToken);
}

/** The media engine takes 17 seconds to notice a cut; the word of the phone's network spares them. */
const UNNOTICED_MS = 15_000;

/** Waits until so many videos of the others move. */
const seesVideos = (page: Page, count: number, timeout?: number) =>
  page.waitForFunction(
    expected => {
      const videos = [...document.querySelectorAll('video')];
      // The number has to match exactly, and a video without a drawn frame does not count yet.
      return (
        videos.length === expected &&
        videos.every(video => video.getVideoPlaybackQuality().totalVideoFrames > 0)
      );
    },
    count,
    { timeout },
  );

/** What moves from now on is new. */
const forgetVideos = (page: Page) =>
  page.evaluate(() => document.querySelectorAll('video').forEach(video => video.remove()));

// The first test opens its contexts by hand in a browser that outlives the test, so they are
// closed here.
test.afterEach(({ browser }) => Promise.all(browser.contexts().map(context => context.close())));

test('a meeting outlives three cuts of its media, and nobody loses what he had', async ({
  browser,
  contextOptions,
  serviceUrl,
  control,
  journal,
}) => {
  const directory = (await control('GET', 'directory')) as Directory;
  const [anna, ben] = (await Promise.all(
    ['anna', 'ben'].map(async user => {
      const page = await (await browser.newContext(contextOptions)).newPage();
      await join(page, serviceUrl, directory, user);
      return page;
    }),
  )) as [Page, Page];
  await seesVideos(anna, 1);
  await anna.evaluate(async () => {
    const { participant } = window;
    participant['conference'].setLocalParticipantProperty('raisedHand', 'up');
    await participant.mute('audio');
    await participant.share();
  });
  const expectAllThere = async () => {
    // Anna sees Ben's camera; Ben sees Anna's camera and her screen, hence one and two.
    await Promise.all([seesVideos(anna, 1), seesVideos(ben, 2)]);
    const seen = await ben.evaluate(() => {
      const [other] = window.participant['conference'].getParticipants();
      return { hand: other!.getProperty('raisedHand'), isMuted: other!.isAudioMuted() };
    });
    // Read on Ben's side, so the state must have survived at the other end and not just on Anna's
    // page.
    expect(seen).toEqual({ hand: 'up', isMuted: true });
  };
  const cut = async (isNetworkChange: boolean) => {
    await Promise.all([forgetVideos(anna), forgetVideos(ben)]);
    await control('POST', 'drop', { user: 'anna', socket: 'media' });
    // Plays the phone's word of a new network. Without it the cut goes unnoticed until the media
    // engine finds out.
    if (isNetworkChange) await anna.evaluate(() => dispatchEvent(new Event('online')));
    return Date.now();
  };
  const restarts = async () => (await journal('session')).filter(({ isRestart }) => isRestart);

  await expectAllThere();
  // The first cut comes without word from the network, so no time limit applies to it. It accounts
  // for restart 1, and the loop goes on with 2 and 3.
  await cut(false);
  await expectAllThere();
  for (const count of [2, 3]) {
    const cutAt = await cut(true);
    await expectAllThere();
    expect(await restarts()).toHaveLength(count);
    // The time from the cut to the newest restart in the journal, not to the returned picture.
    const passedMs = (await restarts()).at(-1)!.at - cutAt;
    // A delay of at least a second, the ping, and two seconds for the media to come back.
    expect(passedMs).toBeGreaterThan(3000);
    expect(passedMs).toBeLessThan(UNNOTICED_MS);
  }

  // The fourth cut ends in a failure shown to Anna: the restarts stay at three, and she learns of
  // it within the same limit.
  const cutAt = await cut(true);
  await expect
    .poll(() => anna.evaluate(() => window.participant.failures))
    .toEqual([['conference.iceFailed']]);
  expect(Date.now() - cutAt).toBeLessThan(UNNOTICED_MS);
  expect(await restarts()).toHaveLength(3);
});

test('a phone that changes its network has the picture back before the media engine misses it', async ({
  playwright,
  launchOptions,
  contextOptions,
}) => {
  const networks = PhoneNetworks.create();
  // The skip ends the test here when there are no networks, so the code below can count on them.
  test.skip(!networks, 'It takes Linux and root');
  const browsers: Browser[] = [];
  const open = async (place: 'phone' | 'outside') => {
    const executablePath = test.info().outputPath(place);
    // The written script takes the place of the browser's executable, so the whole browser runs
    // inside the namespace.
    await networks!.writeCommand(launchOptions.executablePath!, place, executablePath);
    const browser = await playwright.chromium.launch({ ...launchOptions, executablePath });
    browsers.push(browser);
    return (await browser.newContext(contextOptions)).newPage();
  };
  try {
    const url = await networks!.startService();
    const [anna, ben] = await Promise.all([open('phone'), open('outside')]);
    // The service listens on the loopback address of the outside namespace, which this process
    // cannot reach from its own. Ben's browser is in there, so it fetches the directory and the
    // text is read from its page.
    await ben.goto(`${url}/control/directory`);
    const directory: Directory = JSON.parse(await ben.innerText('body'));
    await Promise.all([join(anna, url, directory, 'anna'), join(ben, url, directory, 'ben')]);
    await Promise.all([seesVideos(anna, 1), seesVideos(ben, 1)]);

    await Promise.all([forgetVideos(anna), forgetVideos(ben)]);
    networks!.change();
    // The limit lies below the 17 seconds of the media engine, so a pass means that the change of
    // network itself brought the pictures back.
    await Promise.all([anna, ben].map(page => seesVideos(page, 1, UNNOTICED_MS)));
    expect(await anna.evaluate(() => window.participant.failures)).toEqual([]);
  } finally {
    await Promise.all(browsers.map(browser => browser.close()));
    // The namespaces go last, after the browsers that run inside them.
    networks!.close();
  }
});
