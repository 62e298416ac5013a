/*
 * Runs the real client against a scripted fetch and a fake clock, to pin down its time limit, its
 * retries, cancelling and what gets reported. answerWith queues the replies, call() sends one
 * request and lets time pass, and the number of fetches then shows how many tries were made.
 */
import { SentryLogger } from '../reporting';
import { delay, isAbortError } from '../utilities';
import { RestApiService } from './RestApiService';

type Answer = { afterMs?: number; status?: number };

const captureException = jest.spyOn(SentryLogger, 'captureException').mockReturnValue('');
const fetch = jest.spyOn(globalThis, 'fetch');
const api = new RestApiService('https://meldo.test');

// Time limits and pauses between tries would otherwise take real minutes.
beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

/** One answer for each try; without a status the server can't be reached. */
function answerWith(...answers: Answer[]) {
  // Replies are used up in order, one for each fetch.
  for (const { afterMs = 0, status } of answers) {
    fetch.mockImplementationOnce(async (_url, options) => {
      // The wait listens to the request's signal as a real fetch does, so a time limit or a cancel
      // cuts it short.
      await delay(afterMs, options?.signal ?? undefined);
      // The phone's fetch has no error type of its own.
      if (!status) throw new Error('fetch failed: Unable to resolve host');
      return new Response(status === 200 ? '"done"' : '', { status });
    });
  }
}

async function call(method: string, signal?: AbortSignal) {
  // The catch turns a failure into a plain value. It is attached before the clock moves, so a
  // rejection during those two minutes isn't left unhandled.
  const outcome = api.call(method, '/time', { options: { signal } }).catch(error => error);
  await jest.advanceTimersByTimeAsync(120_000);
  return outcome;
}

const unreachable = {};

test.each<[name: string, method: string, answers: Answer[], outcome: unknown]>([
  [
    'gives each try its own 30 seconds',
    'GET',
    [
      { afterMs: 25_000, status: 503 },
      { afterMs: 25_000, status: 200 },
    ],
    'done',
  ],
  [
    'says that the time is over, without another try',
    'GET',
    [{ afterMs: 31_000, status: 200 }],
    expect.objectContaining({ code: 'ECONNABORTED', message: 'timeout of 30000ms exceeded' }),
  ],
  [
    'gives up after three retries',
    'GET',
    [unreachable, unreachable, unreachable, unreachable],
    expect.objectContaining({ message: 'Network Error' }),
  ],
  [
    'does not repeat what may have been done already',
    'POST',
    [unreachable],
    expect.objectContaining({ message: 'Network Error' }),
  ],
])('%s', async (_name, method, answers, outcome) => {
  // The number of scripted answers is also the number of expected tries: four unreachable ones are
  // the first try and three retries. In the first case two tries of 25 seconds make 50 together,
  // which passes because the 30 seconds count for each try anew.
  answerWith(...answers);
  expect(await call(method)).toEqual(outcome);
  expect(fetch).toHaveBeenCalledTimes(answers.length);
  expect(captureException).not.toHaveBeenCalled();
});

test('a cancelled request ends at once, in the pause before a retry too', async () => {
  // The 503 comes at once and the cancel after 100 ms, so it falls into the pause before the
  // retry.
  answerWith({ status: 503 });
  const cancel = new AbortController();
  setTimeout(() => cancel.abort(), 100);
  expect(isAbortError(await call('GET', cancel.signal))).toBe(true);
  // The signal is already aborted here, so this second call ends without a fetch and the count
  // stays at one.
  expect(isAbortError(await call('GET', cancel.signal))).toBe(true);
  expect(fetch).toHaveBeenCalledTimes(1);
});

test('a login page in the place of the answer is a failure', async () => {
  // The status is 200, so it is the body that makes this a failure. As the server did answer, and
  // not as expected, it is reported, unlike a lost connection.
  fetch.mockResolvedValueOnce(new Response('<html>', { status: 200 }));
  expect(await call('GET')).toMatchObject({ message: 'The answer is not JSON. URL: /time' });
  expect(captureException).toHaveBeenCalledTimes(1);
});
