/*
 * Checks how corners from a file are cleaned, sorted by lap and looked up.
 */
import { expect, test } from 'vitest';
import { builtInTrackCorners, cornerAt, readTrackCorners } from './tracks.ts';

test('corners from a file are cleaned and put in the order of the lap', () => {
  const corners = readTrackCorners([
    { lapPct: 0.8, name: ' Last ', dx: 900, dy: 'x' },
    { lapPct: 0.1, name: 'First', dx: 1, dy: 2 },
    { lapPct: 1.1, name: 'Beyond' },
    null,
  ]);
  // 1.1 lies beyond the lap and goes; 900 is held to 400, and a `dx` or `dy` that is no number
  // becomes 0.
  expect(corners).toEqual([
    { lapPct: 0.1, name: 'First', dx: 1, dy: 2 },
    { lapPct: 0.8, name: 'Last', dx: 400, dy: 0 },
  ]);
  // At 0.05 no corner is reached yet, so the previous lap's last one counts.
  expect([0.05, 0.1, 0.5, 0.9].map((lapPct) => cornerAt(corners, lapPct)?.name)).toEqual([
    'Last',
    'First',
    'First',
    'Last',
  ]);
  expect(cornerAt([], 0.5)).toBeUndefined();
  expect(builtInTrackCorners({ 7: corners }, 7)).toEqual(corners);
  expect(builtInTrackCorners({ 7: corners }, 8)).toBeNull();
});
