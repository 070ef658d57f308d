/*
 * Pins down how times are rounded and written, from whole units up to lap times, differences and
 * clocks. Many rows sit just below a full minute or hour, where rounding after the split would
 * show 60 seconds.
 */
import { expect, test } from 'vitest';
import { scaledSeconds, splitSeconds } from './seconds.ts';
import { clockText, formatDelta, formatLapTime, formatMinSec } from './timeText.ts';

test('rounds a half upwards to whole units', () => {
  expect(scaledSeconds(12.345, 1)).toBe(123);
  // 0.25 s are 2.5 tenths, and the half goes up to 3.
  expect(scaledSeconds(0.25, 1)).toBe(3);
  expect(scaledSeconds(7, 0)).toBe(7);
});

// 59.96 s become 600 tenths first, which split into 1 minute and "0.0".
test.each([
  [65.34, 1, 1, '5.3'],
  [59.96, 1, 1, '0.0'],
  [3599.9996, 3, 60, '0.000'],
  [9, 0, 0, '9'],
])('splits %s s at %s decimals after rounding', (sec, decimals, minutes, seconds) => {
  expect(splitSeconds(sec, decimals)).toEqual({ minutes, seconds });
});

// Zero counts as no time here, just like negative, infinite and absent values.
test.each([
  [45.3, 3, '45.300'],
  [9.5, 3, '9.500'],
  [87.1, 3, '1:27.100'],
  [95.04, 1, '1:35.0'],
  [59.9996, 3, '1:00.000'],
  [3661.2, 3, '61:01.200'],
  [65, 0, '1:05'],
  [0, 3, '—'],
  [-1, 3, '—'],
  [Number.NaN, 3, '—'],
  [Number.POSITIVE_INFINITY, 3, '—'],
  [null, 3, '—'],
  [undefined, 3, '—'],
])('lap time of %s with %s decimals: %s', (sec, decimals, text) => {
  expect(formatLapTime(sec, decimals)).toBe(text);
});

test.each([
  [65.34, 1, '1:05.3'],
  [45.3, 1, '0:45.3'],
  [5, 0, '0:05'],
  [119.96, 1, '2:00.0'],
])('%s s with minutes: %s', (sec, decimals, text) => expect(formatMinSec(sec, decimals)).toBe(text));

test.each([
  [0.1234, 3, '+0.123'],
  [-0.8, 1, '-0.8'],
  [-0.75, 3, '-0.750'],
  [-0.0004, 3, '+0.000'],
  [-0.0005, 3, '-0.001'],
  [0, 1, '+0.0'],
  [65.3, 1, '+1:05.3'],
  [-600, 0, '-10:00'],
])('difference of %s with %s decimals: %s', (sec, decimals, text) => {
  expect(formatDelta(sec, decimals)).toBe(text);
});

// Unlike a lap time, a clock shows 0 as "0:00". 3599.6 s round to 3600, so the hour appears.
test.each([
  [65, 0, '1:05'],
  [3725, 0, '1:02:05'],
  [9, 0, '0:09'],
  [3599.6, 0, '1:00:00'],
  [83.45, 1, '1:23.5'],
  [0, 0, '0:00'],
  [-1, 0, ''],
  [null, 0, ''],
])('%s s as a clock: %s', (sec, decimals, text) => expect(clockText(sec, decimals)).toBe(text));
