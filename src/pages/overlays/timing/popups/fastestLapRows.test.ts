import { expect, test } from 'vitest';
import type { DriverBest } from '#common/domain/live/simState.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { fastestLapRows } from './fastestLapRows.ts';

const best = (
  carIdx: number,
  bestLapSec: number,
  atLap: number,
  driverName = `Driver ${carIdx + 1}`,
): DriverBest => ({
  carIdx,
  carNumber: String(carIdx + 1),
  driverName,
  bestLapSec,
  atLap,
});

test('lists each car with its best lap of this session, for the driver who drove it', () => {
  const cars = [
    simCar(0, { bestLapTimeSec: 92.5, bestLapNum: 3 }),
    // The simulator had only one from qualifying: what the drivers did in this race counts.
    simCar(1),
    simCar(2, { bestLapTimeSec: 91, bestLapNum: 9 }),
    simCar(3),
    simCar(4),
    simCar(5, { bestLapTimeSec: 92.5 }),
  ];
  const bests = [best(1, 93.1, 6), best(1, 92, 8, 'Second Driver'), best(2, 91.0004, 7), best(3, 0, 2)];
  const said = (limit: number) =>
    fastestLapRows(cars, bests, limit).map((row) => [
      row.carIdx,
      row.bestSec,
      row.lap,
      row.driverName,
      row.custId,
    ]);
  expect(said(10)).toEqual([
    [2, 91, 7, 'Driver 3', 102],
    [1, 92, 8, 'Second Driver', 0],
    [0, 92.5, 3, 'Driver 1', 100],
    [5, 92.5, null, 'Driver 6', 105],
  ]);
  // The league writes the name of the same driver in its own way.
  const named = simCar(2, { bestLapTimeSec: 91, driverName: 'D. THREE' });
  const [row] = fastestLapRows([named], [{ ...best(2, 91, 7), custId: named.custId }], 1);
  expect([row?.driverName, row?.custId]).toEqual(['D. THREE', named.custId]);
  expect([said(2.9).length, said(0.5).length]).toEqual([2, 0]);
  // Where only the lap times of cars that were in the picture are known, nobody knows the fastest.
  expect(fastestLapRows([...cars, simCar(6, { lapTimesUntold: true })], bests, 10)).toEqual([]);
});
