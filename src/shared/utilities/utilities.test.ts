/*
 * Exercises the shared helpers through their index, mostly those whose result depends on order or
 * time. Lock, abort and time-out tests run on real timers with tiny delays, while the tests for
 * call rates and dates install fake timers and put the real ones back before their last check.
 */
import {
  compareVersion,
  createAbortError,
  debounce,
  delay,
  formatRelativeDate,
  generateUniqueId,
  isAbortError,
  isTimeoutError,
  Lock,
  promiseWithTimeout,
  raceWithAbort,
  sanitizeFileName,
  throttle,
  TypedEventEmitter,
  withLock,
} from '.';

describe('Lock', () => {
  test('tasks run one after another in the order of their calls, past one that fails', async () => {
    const lock = new Lock();
    const log: string[] = [];
    const task = (name: string) => async () => {
      // The pause between the two entries gives the other tasks a chance to run; without the lock
      // their entries would land in between.
      log.push(`${name} begins`);
      await delay(1);
      log.push(`${name} ends`);
      if (name === 'a') throw new Error('a failed');
      return name;
    };
    const results = await Promise.allSettled(
      ['a', 'b', 'c'].map(name => withLock(lock, task(name))),
    );
    // The failure of "a" reaches only its own caller, since the lock is released in a `finally`.
    expect(results.map(result => result.status)).toEqual(['rejected', 'fulfilled', 'fulfilled']);
    expect(log).toEqual(['a begins', 'a ends', 'b begins', 'b ends', 'c begins', 'c ends']);
    expect(lock.isLocked).toBe(false);
  });

  test('everybody who waits for the unlocking goes on at once', async () => {
    const lock = new Lock();
    lock.lock();
    // The second call keeps the promise of the first, so the single unlock below is enough.
    lock.lock();
    const waits = Promise.all([lock.waitForUnlock(), lock.waitForUnlock()]);
    lock.unlock();
    await waits;
    // An open lock has no promise to wait for, so this returns even though no further unlock
    // follows.
    await lock.waitForUnlock();
  });
});

test('an emitter skips a listener that an earlier one removed', () => {
  const emitter = new TypedEventEmitter<{ change: number; end: void }>();
  const heard: string[] = [];
  emitter.addEventListener('change', value => {
    heard.push(`first ${value}`);
    // The constant is assigned further down, but this body runs only on `emit`, when it already
    // has its value.
    removeSecond();
  });
  const removeSecond = emitter.addEventListener('change', value => heard.push(`second ${value}`));
  emitter.addEventListener('end', () => heard.push('end'));
  emitter.emit('change', 1);
  emitter.emit('end');
  emitter.clear();
  emitter.emit('change', 2);
  expect(heard).toEqual(['first 1', 'end']);
});

test('waits end with the abort error when their signal aborts, before or meanwhile', async () => {
  const controller = new AbortController();
  const waits = [
    delay(10_000, controller.signal),
    raceWithAbort(new Promise(() => undefined), controller.signal),
  ];
  controller.abort();
  // The first two waits were running when the signal aborted; these two start with it already
  // aborted. The race rejects before `delay(0)` can resolve, and the first settling counts.
  waits.push(delay(10_000, controller.signal), raceWithAbort(delay(0), controller.signal));
  const results = await Promise.allSettled(waits);
  expect(
    results.map(result => result.status === 'rejected' && isAbortError(result.reason)),
  ).toEqual([true, true, true, true]);
  expect(isAbortError(createAbortError())).toBe(true);
  // The message equals the default one of an abort error, but only the name decides.
  expect(isAbortError(new Error('Aborted'))).toBe(false);
});

test('a promise that takes too long fails with a time-out', async () => {
  await expect(promiseWithTimeout(Promise.resolve('done'), 5)).resolves.toBe('done');
  const error: unknown = await promiseWithTimeout(new Promise(() => undefined), 5).catch(e => e);
  expect(isTimeoutError(error)).toBe(true);
});

test('debounce calls once after a burst, throttle once at the beginning of each window', () => {
  jest.useFakeTimers();
  const calls: string[] = [];
  const search = debounce((text: string) => calls.push(`search ${text}`), 300);
  const knock = throttle((name: string) => calls.push(`knock ${name}`), 1000);
  // Searches come at 0, 200 and 400 ms, each within 300 ms of the last, so only the final timer
  // survives and fires at 700. The knocks at 200 and 400 fall into the window opened at 0.
  for (const text of ['a', 'an', 'ana']) {
    search(text);
    knock(text);
    jest.advanceTimersByTime(200);
  }
  // Brings the clock from 600 to 1000 ms, exactly the end of the throttle's window, where a call
  // goes through again.
  jest.advanceTimersByTime(400);
  knock('ana');
  jest.useRealTimers();
  expect(calls).toEqual(['knock a', 'search ana', 'knock ana']);
});

// Refused characters become underscores first, then dots and spaces are trimmed from both ends, so
// ".." leaves nothing and falls back to "file". In the last row ё takes two bytes: 255 less 5 for
// ".docx" leaves room for 125 of them.
test.each([
  ['Отчёт за май.pdf', 'Отчёт за май.pdf'],
  ['../../data/settings.xml', '_.._data_settings.xml'],
  ['..', 'file'],
  ['a\0b\n.txt', 'a_b_.txt'],
  ['C:\\temp\\what?.png', 'C__temp_what_.png'],
  [`${'ё'.repeat(300)}.docx`, `${'ё'.repeat(125)}.docx`],
])('the file name %j becomes %j', (name, expected) => {
  expect(sanitizeFileName(name)).toBe(expected);
});

// Parts compare as numbers, so 10 beats 9, and a missing part counts as 0.
test.each([
  ['1.10.0', '1.9.9', 1],
  ['2.0', '2.0.0', 0],
  ['2.0', '2.0.1', -1],
])('version %s against %s', (a, b, expected) => {
  expect(Math.sign(compareVersion(a, b))).toBe(expected);
});

test('a version that is none is refused', () => {
  expect(() => compareVersion('1.0', 'next')).toThrow('next');
});

test('ids have the length asked for and differ', () => {
  expect(generateUniqueId(20)).toMatch(/^[A-Za-z0-9]{20}$/);
  expect(generateUniqueId(20)).not.toBe(generateUniqueId(20));
});

test('dates in lists are told as people do', () => {
  // Months count from 0, so this is 1 May. Calendar days decide, not hours: 00:05 on 30 April is
  // over 33 hours back and still yesterday, while ten minutes earlier gets its date.
  jest.useFakeTimers({ now: new Date(2024, 4, 1, 9, 30) });
  const labels = { nowLabel: 'now', yesterdayLabel: 'yesterday' };
  const dates = [
    new Date(2024, 4, 1, 9, 29, 30),
    new Date(2024, 4, 1, 0, 5),
    new Date(2024, 3, 30, 0, 5),
    new Date(2024, 3, 29, 23, 55),
  ];
  // The function reads the clock itself, so the texts must be made before the real timers return.
  const texts = dates.map(date => formatRelativeDate(date, labels));
  jest.useRealTimers();
  expect(texts).toEqual(['now', '00:05', 'yesterday', '29.04.2024']);
});
