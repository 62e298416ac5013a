/*
 * Compares joining through the library with joining over a bare peer connection, as a ratio of
 * median times. Both pages offer the same calls, so one function times either.
 */
import type { Page } from '@playwright/test';
import { compareWithBareConnection } from './conferencePages';

/** From the request to join until the first picture of somebody else's camera is drawn. */
export const goal = 1.3;

export async function measure() {
  const others = { count: 1, media: ['camera', 'audio'] };
  const { library, bare } = await compareWithBareConnection(7, others, timeJoin);
  return library / bare;
}

export const timeJoin = (page: Page, token: string, isBare: boolean) =>
  page.evaluate(
    async ([sessionToken, plain]) => {
      const person = plain ? window.bare : window.participant;
      await person.open('audio');
      await person.open('video');
      // The devices are already open, so their start doesn't count. The picture's time is on the
      // same clock.
      const start = performance.now();
      await person.join('demo-main', sessionToken);
      return (await person.firstPicture) - start;
    },
    [token, isBare] as const,
  );
