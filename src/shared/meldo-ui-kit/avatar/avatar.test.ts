/*
 * Pins down which names give initials, which colours follow from them, and how a picture's address
 * is formed.
 */
import { getAvatarBorderColor, getAvatarColor, getAvatarLabel } from './avatarLabel';
import { Size, getAvatarUrl } from './avatarUrl';

// An emoji is two UTF-16 units and charAt takes just the first, which is no letter, so the whole
// label is dropped.
test.each([
  ['Anna', 'Smith', 'AS'],
  ['anna', undefined, 'a'],
  ['', 'Smith', 'S'],
  ['Жанна', undefined, 'Ж'],
  ['7th floor', 'Smith', undefined],
  ['+49 151', undefined, undefined],
  ['😀', 'Smith', undefined],
  [undefined, undefined, undefined],
])('the initials of %p %p are %p', (name, surname, label) => {
  expect(getAvatarLabel(name, surname)).toBe(label);
});

// The colour is the sum of the code points modulo 5: "AS" is 65 + 83 = 148, which leaves 3, the
// purple. No label sums to 0, the red.
test.each([
  ['AS', '#B750D1'],
  ['as', '#3DBC5D'],
  ['Ж', '#FFBE00'],
  [undefined, '#F03B36'],
])('%p always has the colour %p', (label, color) => {
  expect(getAvatarColor(label)).toBe(color);
  expect(getAvatarBorderColor(color)).toBe(`${color}52`);
});

test.each([
  ['/avatars/anna?v=3&size=l', 'https://meet.example/avatars/anna?size=s'],
  ['https://cdn.example/a.png?token=1', 'https://cdn.example/a.png?size=s'],
])('the picture of %p is at %p', (path, address) => {
  expect(getAvatarUrl(path, 'https://meet.example', Size.Small)).toBe(address);
});
