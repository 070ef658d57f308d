/*
 * Checks where a window of six sectors starts: with sector 6 of 9 driven, 6 - 5 = 1.
 */
import { expect, test } from 'vitest';
import { sectorWindowStart } from './sectorWindow.ts';

test.each([
  [3, 2, 0],
  [6, 5, 0],
  [9, 0, 0],
  [9, 6, 1],
  [9, 8, 3],
])('of %s sectors with %s being driven, the first in view is %s', (count, sector, start) => {
  expect(sectorWindowStart(count, sector)).toBe(start);
});
