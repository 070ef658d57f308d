/*
 * Checks how names give way to a small room: a long one in steps down to the surname, a single
 * line by ending in dots.
 */
import { expect, test } from 'vitest';
import { cutAfter } from './lettersWide.ts';
import { longestThatFits } from './useNameInRoom.ts';

const name = 'Maximilian von Hohenberg-Westerwald';

test.each([
  [38, name],
  [36, 'M. von Hohenberg-Westerwald'],
  [26, 'von Hohenberg-Westerwald'],
  [10, 'Hohenberg-Westerwald'],
])('with room for %i letters', (letters, shown) => {
  expect(longestThatFits(name, letters)).toBe(shown);
});

// With 12 the second word has no room and goes whole; with 0 one letter still stands.
test.each([
  ['Hohenberg', 10, 'Hohenberg'],
  ['Hohenberg Westerwald', 12, 'Hohenberg…'],
  ['Hohenberg', 0, 'H…'],
])('%s with at most %i letters', (line, letters, shown) => {
  expect(cutAfter(letters, line)).toBe(shown);
});
