/*
 * Compares the way from the press on the button to somebody else's picture with a bare join, as a
 * ratio of medians. The module's page is opened up to its own camera picture first, so only what
 * follows the press counts.
 */
import type { Page } from '@playwright/test';
import { compareWithBareConnection } from './conferencePages';
import { timeJoin } from './join';

/** From the press on "Join meeting" until somebody else's first picture, through the whole module. */
export const goal = 1.5;

export async function measure() {
  const others = { count: 1, media: ['camera', 'audio'] };
  const { library: module, bare } = await compareWithBareConnection(
    7,
    others,
    (page, token, isBare) => (isBare ? timeJoin(page, token, isBare) : timePress(page)),
    openMeeting,
  );
  return module / bare;
}

const joinButton = (page: Page) => page.getByRole('button', { name: 'Join meeting' });

async function openMeeting(page: Page, serviceUrl: string) {
  await page.goto(`${serviceUrl}/?user=anna&room=demo&frame=full&language=en`);
  await joinButton(page).waitFor();
  // Nobody presses before seeing himself.
  await page.waitForFunction(() => document.querySelector('video')?.videoWidth);
}

async function timePress(page: Page) {
  // Not awaited yet: the listeners must be in the page before the click below, or the press would
  // go unseen and the promise would never be fulfilled.
  const took = page.evaluate(async () => {
    const mirror = document.querySelector('video');
    const pressed = new Promise<number>(resolve =>
      addEventListener('click', ({ timeStamp }) => resolve(timeStamp), {
        capture: true,
        once: true,
      }),
    );
    const drawn = new Promise<number>(resolve => {
      const observer = new MutationObserver(() => {
        // The only video so far is the user's own, so any other element is somebody else's.
        const other = [...document.querySelectorAll('video')].find(video => video !== mirror);
        if (!other) return;
        observer.disconnect();
        other.requestVideoFrameCallback(resolve);
      });
      observer.observe(document.body, { childList: true, subtree: true });
    });
    return (await drawn) - (await pressed);
  });
  await joinButton(page).click();
  return took;
}
