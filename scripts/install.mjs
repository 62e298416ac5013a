// What a fresh clone lacks: the packages and a browser to test with.
import { execFileSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { findChromium } from './chromium.mjs';
import { report, root, step } from './steps.mjs';

/** Installs the packages when the lock file names others than those that are there. */
export async function installPackages() {
  if (packagesAreInstalled()) return;
  console.log('Installing the packages, which takes a minute or two …');
  // `install` follows the lock file too, and changes only what differs.
  const command = existsSync(`${root}node_modules`) ? ['install', '--no-save'] : ['ci'];
  if (!(await step('packages', 'npm', [...command, '--no-audit', '--no-fund']))) process.exit(1);
}

function packagesAreInstalled() {
  const installed = `${root}node_modules/.package-lock.json`;
  if (!existsSync(installed)) return false;
  const { packages: there } = JSON.parse(readFileSync(installed, 'utf8'));
  const { packages: wanted } = JSON.parse(readFileSync(`${root}package-lock.json`, 'utf8'));
  return Object.entries(wanted).every(
    ([path, { version, optional }]) =>
      path === '' || there[path]?.version === version || (optional && !there[path]),
  );
}

/** Resolves to whether there is a browser that runs. */
export async function installChromium() {
  if (!findChromium() && process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    const options = { env: { DEBIAN_FRONTEND: 'noninteractive' } };
    const install =
      'apt-get update && apt-get install --yes chromium fonts-noto-color-emoji iproute2';
    await step('Chromium', 'sh', ['-c', install], options);
  }
  const browser = findChromium();
  try {
    if (browser) execFileSync(browser, ['--version'], { stdio: 'ignore' });
  } catch {
    report('Chromium', false, Date.now(), `${browser} doesn't run.`);
    return false;
  }
  if (browser) return true;
  report(
    'Chromium',
    false,
    Date.now(),
    'The browser tests need Chromium, and there is none on PATH. Install it (Debian: sudo apt-get\n' +
      'install chromium), or name the one you have: CHROMIUM=/path/to/chromium npm test',
  );
  return false;
}
