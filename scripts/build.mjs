// Builds what the local service hands to a browser: the module in dist/web, the page that plays
// the host app in dist/host-page, the gallery of the UI kit in dist/gallery.
import { randomBytes } from 'node:crypto';
import { readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants } from 'node:zlib';
import { root, step } from './steps.mjs';

/** A bundle carries its own id into crash reports. */
const bundle = () => ({ CI: '1', EXPO_PUBLIC_BUNDLE_BUILD_ID: randomBytes(4).toString('hex') });

export async function buildForBrowser() {
  const built = await Promise.all([
    buildModule('module for browsers', 'web', 'dist/web'),
    buildModule('gallery of the UI kit', 'web', 'dist/gallery', 'host-page/gallery'),
    buildHostPage(),
  ]);
  return built.every(Boolean);
}

/** `project` is the directory of the entry. */
export async function buildModule(name, platform, directory, project = '.') {
  const output = join(root, directory);
  await rm(output, { recursive: true, force: true });
  const built = await step(name, 'expo', ['export', '-p', platform, '--output-dir', output], {
    cwd: join(root, project),
    env: bundle(),
  });
  if (platform === 'web') await compressFiles(output);
  return built;
}

export const buildHostPage = () => step('host page', 'node', ['host-page/build.mjs']);

const compress = promisify(brotliCompress);

/** Leaves a copy ending in `.br` beside every script, style, page and module of machine code. */
async function compressFiles(directory) {
  const files = await readdir(directory, { recursive: true }).catch(() => []);
  await Promise.all(
    files
      .filter(file => /\.(js|css|html|json|svg|wasm)$/.test(file))
      .map(async file => {
        const bytes = await readFile(join(directory, file));
        const params = { [constants.BROTLI_PARAM_QUALITY]: 9 };
        await writeFile(join(directory, `${file}.br`), await compress(bytes, { params }));
      }),
  );
}
