import path from 'node:path';
import type { Page } from '@playwright/test';
import { build, type Plugin } from 'esbuild';
import type {} from './services';

let bundle: Promise<string> | undefined;

/** Puts the module's services in the place of the whole module: `window.services`. */
export async function playServices(page: Page): Promise<void> {
  bundle ??= bundleServices();
  const body = await bundle;
  await page.route('**/module-scripts', route => route.fulfill({ json: ['/services.js'] }));
  await page.route('**/services.js', route =>
    route.fulfill({ body, contentType: 'text/javascript' }),
  );
}

async function bundleServices(): Promise<string> {
  const { outputFiles } = await build({
    entryPoints: [path.join(__dirname, 'services.ts')],
    bundle: true,
    write: false,
    // As Metro builds for browsers.
    alias: { 'react-native': 'react-native-web' },
    resolveExtensions: ['.web.tsx', '.web.ts', '.web.js', '.tsx', '.ts', '.js', '.json'],
    define: { 'process.env': '{}', __DEV__: 'false', global: 'window' },
    loader: { '.js': 'jsx', '.ttf': 'empty', '.woff2': 'empty', '.png': 'empty' },
    jsx: 'automatic',
    plugins: [withoutToolkitVersion],
    logLevel: 'error',
  });
  return outputFiles[0]!.text;
}

/** It stands in a file of React Native's own language. */
const withoutToolkitVersion: Plugin = {
  name: 'without-toolkit-version',
  setup: ({ onLoad }) =>
    onLoad({ filter: /toolkitVersion\.web\.ts$/ }, () => ({
      contents: 'export const toolkitVersion = "";',
    })),
};
