/*
 * Tables of inputs and results pin down the text helpers, which are taken from the folder's index,
 * so the tests use the same exports as other folders can.
 */
import {
  formatNumberWithSpaces,
  formatToDigits,
  hashStringToInt,
  isValidEmail,
  normalizeAccents,
  parseUrl,
} from '.';

// Sign, spaces and decimal point go before the grouping: "-1 234.5" leaves 12345, which is then
// split from the right.
test.each([
  [1000000, '1 000 000'],
  ['12-34 56', '123 456'],
  ['-1 234.5', '12 345'],
  ['12', '12'],
  ['none', ''],
])('groups the digits of %p as %p', (value, grouped) => {
  expect(formatNumberWithSpaces(value)).toBe(grouped);
});

test.each([
  ['12a34', undefined, '1234'],
  ['12a34', 3, '123'],
  ['12a34', 10, '1234'],
  ['12a34', -1, ''],
])('keeps of %p at most %p digits', (text, maxLength, digits) => {
  expect(formatToDigits(text, maxLength)).toBe(digits);
});

// Each step multiplies by 31 and adds the character code, so two characters of code 1 give 1 * 31
// + 1 = 32.
test.each([
  ['', 0],
  ['\u0001\u0001', 32],
  ['a', 97],
  // The lowest 32-bit number, which has no positive counterpart among them.
  ['polygenelubricants', 2 ** 31],
])('hashes %p to %p', (text, hash) => {
  expect(hashStringToInt(text)).toBe(hash);
});

test.each([
  ['ANA.Silva@Example.COM', true],
  ['"ana silva"@example.com', true],
  ['анна@почта.рф', true],
  ['ana@[999.0.0.1]', true],
  ['ana silva@example.com', false],
  ['ana..silva@example.com', false],
  ['ana@example.c', false],
  ['анна@ёлка.рф', false],
  ['ana@example.com\n', false],
])('takes %p for an e-mail address: %p', (text, isEmail) => {
  expect(isValidEmail(text)).toBe(isEmail);
});

// Decomposition splits a letter from its mark and drops the mark, which turns Й into И as well.
test.each([
  ['Jérôme', 'Jerome'],
  ['Йога', 'Иога'],
])('searches %p as %p', (text, plain) => {
  expect(normalizeAccents(text)).toBe(plain);
});

test.each([
  ['https://meldo.test:8443/room', 'meldo.test:8443'],
  ['meldo.test/room', undefined],
])('finds the host of %p: %p', (text, host) => {
  expect(parseUrl(text)?.host).toBe(host);
});
