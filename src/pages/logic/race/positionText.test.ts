/*
 * Checks the texts for places: 999, 0 and null give a dash.
 */
import { expect, test } from 'vitest';
import { classPositionText, gainText, positionText } from './positionText.ts';

test('places and their changes', () => {
  expect([7, 999, 0, null].map(positionText)).toEqual(['7', '—', '—', '—']);
  expect([3, 999].map(classPositionText)).toEqual(['P3', '—']);
  // Wrapped because `map` would otherwise pass the index as `none`.
  expect([3, -2, 0, null].map((net) => gainText(net, '='))).toEqual(['▲3', '▼2', '=', '=']);
});
