import { compareWithEmptyRoot } from './loadPages';

/** What a browser loads, compressed, before it can show the first screen. */
export const goal = 8;

export async function measure() {
  const { module, floor } = await compareWithEmptyRoot(1, async page => {
    await page.locator('#root > *').first().waitFor({ state: 'attached' });
    return page.evaluate(() =>
      performance
        .getEntriesByType('resource')
        .map(entry => (entry as PerformanceResourceTiming).encodedBodySize)
        .reduce((sum, size) => sum + size, 0),
    );
  });
  return module / floor;
}
