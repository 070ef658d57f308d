/*
 * Checks the plain geometry and lookup behind the track map with small numbers, without drawing a
 * page.
 */
import { expect, test } from 'vitest';
import { trackEntry } from '#common/domain/tracks.ts';
import { ovalPoint } from './ovalPoint.ts';
import { lineAcross, pathShare } from './useTrackGeometry.ts';

const info = { 7: { trackName: 'Hoshikawa', configName: 'East', activePath: 'M0 0L10 0' } };
const entryWith = (settings: object) => trackEntry({ info, settings: { 7: settings } }, 7);

test('a track is drawn when its files say all about it', () => {
  expect(entryWith({ offset: 0.1, direction: -1 })).toMatchObject({
    label: 'Hoshikawa / East',
    path: 'M0 0L10 0',
  });
  expect(entryWith({ offset: 0.1, direction: 1, customTrackPath: 'M5 5' })?.path).toBe('M5 5');
  // Each of these fails for its own reason: a direction of 0, an offset beyond one lap, and no
  // settings at all.
  expect([{ offset: 0, direction: 0 }, { offset: 1.2, direction: 1 }, {}].map(entryWith)).toEqual([
    null,
    null,
    null,
  ]);
  expect(trackEntry(null, 7)).toBeNull();
});

test('cars stand where their lap has brought them', () => {
  expect(pathShare({ offset: 0.9, direction: -1 }, 0.25)).toBeCloseTo(0.65);
  // 0.9 + 0.25 is 1.15, which wraps round to 0.15; against the path's direction the share is
  // subtracted instead.
  expect(pathShare({ offset: 0.9, direction: 1 }, 0.25)).toBeCloseTo(0.15);
  expect(pathShare({ offset: 0, direction: -1 }, 1)).toBeCloseTo(0);
  // 1.25 laps count as a quarter: 200 + 165 across, and a height that rounding keeps just off 145.
  expect([ovalPoint(0), ovalPoint(1.25)]).toEqual([
    { x: 200, y: 35 },
    { x: 365, y: expect.closeTo(145) },
  ]);
});

test('the start-finish line stands square to the track', () => {
  expect(lineAcross({ x: 5, y: 5 }, { x: 6, y: 5 }, 3)).toEqual([
    { x: 5, y: 2 },
    { x: 5, y: 8 },
  ]);
  // Two equal points give no direction to stand square to.
  expect(lineAcross({ x: 5, y: 5 }, { x: 5, y: 5 }, 3)).toBeNull();
});
