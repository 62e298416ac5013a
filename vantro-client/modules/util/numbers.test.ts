/*
 * Pins down the edges of the numeric helpers and of the retry delay: what counts as a number, what
 * stands in for a missing operand, when a counter begins again and how far a random wait can
 * reach.
 */
import {
  RunningAverage,
  hashString,
  isValidNumber,
  safeCounterIncrement,
  safeSubtract,
} from './numbers';
import { getJitterDelay } from './retry';

test.each([
  [12, true],
  [3.9, true],
  ['12px', true],
  ['-7', true],
  ['px12', false],
  ['', false],
  [undefined, false],
  [NaN, false],
  [Infinity, false],
])('isValidNumber(%p) is %p', (value, isValid) => {
  expect(isValidNumber(value)).toBe(isValid);
});

test('what is missing or too large leaves no invalid number behind', () => {
  expect(safeSubtract(1500.5, 1000)).toBe(500.5);
  expect(safeSubtract(1500, undefined)).toBe(0);
  expect(safeCounterIncrement(41)).toBe(42);
  expect(safeCounterIncrement(2 ** 53 - 1)).toBe(1);
  const average = new RunningAverage();
  // The text is skipped and not counted, so 2 and 4 give 3 with `n` at 2.
  for (const value of [2, 'three', 4]) average.addNext(value as number);
  expect(average).toMatchObject({ average: 3, n: 2 });
});

// For 'ab', 97 * 31 = 3007 is squared to 9042049, then 98 * 31 = 3038 is added.
test.each([
  ['', 0],
  ['a', 3007],
  ['ab', 9045087],
  ['abc', 1428870080],
])('hashString(%p) is %p', (text, hash) => {
  expect(hashString(text)).toBe(hash);
});

test.each([
  [0, 1000, 1000, 1000],
  [2, 500, 500, 3999],
])('retry %i waits at least %i ms', (retry, minimum, earliest, latest) => {
  const random = jest.spyOn(Math, 'random');
  // `mockReturnValue` gives back the mock, which is truthy, so the delay is computed after the
  // mocking.
  expect(random.mockReturnValue(0) && getJitterDelay(retry, minimum)).toBe(earliest);
  expect(random.mockReturnValue(0.9999) && getJitterDelay(retry, minimum)).toBe(latest);
});
