/*
 * Configures the browser tests in `e2e`: after a global setup they run in parallel, on half of the
 * machine's logical cores, in a touch viewport of phone size. HTTPS errors are ignored so that a
 * certificate made locally doesn't stop a page from loading.
 */
import { defineConfig } from '@playwright/test';
import { fakeDevices, findChromium } from './scripts/chromium.mjs';

export default defineConfig({
  testDir: 'e2e',
  globalSetup: './e2e/harness/globalSetup.ts',
  outputDir: 'test-results/browser',
  reporter: [['list'], ['json', { outputFile: 'test-results/browser.json' }]],
  fullyParallel: true,
  workers: '50%',
  // Pictures and pages take their time where many browsers share a busy machine.
  timeout: 180_000,
  expect: { timeout: 20_000 },
  forbidOnly: Boolean(process.env.CI),
  use: {
    ignoreHTTPSErrors: true,
    permissions: ['camera', 'microphone'],
    viewport: { width: 412, height: 892 },
    locale: 'en-GB',
    hasTouch: true,
    screenshot: 'only-on-failure',
    launchOptions: {
      executablePath: findChromium(),
      args: fakeDevices,
    },
  },
});
