// `npm run bench` measures everything in bench/, `npm run bench -- start` one of it. Each line:
// name, ratio to a floor measured in the same run, goal.
import { readdir } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import { buildForBrowser } from './build.mjs';
import { installChromium, installPackages } from './install.mjs';
import { root } from './steps.mjs';

await installPackages();
if (!(await installChromium()) || !(await buildForBrowser())) process.exit(1);
const { register } = await import('tsx/cjs/api');
register();
const require = createRequire(import.meta.url);

const chosen = process.argv.slice(2);
for (const file of (await readdir(join(root, 'bench'))).sort()) {
  const name = file.replace(/\.ts$/, '');
  if (name === file || (chosen.length > 0 && !chosen.includes(name))) continue;
  const { measure, goal } = require(`../bench/${file}`);
  // Others only help to measure.
  if (measure) console.log(`${name} ${(await measure()).toFixed(2)} ${goal}`);
}
