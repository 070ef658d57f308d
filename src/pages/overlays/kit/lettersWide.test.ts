import { expect, test } from 'vitest';
import { cutAfter, lettersWide, longestLine } from './lettersWide.ts';

test.each([
  ['Hohenberg', 10, 'Hohenberg'],
  ['Hohenberg Westerwald', 12, 'Hohenberg…'],
  ['Hohenberg', 0, 'H…'],
  // At the left, where Arabic ends, also between words that run to the right.
  ['فئة النماذج الأولية', 12, 'فئة النماذج…\u200F'],
])('%s with at most %i letters', (line, letters, shown) => {
  expect(cutAfter(letters, line)).toBe(shown);
});

test('the longest of several names is the widest as it is written', () => {
  expect(longestLine(['Christian Berger', 'SANDRA LINDNER', 'Li Wu'])).toBe('SANDRA LINDNER');
});

test('signs between Japanese letters are as wide as these', () => {
  expect(lettersWide('ロー・')).toBe(lettersWide('ロロロ'));
});
