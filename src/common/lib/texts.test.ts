/*
 * Tables of examples for the small text helpers: ordinals, slugs and size labels. Each row is one
 * input with the result expected for it.
 */
import { expect, test } from 'vitest';
import { lenBucket } from './lenBucket.ts';
import { nameSlug } from './nameSlug.ts';
import { englishOrdinal, packOrdinal } from './ordinals.ts';

test.each([
  [1, '1st'],
  [2, '2nd'],
  [13, '13th'],
  [23, '23rd'],
  [112, '112th'],
  [121, '121st'],
  [-1, '-1st'],
  [0, '0th'],
])('%s is %s', (n, text) => expect(englishOrdinal(n)).toBe(text));

// Zero is no place, so it stays bare even in German.
test.each([
  [22, 'en', '22ND'],
  [112, 'en', '112TH'],
  [3, 'de', '3.'],
  [3, 'es', '3.º'],
  [3, 'pt-BR', '3º'],
  [0, 'de', '0'],
])('the pack %s in %s is %s', (n, language, text) => expect(packOrdinal(n, language)).toBe(text));

test.each([
  ['Lap Chart 2!', 'lap-chart-2'],
  ['  Über — Näh: pódio ', 'uber-nah-podio'],
  ['***', 'overlay'],
  ['a'.repeat(50), 'a'.repeat(40)],
])('"%s" becomes %s', (name, slug) => expect(nameSlug(name)).toBe(slug));

// Labels follow the highest step exceeded: 13 is not above 13 and stays "s", 14 becomes "m". An e
// with a separate accent counts once, and an empty text exceeds not even 0.
test.each([
  ['', undefined],
  [' a   b ', 's'],
  ['x'.repeat(13), 's'],
  ['x'.repeat(14), 'm'],
  ['e\u0301'.repeat(13), 's'],
  ['x'.repeat(35), 'xl'],
])('"%s" is of the size %s', (text, label) => {
  expect(lenBucket(text, [0, 13, 16, 34], ['s', 'm', 'l', 'xl'])).toBe(label);
});
