import { expect, test } from 'vitest';
import { cutAfter } from './lettersWide.ts';

test.each([
  ['Hohenberg', 10, 'Hohenberg'],
  ['Hohenberg Westerwald', 12, 'Hohenberg…'],
  ['Hohenberg', 0, 'H…'],
])('%s with at most %i letters', (line, letters, shown) => {
  expect(cutAfter(letters, line)).toBe(shown);
});
