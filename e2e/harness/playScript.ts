import type { Page } from '@playwright/test';
import { build, type Plugin } from 'esbuild';

/** Puts a script that uses the module's code in the place of the whole module. */
export async function playScript(page: Page, script: string): Promise<void> {
  await playModule(page, await bundleScript(script));
}

/** Puts this code in the place of the module. */
export async function playModule(page: Page, body: string): Promise<void> {
  await page.route('**/module-scripts', route => route.fulfill({ json: ['/played.js'] }));
  await page.route('**/played.js', route =>
    route.fulfill({ body, contentType: 'text/javascript' }),
  );
}

const bundles = new Map<string, Promise<string>>();

/** Builds each script once, as Metro builds for browsers. */
export function bundleScript(script: string): Promise<string> {
  const bundle = bundles.get(script) ?? buildScript(script);
  bundles.set(script, bundle);
  return bundle;
}

async function buildScript(script: string): Promise<string> {
  const { outputFiles } = await build({
    entryPoints: [script],
    bundle: true,
    write: false,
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
