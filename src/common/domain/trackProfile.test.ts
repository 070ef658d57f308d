/*
 * Checks the track description from reading to drawing. One square lap is parsed once into a
 * profile that later tests share, while `read` parses it again with single fields changed to show
 * what is bounded, dropped or refused. The remaining tests put that profile, or small inputs of
 * their own, through the lookups for facts, sectors, pole, points and heights.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { simCar } from '../../../tests/lib/simCar.ts';
import {
  elevationAt,
  outlineSlice,
  parseTrackProfile,
  pointAtFraction,
  poleSitter,
  polylinePath,
  sectorSplits,
  trackProfileFacts,
} from './trackProfile.ts';
import type { TrackProfile } from './tracks.ts';

/** A square of 8 points, drawn at an even pace. */
const file = {
  v: 1,
  trackId: 7,
  name: 'Harbour Ring',
  lengthM: 4000,
  dir: 'cw',
  opened: 1964,
  climbM: 12.4,
  pts: [
    ...[0, 100, 200].map((x) => [x, 0]),
    ...[100, 200].map((y) => [200, y]),
    ...[100, 0].map((x) => [x, 200]),
    ...[100, 0].map((y) => [0, y]),
  ],
  f: Array.from({ length: 9 }, (_, index) => index / 8),
  elev: [
    [0, 10],
    [0.5, 30],
    [1, 10],
  ],
  corners: Array.from({ length: 30 }, (_, index) => ({ n: ` T${index} `, f: 0.5, dx: 1, dy: 2 })),
  ticks: [25, 0, 1, 2, 3, 4, 5, 6],
  sectors: [0.3, 0.7],
  source: 'mockup',
};
const read = (change: object = {}) => parseTrackProfile({ ...file, ...change });
const profile = read() as TrackProfile;

test('a description is read with its bounds', () => {
  expect(profile).toMatchObject({ config: '', climbM: 12, opened: 1964, pit: [], source: 'mockup' });
  expect(profile.corners).toHaveLength(24);
  expect(profile.corners[0]?.n).toBe('T0');
  // Of 30 corners 24 stay, so index 25 points at none and goes; six of the other seven are kept.
  expect(profile.ticks).toEqual([0, 1, 2, 3, 4, 5]);
  // Heights must lie below 9000, so this one entry empties the whole list, and the climb goes with
  // it.
  expect(read({ elev: [...file.elev.slice(0, 2), [1, 9000]] })).toMatchObject({ elev: [], climbM: null });
  expect(read({ lengthM: 100, opened: 2200, sectors: [0.7, 0.3], source: 'x', dir: 'left' })).toMatchObject({
    lengthM: null,
    opened: null,
    sectors: null,
    source: 'iracing',
    dir: 'acw',
  });
});

// Each case breaks one rule and keeps the others, so no other check can refuse it: seven points
// come with seven fractions that are valid in themselves, and -401 is one past the bound.
test.each([
  ['another version', { v: 2 }],
  ['no track', { trackId: 0 }],
  ['seven points', { pts: file.pts.slice(0, 7), f: [0, 0.1, 0.2, 0.3, 0.4, 0.5, 1] }],
  ['a point far outside', { pts: [[-401, 0], ...file.pts.slice(1)] }],
  ['an unfinished lap', { f: [...file.f.slice(0, 8), 0.99] }],
  ['a lap that goes back', { f: [0, 0.3, 0.2, ...file.f.slice(3)] }],
])('%s is refused', (_, change) => expect(read(change)).toBeNull());

// Equality also means that parsing has nothing to trim, round or drop in these files. The path is
// relative, so the tests must run from the project's root.
test.each([990001, 990002])('the track %s that ships with the program can be drawn', (trackId) => {
  const path = join('assets', 'track_info_data', 'profiles', `${trackId}.json`);
  const shipped: unknown = JSON.parse(readFileSync(path, 'utf8'));
  expect(parseTrackProfile(shipped)).toEqual(shipped);
});

test('the simulator knows the length best, but for made-up tracks', () => {
  const session = { trackName: ' ', trackLengthM: 5000, trackNumTurns: 0 };
  expect(trackProfileFacts(profile, session)).toMatchObject({
    name: 'Harbour Ring',
    lengthM: 4000,
    turns: null,
  });
  expect(trackProfileFacts({ ...profile, source: 'iracing' }, session).lengthM).toBe(5000);
});

// Three rising starts win over the drawing; with five, the drawing wins. Without one, 0.35 is
// nearest to 1/3, and of the later starts 0.6 is nearer to 2/3 than 0.9. A lone 0.5 leaves nothing
// for the third sector, hence even thirds.
test.each([
  [
    [0, 0.31, 0.68],
    [0.3, 0.7],
    [0.31, 0.68],
  ],
  [
    [0, 0.2, 0.35, 0.6, 0.9],
    [0.3, 0.7],
    [0.3, 0.7],
  ],
  [[0, 0.2, 0.35, 0.6, 0.9], null, [0.35, 0.6]],
  [[0, 0.5], null, [1 / 3, 2 / 3]],
  [undefined, null, [1 / 3, 2 / 3]],
] as const)('sector starts %j with those of the drawing %j: %j', (starts, sectors, expected) => {
  const own = sectors && ([...sectors] as [number, number]);
  expect(sectorSplits({ sectors: own }, starts)).toEqual(expected);
});

test('whoever starts first has the pole, if he has a lap', () => {
  const cars = [
    simCar(1, { startPosition: 1, bestQualLapTimeSec: null }),
    simCar(2, { startPosition: 2, bestQualLapTimeSec: 90 }),
    simCar(3, { startPosition: 3, bestQualLapTimeSec: 89 }),
  ];
  expect(poleSitter(cars)?.carIdx).toBe(3);
  // Starting first beats a faster lap: 95 s wins over 89 s.
  expect(poleSitter([...cars, simCar(4, { startPosition: 1, bestQualLapTimeSec: 95 })])?.carIdx).toBe(4);
  expect(poleSitter(cars.slice(0, 1))).toBeNull();
  const disqualified = simCar(5, { bestQualLapTimeSec: 80, carFlag: 'dsq' });
  expect(poleSitter([disqualified, ...cars])?.carIdx).toBe(3);
});

test('a fraction of the lap is a point, a height and a piece of the outline', () => {
  // Points lie 1/8 apart, so 0.0625 is halfway along the first side; 1.25 and -0.25 wrap to 0.25
  // and 0.75, but 1 stays the end of the lap.
  expect([0, 0.0625, 1.25, -0.25, 1].map((fraction) => pointAtFraction(profile, fraction))).toEqual([
    [0, 0],
    [50, 0],
    [200, 0],
    [0, 200],
    [0, 0],
  ]);
  expect([0, 0.25, 0.5, 0.75].map((fraction) => elevationAt(profile, fraction))).toEqual([10, 20, 30, 20]);
  expect(elevationAt({ elev: [] }, 0.5)).toBeNull();
  expect(polylinePath(outlineSlice(profile, 0.0625, 0.3125))).toBe(
    'M50.0,0.0L100.0,0.0L200.0,0.0L200.0,50.0',
  );
});
