/*
 * Checks how cars on a lap are grouped by their gaps in seconds, which packs are listed and how
 * the rest are counted. The helper places cars on the lap and reduces each pack to its car
 * indexes, front car first, and its gap rounded to a tenth.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { computeDraftPacks } from './draftPacks.ts';

/** Cars at these points of a lap of 50 s. */
const packs = (pcts: number[], closenessSec: number, minPackSize = 1) => {
  const cars = pcts.map((lapDistPct, carIdx) => simCar(carIdx, { lapDistPct }));
  const result = computeDraftPacks(cars, closenessSec, minPackSize);
  const found = result.packs.map((pack) => [
    pack.cars.map((car) => car.carIdx),
    pack.gapToPrevSec === null ? null : Math.round(pack.gapToPrevSec * 10) / 10,
  ]);
  return { found, stragglers: result.stragglers };
};

test('cars close behind each other are a pack, also across the line', () => {
  expect(packs([0.5], 1)).toEqual({ found: [[[0], null]], stragglers: 0 });
  // 0.02 of a lap is 1 s, more than 0.5, so the cars split. Car 1 in front is still 0.98 of a lap,
  // or 49 s, behind car 0 round the ring.
  expect(packs([0.5, 0.52], 0.5).found).toEqual([
    [[0], null],
    [[1], 49],
  ]);
  expect(packs([0.5, 0.52], 2).found).toEqual([[[1, 0], null]]);
  expect(packs([0.01, 0.99, 0.5, 0.49], 1.5).found).toEqual([
    [[0, 1], null],
    [[2, 3], 24.5],
  ]);
  expect(packs([0.5, 0.49, 0.48, 0.1], 1, 2)).toEqual({ found: [[[0, 1, 2], null]], stragglers: 1 });
  expect(packs([0.6, 0.5, 0.49, 0.1], 1, 2), 'the leader has broken away').toEqual({
    found: [
      [[0], null],
      [[1, 2], 5],
    ],
    stragglers: 1,
  });
  expect(packs([0.6, 0.4, 0.2], 1, 2)).toEqual({ found: [], stragglers: 3 });
  // Each gap is 12.5 s, so nothing splits the ring and the order falls back to position.
  expect(packs([0, 0.25, 0.5, 0.75], 20).found).toEqual([[[0, 1, 2, 3], null]]);
  expect(packs([], 1)).toEqual({ found: [], stragglers: 0 });
});

test('cars off the road count for nothing, and the middle lap time measures the gaps', () => {
  const at = (carIdx: number, lapDistPct: number, avgLapTimeSec: number) =>
    simCar(carIdx, { lapDistPct, avgLapTimeSec });
  // The sorted times 5, 100 and 100 give 100 s, so 0.01 of a lap is 1 s.
  const cars = [at(0, 0.5, 100), at(1, 0.49, 100), at(2, 0.1, 5), { ...at(3, 0.495, 100), onPitRoad: true }];
  const { packs, stragglers } = computeDraftPacks(cars, 0.9, 1);
  expect(packs.map((pack) => pack.size)).toEqual([1, 1, 1]);
  expect(packs[1]?.gapToPrevSec).toBeCloseTo(1);
  expect(stragglers).toBe(0);
});
