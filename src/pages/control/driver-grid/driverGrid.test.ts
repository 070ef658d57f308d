/*
 * Checks the logic behind the grid without drawing it: reading stored preferences, fitting tiles,
 * sorting, searching and marking cars that fall back. Each part is called directly with made-up
 * cars, and the tracker gets its time as an argument, so no test has to wait.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { fitDriverGrid } from './driverGridLayout.ts';
import { driverGridDefaults, type GridSort, parseDriverGridPrefs } from './driverGridPrefs.ts';
import { DropTracker } from './dropTracker.ts';
import { matchesGridSearch, sortDriverGrid } from './sortDriverGrid.ts';

test('stored choices that make no sense are as at first, the others stay', () => {
  // 'colour' is no order, 9000 is above the largest size and 'yes' is no boolean, so these three
  // fall back. `face` and `autoFit` are valid and differ from the defaults, which shows that they
  // survive.
  const stored = { sort: 'colour', face: 'number', size: 9000, showFlags: 'yes', autoFit: false };
  expect(parseDriverGridPrefs(JSON.stringify(stored))).toEqual({
    ...driverGridDefaults,
    face: 'number',
    autoFit: false,
  });
  // Nothing stored, text that doesn't parse, and JSON without any of the keys.
  for (const broken of [null, '{', '[]']) expect(parseDriverGridPrefs(broken)).toEqual(driverGridDefaults);
});

test.each([
  [1, 26],
  [240, 60],
  [700, 26],
  [1900, 60],
  [1900, 1],
])('on %i px all of %i cars have room, or the grid scrolls', (width, count) => {
  // 60 cars on 240 px would get tiles far below the smallest width, so the grid scrolls with 2
  // columns of 92 px.
  const { cols, tileW, tileH, scrolls } = fitDriverGrid(width, 400, count, 'livery');
  // There is one gap fewer than there are columns: 2 * 92 + 4 = 188, within 240.
  expect(cols * tileW + (cols - 1) * 4).toBeLessThanOrEqual(width);
  if (!scrolls) expect(Math.ceil(count / cols) * (tileH + 4) - 4).toBeLessThanOrEqual(400);
});

/**
 * Car 0 has no rating and the worst position, so it comes last by both; the class order puts GT3
 * before GTP by name.
 */
const cars = [
  simCar(0, { position: 999, driverName: 'Ann Zell', className: 'GT3', classPosition: 2, iRating: null }),
  simCar(1, { position: 2, driverName: 'Zoe de Boer', className: 'GT3', classPosition: 1, iRating: 900 }),
  simCar(2, { position: 1, driverName: 'Max Moor', className: 'GTP', classPosition: 1, iRating: 2000 }),
];
test.each<[GridSort, number[]]>([
  ['position', [2, 1, 0]],
  ['classPosition', [1, 0, 2]],
  ['name', [0, 2, 1]],
  ['lastName', [1, 2, 0]],
  ['iRating', [2, 1, 0]],
])('by %s', (by, order) => expect(sortDriverGrid(cars, by).map(({ carIdx }) => carIdx)).toEqual(order));

test('a search finds numbers by their beginning and names without their accents', () => {
  const car = { carNumber: '118', driverName: 'Émile Béranger', team: 'Solvay', className: 'GTP' };
  // In 'solv gtp' one word is found in the team and the other in the class; an empty search finds
  // every car.
  expect(['11', 'beranger', 'solv gtp', ''].every((words) => matchesGridSearch(car, words))).toBe(true);
  // '18' stands in 118 but doesn't begin it, and one word that fails, here 'gt3', is enough to
  // leave the car out.
  expect(['18', 'beranger gt3'].some((words) => matchesGridSearch(car, words))).toBe(false);
});

test('a car that falls back is marked until it pits, a minute has passed or another session begins', () => {
  // The steps share this tracker, so each builds on the samples left by those before it.
  const tracker = new DropTracker();
  const see = (position: number, now: number, { session = 'race', onPitRoad = false } = {}) =>
    tracker.update([simCar(0, { position, onPitRoad })], session, 3, now).has(0);
  // Three places are asked for: 6 is two behind the sampled 4, 7 is three behind.
  expect([see(4, 0), see(6, 1000), see(7, 2000)]).toEqual([false, false, true]);
  // The samples of 0 and 2000 are now older than a minute, so 7 is compared only with itself.
  expect(see(7, 63_000)).toBe(false);
  // Too soon for a new sample, so 10 is held against the 7 of a second ago.
  expect(see(10, 64_000)).toBe(true);
  // The pit road throws the car's samples away, so the 13 that follows has nothing to be compared
  // with.
  expect(see(10, 65_000, { onPitRoad: true })).toBe(false);
  expect(see(13, 66_000)).toBe(false);
  // Leaves a best place of 1 behind: were it kept into the next session, the 9 there would count
  // as eight places lost.
  see(1, 70_000);
  // At first the cars stand as in the session before.
  const next = [1, 9].map((position, index) => see(position, 71_000 + 2000 * index, { session: 'next' }));
  expect(next).toEqual([false, false]);
});
