import {
  expect,
  test as base,
  type APIRequestContext,
  type BrowserContextOptions,
  type Page,
} from '@playwright/test';
import { readSessionTokens } from '../../local-service/conference/testClient';
import type { JournalEntry, JournalKind } from '../../local-service/context';
import { startService } from '../../local-service/startService';
import type {} from '../../src/shared/platform/hostPage';

export { expect };
export type { Page };

interface OpenModule {
  user?: string;
  room?: string;
  language?: string;
  pinCode?: string;
  joinIntent?: string;
  /** Of the browser: `locale`, `viewport`, … */
  context?: BrowserContextOptions;
  /** Runs before the module's page is opened. */
  prepare?(page: Page): Promise<unknown>;
}

interface Harness {
  /** `test.use({ ownService: true })` for tests that change the service or count its entries. */
  ownService: boolean;
  serviceUrl: string;
  /** By the names of the people whom the service knows. */
  sessionTokens: Record<string, string>;
  /** Starts the module for a person, in a browser of their own, and waits until it shows. */
  openModule(options?: OpenModule): Promise<Page>;
  /** What the service saw since the test began. */
  journal(kind?: JournalKind): Promise<JournalEntry[]>;
  /** Calls `/control/…`: `control('POST', 'faults', { path: '/rooms/*', status: 503 })`. */
  control(method: string, path: string, data?: object): Promise<unknown>;
}

export const test = base.extend<Harness>({
  ownService: [false, { option: true }],

  serviceUrl: async ({ ownService }, provide) => {
    if (!ownService) return provide(process.env.SERVICE_URL!);
    const service = await startService();
    await provide(service.url);
    await service.close();
  },

  sessionTokens: async ({ serviceUrl }, provide) => {
    await provide(await readSessionTokens(serviceUrl));
  },

  openModule: async ({ browser, contextOptions, serviceUrl }, provide) => {
    await provide(async ({ user = 'anna', room = 'demo', context, prepare, ...launch } = {}) => {
      const opened = await browser.newContext({ ...contextOptions, ...context });
      const page = await opened.newPage();
      await prepare?.(page);
      const address = new URLSearchParams({ frame: 'full', user, room, ...launch });
      await page.goto(`${serviceUrl}/?${address}`);
      // Or the host's note, when the module is done already.
      await page.locator('#root > *, .note').first().waitFor({ state: 'attached' });
      return page;
    });
    await Promise.all(browser.contexts().map(context => context.close()));
  },

  control: async ({ request, serviceUrl }, provide) => {
    await provide((method, path, data) =>
      ask(request, `${serviceUrl}/control/${path}`, method, data),
    );
  },

  journal: async ({ control }, provide) => {
    const read = (query: string) => control('GET', `journal?${query}`) as Promise<JournalEntry[]>;
    const before = (await read('')).at(-1)?.n ?? 0;
    await provide((kind = undefined) => read(`after=${before}${kind ? `&kind=${kind}` : ''}`));
  },
});

async function ask(request: APIRequestContext, address: string, method: string, data?: object) {
  const answer = await request.fetch(address, { method, data });
  expect(answer.ok(), `${method} ${address}: ${answer.status()}`).toBe(true);
  return answer.status() === 204 ? undefined : answer.json();
}
