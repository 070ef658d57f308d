/*
 * Checks which rows a two-car field gives when drivers have changed cars.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { submissionRows } from './submissionRows.ts';

test('all who have driven a car are sent with its place, each with his own best lap', () => {
  const cars = [simCar(0, { custId: 10, bestLapTimeSec: 80 }), simCar(1, { custId: 11, bestLapTimeSec: 81 })];
  const drove = (carIdx: number, custId: number, bestLapSec: number) =>
    ({ carIdx, custId, bestLapSec, carNumber: '', driverName: `D${custId}`, atLap: 2 }) as const;
  // The third has changed to the other car.
  const outOfThePits = { ...drove(0, 20, 83), pitLap: { sec: 80, lap: 5 } };
  // Driver 11 drove both cars yet gets one row, that of car 1. Driver 20's lap through the pits,
  // 80 s, beats his 83 s and is sent as 80,000 ms.
  const drivers = [drove(0, 10, 82), outOfThePits, drove(0, 11, 85), drove(1, 11, 81)];
  const sent = submissionRows(cars, drivers).map((row) => [row.custId, row.finishPos, row.bestLapMs]);
  expect(sent).toEqual([
    [10, 1, 82_000],
    [20, 1, 80_000],
    [11, 2, 81_000],
  ]);
});
