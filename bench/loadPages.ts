/*
 * Loads the built module and an empty page side by side, so that a benchmark can be given as a
 * ratio that depends less on the machine. Each of the two is served by a local service of its own,
 * and the caller's function measures the open page.
 */
import { cp } from 'node:fs/promises';
import path from 'node:path';
import { chromium, type Browser, type Page } from '@playwright/test';
import { startService } from '../local-service/startService';
import { buildModule } from '../scripts/build.mjs';
import { findChromium } from '../scripts/chromium.mjs';
import { median } from './median';

const dist = path.join(__dirname, '../dist');
const floorDist = path.join(dist, 'bench');

/**
 * Keeps the promise and not just a flag, so that later calls in this process wait for the same
 * build.
 */
let emptyRoot: Promise<void> | undefined;

async function buildEmptyRoot() {
  await buildModule('empty root', 'web', 'dist/bench/web', 'bench/empty-root');
  // Only the empty root is built here. The host page is copied, so dist must already hold it.
  await cp(path.join(dist, 'host-page'), path.join(floorDist, 'host-page'), { recursive: true });
}

/**
 * Loads the module and, in turn with it, the same page with an empty root; nothing is cached.
 * Gives the median of what `measure` says of each.
 */
export async function compareWithEmptyRoot(
  rounds: number,
  measure: (page: Page) => Promise<number>,
) {
  emptyRoot ??= buildEmptyRoot();
  await emptyRoot;
  const services = [await startService({ dist }), await startService({ dist: floorDist })];
  const browser = await chromium.launch({ executablePath: findChromium() });
  const found: number[][] = services.map(() => []);
  // The first round only warms the machine up.
  for (let round = 0; round <= rounds; round++) {
    for (const [index, { url }] of services.entries()) {
      const value = await withPage(browser, `${url}/?user=anna&room=demo&frame=full`, measure);
      if (round > 0) found[index]?.push(value);
    }
  }
  await browser.close();
  for (const service of services) await service.close();
  const [module = NaN, floor = NaN] = found.map(median);
  return { module, floor };
}

async function withPage(
  browser: Browser,
  address: string,
  measure: (page: Page) => Promise<number>,
) {
  // A new context starts with an empty cache, so each load fetches everything again.
  const context = await browser.newContext({
    ignoreHTTPSErrors: true,
    permissions: ['camera', 'microphone'],
    viewport: { width: 412, height: 892 },
  });
  const page = await context.newPage();
  await page.goto(address);
  try {
    return await measure(page);
  } finally {
    await context.close();
  }
}
