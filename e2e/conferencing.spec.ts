/*
 * Checks that two people, played by the bundled `libraryPage.ts` in the module's place, get each
 * other's pictures and sound, a shared screen, a mute and a departure. The page's script is built
 * once per worker, in memory, and `playLibrary` serves it through two routes that have to exist
 * before the page opens.
 */
import { build } from 'esbuild';
import { expect, test, type Page } from './harness';
import type {} from './libraryPage';

test.use({ ownService: true });

let library: string;

test.beforeAll(async () => {
  // There is no `process` in a browser, so the build writes the id into the code.
  const { outputFiles } = await build({
    entryPoints: ['e2e/libraryPage.ts'],
    bundle: true,
    write: false,
    define: { 'process.env.EXPO_PUBLIC_BUNDLE_BUILD_ID': '"test"' },
  });
  library = outputFiles[0]!.text;
});

async function playLibrary(page: Page) {
  // The host is told to load just `/library.js`, which the second route answers from memory.
  await page.route('**/module-scripts', route => route.fulfill({ json: ['/library.js'] }));
  await page.route('**/library.js', route =>
    route.fulfill({ body: library, contentType: 'text/javascript' }),
  );
}

/** Waits for pictures that move. */
const seesMoving = (page: Page, what: 'camera' | 'desktop') =>
  page.waitForFunction(selector => {
    const video = document.querySelector<HTMLVideoElement>(selector);
    return video && video.getVideoPlaybackQuality().totalVideoFrames > 10;
  }, `video.${what}`);

test('two people see and hear each other', async ({ openModule }) => {
  const anna = await openModule({ user: 'anna', prepare: playLibrary });
  const ben = await openModule({ user: 'ben', prepare: playLibrary });
  await Promise.all([seesMoving(anna, 'camera'), seesMoving(ben, 'camera')]);
  await anna.waitForFunction(async () => {
    const statistics = await window.conference.getActivePeerConnection()!.getStats();
    return [...statistics.values()].some(
      ({ type, totalAudioEnergy }) => type === 'inbound-rtp' && totalAudioEnergy > 0,
    );
  });

  await ben.evaluate(() => window.shareScreen());
  await seesMoving(anna, 'desktop');

  await ben.evaluate(() => window.conference.getLocalVideoTrack()!.mute());
  // The camera still exists but is muted, so the one source left is the shared screen.
  await anna.waitForFunction(() => {
    const [other] = window.conference.getParticipants();
    const [camera] = other!.getTracksByMediaType('video');
    return camera!.isMuted() && window.conference.getForwardedSources().length === 1;
  });

  await ben.evaluate(() => window.conference.leave());
  await expect(anna.locator('video, audio')).toHaveCount(0);
});
