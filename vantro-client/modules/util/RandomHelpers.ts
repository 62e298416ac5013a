/**
 * Draws random whole numbers and builds single elements and strings from them, with one
 * independent draw for each character.
 */
const HEX_DIGITS = '0123456789abcdef';
const ALPHANUM = '0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ';

/** Both ends included. */
export function randomInt(min: number, max: number): number {
  // `Math.random` stays below 1: from 2 to 4, a draw of 0.99 gives floor(2.97) + 2 = 4.
  return Math.floor(Math.random() * (max - min + 1)) + min;
}

export function randomElement<Element>(elements: ArrayLike<Element>): Element {
  return elements[randomInt(0, elements.length - 1)]!;
}

export function randomHexDigit(): string {
  return randomElement(HEX_DIGITS);
}

export function randomHexString(length: number): string {
  return Array.from({ length }, randomHexDigit).join('');
}

export function randomAlphanumStr(length: number): string {
  return Array.from({ length }, () => randomElement(ALPHANUM)).join('');
}
