/*
 * Small hand-made fields run through the best-time functions, whose result then goes to
 * `sectorTone`, so bests and colours are checked together.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../tests/lib/simCar.ts';
import { classSectorBests, fasterSectors, fieldSectorBests, sectorTone } from './sectorBests.ts';

test('keeps the better time of each sector', () => {
  const best = [30, null];
  // 30.1 is slower and 0 counts as no time, so the very same list must come back, hence `toBe`.
  expect(fasterSectors(best, [30.1, 0])).toBe(best);
  expect(fasterSectors(best, [29.9, 41, null])).toEqual([29.9, 41, null]);
});

test('a slow lap is no best one, however slow the others are by now', () => {
  const cars = [
    simCar(0, { classId: 1, sectorTimes: [31, 42, 0], sectorBests: [30, 41, 35] }),
    simCar(1, { classId: 1, sectorTimes: [30.5, 40], sectorBests: [30.5, 40] }),
    simCar(2, { classId: 2, sectorTimes: [33, 45] }),
  ];
  const field = fieldSectorBests(cars);
  expect(field).toEqual([30, 40, 35]);
  expect(classSectorBests(cars)).toEqual({ 1: [30, 40, 35], 2: [33, 45] });
  // Car 0 misses its own bests of 30 and 41; car 1 matches its own 30.5 and the field's 40. Zero
  // and missing times have no tone.
  expect(cars.map((car) => [0, 1, 2].map((sector) => sectorTone(car, sector, field)))).toEqual([
    ['down', 'down', 'none'],
    ['pb', 'overall', 'none'],
    ['pb', 'pb', 'none'],
  ]);
});

test('the best sectors of a disqualified car are those of the next one', () => {
  const cars = [simCar(0, { sectorTimes: [29, 40], carFlag: 'dsq' }), simCar(1, { sectorTimes: [30, 41] })];
  const field = fieldSectorBests(cars);
  // The 29 is left out of the field's best, which is 30, yet still equals the car's own.
  expect(cars.map((car) => sectorTone(car, 0, field))).toEqual(['pb', 'overall']);
});

test('a last lap keeps its colours, the running one is judged by the best of now', () => {
  const lap = [30, 41];
  const car = simCar(0, { sectorTimes: lap, lastLapSectors: lap, lastLapTones: ['overall', 'pb'] });
  // Only the list `lap` itself is `lastLapSectors`. Judged afresh, its 30 would be just 'pb'
  // against 29.
  const tones = (sectorTimes: readonly number[]) =>
    [0, 1].map((sector) => sectorTone({ ...car, sectorTimes }, sector, [29, 40]));
  expect(tones(lap)).toEqual(['overall', 'pb']);
  expect(tones([29, 42])).toEqual(['overall', 'pb']);
});
