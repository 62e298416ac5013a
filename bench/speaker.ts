import { chromium, type Page } from '@playwright/test';
import { startService } from '../local-service/startService';
import { fakeDevices, findChromium } from '../scripts/chromium.mjs';

/** How many tiles are drawn anew when the speaker changes, among 49 people. */
export const goal = 2;

const OTHERS = 48;
const CHANGES = 5;

export async function measure() {
  const service = await startService();
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: fakeDevices,
  });
  const context = await browser.newContext({
    ignoreHTTPSErrors: true,
    permissions: ['camera', 'microphone'],
  });
  const control = (method: string, call: string, data: object) =>
    context.request.fetch(`${service.url}/control/${call}`, { method, data });
  const crowd = { room: 'demo', count: OTHERS, media: ['audio'] };
  const ids: string[] = await (await control('POST', 'people', crowd)).json();

  const page = await context.newPage();
  await countRedrawnTiles(page);
  await page.goto(`${service.url}/?user=anna&room=demo&frame=full&language=en`);
  await page.getByRole('button', { name: 'Turn microphone on or off' }).click();
  await page.getByRole('button', { name: 'Join meeting' }).click();
  await page.waitForFunction(() => window.speakerChanges.length > 0);
  for (let change = 1; change <= CHANGES; change++) {
    const before = await page.evaluate(() => window.speakerChanges.length);
    // Whoever came first speaks until he falls silent.
    await control('PATCH', `people/${ids.shift()}`, { media: [] });
    await page.waitForFunction(count => window.speakerChanges.length > count, before);
  }
  const redrawn = await page.evaluate(() => window.speakerChanges);
  await browser.close();
  await service.close();
  return Math.max(...redrawn);
}

declare global {
  interface Window {
    /** For each change of the speaker, the number of tiles that React drew anew with it. */
    speakerChanges: number[];
  }
}

/** What React keeps of a component that is on the screen. */
interface Fiber {
  flags: number;
  memoizedProps: { isDominant?: boolean } | null;
  alternate: Fiber | null;
  child: Fiber | null;
  sibling: Fiber | null;
}

/** React tells its developer tools of everything it has drawn, in a finished build too. */
const countRedrawnTiles = (page: Page) =>
  page.addInitScript(() => {
    const PERFORMED_WORK = 1;
    window.speakerChanges = [];
    const hook = {
      supportsFiber: true,
      inject() {
        return 1;
      },
      onCommitFiberUnmount() {},
      onCommitFiberRoot(_renderer: number, { current }: { current: Fiber }) {
        const tiles = this.findRedrawn(current);
        const hasNewSpeaker = tiles.some(
          tile => tile.memoizedProps?.isDominant !== tile.alternate?.memoizedProps?.isDominant,
        );
        if (hasNewSpeaker) window.speakerChanges.push(tiles.length);
      },
      findRedrawn(fiber: Fiber): Fiber[] {
        const before = fiber.alternate;
        const isTile = fiber.memoizedProps?.isDominant !== undefined;
        const found = isTile && before && fiber.flags & PERFORMED_WORK ? [fiber] : [];
        // The same children stand for a part that React hasn't even looked at.
        if (before?.child === fiber.child) return found;
        for (let { child } = fiber; child; child = child.sibling) {
          found.push(...this.findRedrawn(child));
        }
        return found;
      },
    };
    Object.assign(window, { __REACT_DEVTOOLS_GLOBAL_HOOK__: hook });
  });
