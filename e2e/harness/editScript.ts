import type { Page } from '@playwright/test';

/** Changes the module's built script on its way to the browser, to reach what no screen reaches yet. */
export async function editScript(page: Page, place: RegExp, change: string): Promise<void> {
  await page.route('**/_expo/**/*.js', async route => {
    const script = await (await route.fetch()).text();
    if (!place.test(script)) throw new Error(`The script has no ${place}`);
    await route.fulfill({ contentType: 'text/javascript', body: script.replace(place, change) });
  });
}
