/*
 * Checks which measurements isPlayable accepts: 15.04 seconds still pass and 15.06 don't, and a
 * clip that is endless, has no picture size or is 1922 wide fails.
 */
import { expect, test } from 'vitest';
import { isPlayable } from './VideoClip.tsx';

// biome-ignore format: one case a line
test.each<[string, number, number, number, boolean]>([
  ['a little longer than allowed', 15.04, 640, 360, true],
  ['too long', 15.06, 640, 360, false],
  ['endless', Number.POSITIVE_INFINITY, 640, 360, false],
  ['without a picture', 3, 0, 0, false],
  ['too wide', 3, 1922, 1080, false],
])('a clip that is %s', (_, duration, videoWidth, videoHeight, expected) => {
  expect(isPlayable({ duration, videoWidth, videoHeight })).toBe(expected);
});
