/*
 * Browser tests of how the module starts, follows the phone's state and is replaced within the
 * host page. Each opens a page through `openModule`, drives it by `window.host` and checks the
 * screen, the journal of reports or both. The `prepare` helpers change the page before the module
 * runs in it: one counts the listeners on the host, the other refuses scripts that are loaded
 * later.
 */
import type { HostPage } from '../src/shared/platform/hostPage';
import { expect, test, type Page } from './harness';
import { playServices } from './services/playServices';

const question = {
  de: 'Bereit für das Meeting?',
  en: 'Are you ready to join?',
};

test.use({ ownService: true });

test('speaks the host’s language, and the phone’s once the host takes it away', async ({
  openModule,
}) => {
  const page = await openModule({ language: 'de' });
  const text = page.getByText(question.de);
  await expect(text).toBeVisible();
  // The handle stays with this one DOM node. If the screen were mounted again, the node would be
  // detached and still hold the German text, so reading English from it proves an update in place.
  const shown = await text.elementHandle();

  await page.evaluate(() => window.host.change({ language: undefined }));
  await expect(page.getByText(question.en)).toBeVisible();
  expect(await shown?.textContent(), 'the same screen goes on').toBe(question.en);
});

test('a start that fails is reported once, without secrets, and the host may close', async ({
  openModule,
  journal,
  sessionTokens,
}) => {
  const page = await openModule({ pinCode: '480913', prepare: refuseLaterScripts });
  await expect(page.getByText('Ready to close')).toBeVisible();

  const crashes = async () => (await journal('report')).filter(({ type }) => type === 'event');
  // Polled, since the report may reach the journal later than the text reaches the screen.
  await expect.poll(crashes).toHaveLength(1);
  const everything = JSON.stringify(await journal('report'));
  // Shows that the journal has content; without this, the search for secrets would pass on an
  // empty one.
  expect(everything).toContain('Loading module');
  for (const secret of ['480913', ...Object.values(sessionTokens)]) {
    expect(everything).not.toContain(secret);
  }
});

test('a script taken anew in the same page leaves nothing of the old one running', async ({
  openModule,
}) => {
  const page = await openModule({ language: 'en', prepare: countSubscriptions });
  const text = page.getByText(question.en);
  await expect(text).toBeVisible();
  const before = await text.elementHandle();
  const subscriptions = () => page.evaluate(() => window.subscriptions);
  // The first start sets the measure. If it left 5 listeners and the old script kept its own, the
  // count would settle at 10 and not come back to 5.
  const atFirst = await subscriptions();

  await page.evaluate(() => window.host.takeScriptAnew());
  await expect(text).toBeVisible();
  expect(await before?.evaluate(element => element.isConnected)).toBe(false);
  await expect.poll(subscriptions).toBe(atFirst);
});

test('reads the phone’s state; what can’t be read is reported once and left out', async ({
  openModule,
  journal,
}) => {
  const page = await openModule({ prepare: playServices });
  const read = () => page.evaluate(() => window.services.power.read());
  await page.evaluate(() =>
    window.host.change({ batteryLevel: 0.42, batteryState: 'charging', thermalState: 'serious' }),
  );
  expect(await read()).toEqual({
    batteryLevel: 42,
    batteryState: 'charging',
    lowPowerMode: false,
    brightness: 50,
    brightnessMode: 'auto',
    thermalState: 'serious',
    usedMemory: 250_000_000,
    screenOn: true,
  });
  expect(await journal('report')).toEqual([]);

  await page.evaluate(() => window.host.change({ failing: ['battery', 'thermalState'] }));
  // The two failures look different to a caller: without the battery its three fields are missing,
  // while the heat is still there as 'unknown'.
  expect(await read()).toEqual({
    brightness: 50,
    brightnessMode: 'auto',
    thermalState: 'unknown',
    usedMemory: 250_000_000,
    screenOn: true,
  });
  // Takes the first code found anywhere in a report's JSON, whichever field holds it. A report
  // without one gives undefined, so it would fail the comparison too.
  const codes = async () =>
    (await journal('report')).map(report => /GET_\w+_ERROR/.exec(JSON.stringify(report))?.[0]);
  // Sorted, because the two reports may arrive in either order.
  await expect
    .poll(async () => (await codes()).sort())
    .toEqual(['GET_BATTERY_INFO_ERROR', 'GET_THERMAL_STATE_ERROR']);
});

declare global {
  interface Window {
    subscriptions: number;
  }
}

/** `window.subscriptions`: how many listeners the host page has for the phone's state. */
const countSubscriptions = (page: Page) =>
  page.addInitScript(() => {
    let host: HostPage;
    window.subscriptions = 0;
    // This script runs before those of the page, when there is no host yet. The setter waits for
    // the page to assign `window.host` and wraps it at that moment; readers get the wrapped one.
    Object.defineProperty(window, 'host', {
      get: () => host,
      set(played: HostPage) {
        const onChange: HostPage['onChange'] = listener => {
          window.subscriptions += 1;
          const remove = played.onChange(listener);
          return () => {
            window.subscriptions -= 1;
            remove();
          };
        };
        // The real host becomes the prototype, so all but `onChange` is inherited from it.
        host = Object.create(played, { onChange: { value: onChange } });
      },
    });
  });

/** The conferencing library is loaded when the module starts up; without it there is no meeting. */
const refuseLaterScripts = (page: Page) =>
  page.route('**/_expo/**/*.js', async route => {
    const { origin, pathname } = new URL(route.request().url());
    // The list is asked for outside the page's own requests, so this route can't catch it. A
    // script on the list goes on; one loaded later is aborted, which makes the start fail.
    const firstScripts = await (await page.request.get(`${origin}/module-scripts`)).json();
    return firstScripts.includes(pathname) ? route.continue() : route.abort();
  });
