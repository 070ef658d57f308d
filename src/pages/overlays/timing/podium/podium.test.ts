/*
 * Checks how a number of classes is cut into pages, and which arrangement the first page gets in
 * each mode.
 */
import { expect, test } from 'vitest';
import { arrangementOf, podiumPages } from './podiumPages.ts';

test.each([
  [1, 'grid', [1], 'single'],
  [3, 'grid', [3], 'trio'],
  [5, 'grid', [3, 2], 'trio'],
  [5, 'grid2x2', [4, 1], 'square'],
  [3, 'grid2x2', [3], 'square'],
  [2, 'scroll', [1, 1], 'single'],
] as const)('%s classes in "%s" make pages of %j', (count, mode, sizes, first) => {
  // Paging looks at the length of the list and not at its entries, so zeros can stand for groups.
  const pages = podiumPages(Array(count).fill(0), mode);
  expect(pages.map((page) => page.length)).toEqual(sizes);
  expect(arrangementOf(pages[0]?.length ?? 0, mode)).toBe(first);
});
