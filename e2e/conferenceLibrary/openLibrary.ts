import path from 'node:path';
import type { Page } from '@playwright/test';
import { bundleScript } from '../harness/playScript';

/**
 * The library on a page that draws nothing: `window.participant`. The page has to come from the
 * service itself, or the browser keeps it away from sockets on this machine.
 */
export async function openLibrary(
  page: Page,
  serviceUrl: string,
  script = path.join(__dirname, 'participant.ts'),
): Promise<void> {
  await page.goto(`${serviceUrl}/api`);
  await page.addScriptTag({ content: await bundleScript(script) });
}

/** Comes with a microphone and a camera. Fulfils with the person's endpoint id. */
export function enter(page: Page, sessionToken: string): Promise<string> {
  return page.evaluate(async token => {
    await window.participant.open('audio');
    await window.participant.open('video');
    return window.participant.join('demo-main', token);
  }, sessionToken);
}
