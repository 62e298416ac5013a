import path from 'node:path';
import type { Page } from '@playwright/test';
import { build, type Plugin } from 'esbuild';
import type {} from './services';

const bundles = new Map<string, Promise<string>>();

/** Puts the module's services in the place of the whole module: `window.services`. */
export const playServices = (page: Page) => playScript(page, path.join(__dirname, 'services.ts'));

/** Puts a script that uses the module's code in the place of the whole module. */
export async function playScript(page: Page, script: string): Promise<void> {
  const bundle = bundles.get(script) ?? bundleScript(script);
  bundles.set(script, bundle);
  const body = await bundle;
  await page.route('**/module-scripts', route => route.fulfill({ json: ['/played.js'] }));
  await page.route('**/played.js', route =>
    route.fulfill({ body, contentType: 'text/javascript' }),
  );
}

async function bundleScript(script: string): Promise<string> {
  const { outputFiles } = await build({
    entryPoints: [script],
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
