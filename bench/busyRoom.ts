import path from 'node:path';
import { chromium } from '@playwright/test';
import { playScript } from '../e2e/harness/playScript';
import { startService } from '../local-service/startService';
import { findChromium } from '../scripts/chromium.mjs';
import type {} from './pages/busyRoom';

/** One action through the whole store with a thousand people in the room, to one with ten. */
export const goal = 1.5;

export async function measure() {
  const service = await startService();
  const browser = await chromium.launch({ executablePath: findChromium() });
  const page = await browser.newPage({ ignoreHTTPSErrors: true });
  await playScript(page, path.join(__dirname, 'pages/busyRoom.ts'));
  await page.goto(`${service.url}/?user=anna&room=demo&frame=full`);
  await page.waitForFunction(() => window.createDispatch);
  const ratio = await page.evaluate(() => {
    const dispatchAmongMany = window.createDispatch(1000);
    const dispatchAmongFew = window.createDispatch(10);
    // The quickest round is the one that nothing else on the machine disturbed.
    let many = Infinity;
    let few = Infinity;
    for (let round = 0; round < 100; round++) {
      many = Math.min(many, dispatchAmongMany(2000));
      few = Math.min(few, dispatchAmongFew(2000));
    }
    return many / few;
  });
  await browser.close();
  await service.close();
  return ratio;
}
