// `npm test`: everything that must hold, from the types to two people in a browser.
import { mkdir, readFile, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { buildForBrowser, buildModule } from './build.mjs';
import { installChromium, installPackages } from './install.mjs';
import { root, step } from './steps.mjs';

const rooms = ['src', 'vantro-client', 'contract', 'host-page', 'local-service', 'e2e', 'bench'];
const totals = { passed: 0, failed: 0 };

// Results of an earlier run have to go first: if Jest or Playwright ended before writing its file,
// readResult would find the old one and its tests would be counted again.
await rm(join(root, 'test-results'), { recursive: true, force: true });
await mkdir(join(root, 'test-results'));
await installPackages();

// Each row runs beside the others, its steps one after the other.
const [browserBuildIsThere] = await Promise.all([
  count(buildForBrowser()),
  (async () => {
    await check('types for the phone', 'tsc', ['-p', 'tsconfig.json']);
    await check('types for browsers', 'tsc', ['-p', 'tsconfig.web.json']);
    await check('types for Node.js', 'tsc', ['-p', 'tsconfig.node.json']);
    await check('types of vantro-client', 'tsc', ['-p', 'vantro-client/tsconfig.json']);
  })(),
  (async () => {
    await check('lint', 'eslint', ['.']);
    await check('formatting', 'prettier', ['--check', '--log-level', 'warn', '.']);
    await check('walls between the rooms', 'depcruise', [
      '--output-type',
      'err-long',
      ...rooms,
      'index.ts',
      'index.web.ts',
    ]);
  })(),
  unitTests().then(() => count(buildModule('module for Android', 'android', 'dist/android'))),
]);
// A missing browser is one failure of its own. A failed build was already counted in its row
// above, so then the browser tests are left out without another failure.
if (!(await installChromium())) totals.failed += 1;
else if (browserBuildIsThere) await browserTests();

console.log(`${totals.passed} passed, ${totals.failed} failed`);
// Setting the code instead of calling process.exit lets output that is still pending be written.
process.exitCode = totals.failed ? 1 : 0;

function check(...args) {
  return count(step(...args));
}

/**
 * Hands the outcome on after counting it, which is how the first row tells whether the browser
 * build is there.
 */
async function count(outcome) {
  const passed = await outcome;
  totals[passed ? 'passed' : 'failed'] += 1;
  return passed;
}

async function unitTests() {
  const file = 'test-results/unit.json';
  const passed = await step('unit tests', 'jest', [
    '--ci',
    '--silent',
    '--json',
    `--outputFile=${file}`,
  ]);
  // A test file that breaks while loading has no failed tests to show, so it is added as one: 2
  // failed tests and 1 broken file make 3.
  const result = await readResult(file);
  addTests(
    passed,
    result?.numPassedTests ?? 0,
    (result?.numFailedTests ?? 0) + (result?.numRuntimeErrorTestSuites ?? 0),
  );
}

async function browserTests() {
  const passed = await step('browser tests', 'playwright', ['test']);
  const stats = (await readResult('test-results/browser.json'))?.stats;
  // A test that passed only when repeated counts as failed here, even if Playwright itself ends
  // with success.
  addTests(passed, stats?.expected ?? 0, (stats?.unexpected ?? 0) + (stats?.flaky ?? 0));
}

/** A run that failed without a failed test still counts as one. */
function addTests(runPassed, passed, failed) {
  totals.passed += passed;
  // If Jest crashes before it writes anything, both numbers arrive as 0 and the maximum makes that
  // 1 failure. After a successful run the number stays as it is.
  totals.failed += runPassed ? failed : Math.max(failed, 1);
}

async function readResult(file) {
  try {
    return JSON.parse(await readFile(join(root, file), 'utf8'));
  } catch {
    // It ended before it could write its results.
    return undefined;
  }
}
