import path from 'node:path';
import type { Page } from '@playwright/test';

const bundles = new Map<string, Promise<string>>();

/**
 * The library on a page that draws nothing: `window.participant`. The page has to come from the
 * service itself, or the browser keeps it away from sockets on this machine.
 */
export async function openLibrary(
  page: Page,
  serviceUrl: string,
  script = path.join(__dirname, 'participant.ts'),
): Promise<void> {
  const content = bundles.get(script) ?? bundle(script);
  bundles.set(script, content);
  await page.goto(`${serviceUrl}/api`);
  await page.addScriptTag({ content: await content });
}

/** Comes with a microphone and a camera. Fulfils with the person's endpoint id. */
export function enter(page: Page, sessionToken: string): Promise<string> {
  return page.evaluate(async token => {
    await window.participant.open('audio');
    await window.participant.open('video');
    return window.participant.join('demo-main', token);
  }, sessionToken);
}

async function bundle(script: string): Promise<string> {
  // Loaded by the measurements, a module that is imported at the top can't find its own files.
  const { build } = await import('esbuild');
  const { outputFiles } = await build({
    entryPoints: [script],
    bundle: true,
    write: false,
    // Where Metro and jest put the module's settings.
    define: { 'process.env': '{}' },
  });
  return outputFiles[0]!.text;
}
