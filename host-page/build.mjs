// Builds the host page: `node host-page/build.mjs [--output-dir dist/host-page]`
import { cp } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import { build } from 'esbuild';

/**
 * Resolves from this script's place, so the default paths don't depend on where the command is
 * run. A relative `--output-dir` does.
 */
const here = name => fileURLToPath(new URL(name, import.meta.url));

const { values } = parseArgs({
  options: { 'output-dir': { type: 'string', default: here('../dist/host-page') } },
});
const outdir = values['output-dir'];

await build({
  entryPoints: { 'host-page': here('main.ts') },
  outdir,
  bundle: true,
  format: 'esm',
  target: 'es2022',
  minify: true,
  sourcemap: true,
  logLevel: 'warning',
});
// The bundle holds only what `main.ts` imports; the page and sounds have to be copied.
await cp(here('index.html'), `${outdir}/index.html`);
await cp(here('sounds'), `${outdir}/sounds`, { recursive: true });
