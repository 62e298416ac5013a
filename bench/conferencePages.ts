import path from 'node:path';
import { chromium, type Page } from '@playwright/test';
import { openLibrary } from '../e2e/conferenceLibrary/openLibrary';
import type {} from '../e2e/conferenceLibrary/participant';
import { readSessionTokens } from '../local-service/conference/testClient';
import { startService } from '../local-service/startService';
import { fakeDevices, findChromium } from '../scripts/chromium.mjs';
import { median } from './median';
import type {} from './pages/bareParticipant';

const ROUND_TRIP_MS = 200;

interface Scripted {
  count: number;
  media: string[];
}

/**
 * Puts a person with the library (or with what `open` opens) into a conference with these others,
 * and in turn with him one with a bare peer connection; the way to the bridge takes its time. Gives
 * the median of what `measure` says of each.
 */
export async function compareWithBareConnection(
  rounds: number,
  others: Scripted,
  measure: (page: Page, token: string, isBare: boolean) => Promise<number>,
  open: (page: Page, serviceUrl: string) => Promise<void> = openLibrary,
) {
  const service = await startService();
  const { anna } = await readSessionTokens(service.url);
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: fakeDevices,
  });
  const found: Record<'library' | 'bare', number[]> = { library: [], bare: [] };
  // The first round only warms the machine up.
  for (let round = 0; round <= rounds; round++) {
    for (const kind of ['library', 'bare'] as const) {
      const context = await browser.newContext({
        ignoreHTTPSErrors: true,
        permissions: ['camera', 'microphone'],
      });
      const control = (call: string, data = {}) =>
        context.request.post(`${service.url}/control/${call}`, { data });
      await control('reset');
      await control('link', { user: 'anna', delayMs: ROUND_TRIP_MS / 2 });
      await control('people', { room: 'demo', ...others });
      const page = await context.newPage();
      const isBare = kind === 'bare';
      if (isBare) {
        await openLibrary(page, service.url, path.join(__dirname, 'pages/bareParticipant.ts'));
      } else {
        await open(page, service.url);
      }
      const value = await measure(page, anna!, isBare);
      if (round > 0) found[kind].push(value);
      await context.close();
    }
  }
  await browser.close();
  await service.close();
  return { library: median(found.library), bare: median(found.bare) };
}
