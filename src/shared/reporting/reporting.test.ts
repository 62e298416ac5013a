/*
 * Checks reports in the form in which they leave the device, after masking and normalizing. The
 * replaced `fetch` keeps each body in `sent`; `reported` runs one report, flushes the client and
 * picks the event out of those bodies. The client starts once for all tests, so breadcrumbs
 * outlive the test that left them.
 */
import { configureStore } from '@reduxjs/toolkit';
import { flush } from '@sentry/core';
import { createSentryEnhancer, masked, SentryLogger } from '.';

// Jest lifts this call above the imports, so the client settings already find this address when
// they load.
jest.mock('./dsn', () => ({ reportDsn: `https://${'1'.repeat(32)}@reports.test/1` }));

const sent: string[] = [];

beforeAll(() => {
  global.fetch = jest.fn(async (_url, { body }) => {
    sent.push(typeof body === 'string' ? body : Buffer.from(body).toString());
    return new Response('{}');
  }) as unknown as typeof fetch;
  SentryLogger.init();
});

/** The event as it left the device. */
async function reported(report: () => void) {
  // Emptied in place, because the replaced `fetch` goes on pushing to this same array.
  sent.length = 0;
  report();
  await flush();
  const lines = sent
    .join('\n')
    .split('\n')
    .map(line => JSON.parse(line));
  // A body holds several lines of JSON. The envelope's header has an `event_id` too, so `platform`
  // is what tells the event from it.
  const event = lines.find(line => line.event_id && line.platform);
  return { ...event, text: event.exception?.values[0].value ?? event.message };
}

/**
 * Listed twice this is no cycle, yet its second appearance is expected to be marked as one.
 */
const shared = { name: 'shared' };

test.each([
  ['a text', 'no camera', '[Non-Error] no camera'],
  ['a record', { pinCode: '1234' }, '[Non-Error] {\n  "pinCode": "[Filtered]"\n}'],
  ['a long text', 'x'.repeat(600), `[Non-Error] ${'x'.repeat(500)}`],
  ['nothing', undefined, '[Non-Error] undefined'],
  ['an object met twice', [shared, shared], expect.stringContaining('"[Circular ~]"')],
  ['an error', new Error('START_CALL_TIMEOUT_ERROR'), 'START_CALL_TIMEOUT_ERROR'],
])('reports %s', async (_name, error, text) => {
  expect((await reported(() => SentryLogger.logError(error))).text).toEqual(text);
});

test('carries no credentials, whoever hands them over', async () => {
  const address =
    'wss://meldo.test/xmpp?room=demo&sessionToken=SECRET&pinCode=SECRET&ticketId=SECRET';
  SentryLogger.addBreadcrumb({
    type: 'http',
    category: 'fetch',
    data: {
      url: 'https://meldo.test/api/roomtickets/SECRET/accept',
      method: 'POST',
      request_headers: { Authorization: 'Session SECRET' },
    },
  });
  // This and the breadcrumb above travel with the next error, which is why the checks below search
  // everything sent.
  SentryLogger.logInfo('connection', { message: `Closed: ${address}` });
  const failure = { request: { headers: { 'X-Pin-Code': 'SECRET' } }, pinCode: 'SECRET' };

  await reported(() => SentryLogger.logError(new Error(`Unreachable: ${address}`), failure));

  expect(sent.join()).toContain('room=demo');
  expect(sent.join()).toContain('/roomtickets/[Filtered]/accept');
  expect(sent.join()).not.toContain('SECRET');
});

test('shows the latest state through its masks and leaves out a slice without one', async () => {
  const store = configureStore({
    reducer: {
      people: (state: string[] = [], action: { type: string; name?: string }) =>
        action.type === 'joined' ? [...state, action.name!] : state,
      security: (state = { pinCode: '1234', ticketId: '' }) => state,
      chat: (state = 'Ana: hello') => state,
      polls: (state = null) => state,
    },
    enhancers: getDefaultEnhancers =>
      getDefaultEnhancers().concat(
        createSentryEnhancer({
          people: (people: string[]) => people.length,
          security: ({ pinCode, ticketId }) => ({ pin: masked(pinCode), ticket: masked(ticketId) }),
          polls: polls => polls.length,
        }),
      ),
  });
  // Raises the count from 0 to 1, so a state remembered from the store's creation would fail
  // below.
  store.dispatch({ type: 'joined', name: 'Ana' });

  const event = await reported(() => SentryLogger.logEvent('CHECK', { message: 'other' }));

  expect(event.text).toBe('CHECK');
  // The empty ticket stays '' because `masked` replaces truthy values only. The mask for `polls`
  // throws on null and gives '[Unreadable]', and `chat` has no mask, so it is absent.
  expect(event.contexts.state.state.value).toEqual({
    people: 1,
    security: { pin: '[Filtered]', ticket: '' },
    polls: '[Unreadable]',
  });
});
