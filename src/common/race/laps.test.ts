/*
 * Pins down that lap times are rounded to thousandths before subtracting, and that an infinite one
 * stays infinite.
 */
import { expect, test } from 'vitest';
import { lapTimesApart } from './laps.ts';

test('a gap between laps is that between the times on air', () => {
  // 30.122 and 29.979, though 0.1439 s lie between them.
  expect(lapTimesApart(30.1224, 29.9785)).toBe(0.143);
  expect(lapTimesApart(Number.POSITIVE_INFINITY, 30)).toBe(Number.POSITIVE_INFINITY);
});
