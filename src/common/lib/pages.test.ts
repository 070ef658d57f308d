/*
 * Five items by two make three pages, so page 5 wraps to the last.
 */
import { expect, test } from 'vitest';
import { pageOf } from './pages.ts';

test('pages go round', () => {
  const list = [1, 2, 3, 4, 5];
  expect([0, 2, 5, -1].map((page) => pageOf(list, page, 2))).toEqual([[1, 2], [5], [5], [5]]);
  expect(pageOf([], 3, 2)).toEqual([]);
});
