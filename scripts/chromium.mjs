import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

/** For a browser that hears a tone, sees a test picture and asks nobody. */
export const fakeDevices = [
  '--use-fake-device-for-media-stream',
  '--use-fake-ui-for-media-stream',
  '--autoplay-policy=no-user-gesture-required',
];

/** The browser that the setting CHROMIUM names, else the one on PATH. */
export function findChromium() {
  const directories = (process.env.PATH ?? '').split(delimiter);
  const candidates = names.flatMap(name => directories.map(directory => join(directory, name)));
  return process.env.CHROMIUM || candidates.find(existsSync);
}
