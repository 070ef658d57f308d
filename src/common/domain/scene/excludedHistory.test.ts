/*
 * Checks that hiding a car closes the gap it leaves in two lap-by-lap records, the position
 * history kept by car index and the chart kept by driver. The places are expected to be worked out
 * for each lap separately, and the very same object has to come back when nobody is hidden.
 */
import { expect, test } from 'vitest';
import type { PositionHistory } from '../live/raceRecords.ts';
import { historyWithoutExcluded, lapChartWithoutExcluded } from './excludedHistory.ts';

/**
 * `carIdx % 2` puts cars 1 and 3 in class 1 and car 2 alone in class 0, so hiding car 1 moves car
 * 3 up in its class but leaves car 2's class places alone.
 */
const cars = [1, 2, 3].map((carIdx) => ({
  carIdx,
  carNumber: `${carIdx}`,
  custId: carIdx,
  classId: carIdx % 2,
}));
const history: PositionHistory = {
  anchorLap: 0,
  cars: {
    1: { start: 1, pos: [1, 2, 2], cls: [1, 1, 1] },
    2: { start: 2, pos: [2, 1, 1], cls: [1, 1, 1] },
    3: { start: 3, pos: [3, 3, null], cls: [2, 2, null] },
  },
};

test('the others move up lap by lap when a car is hidden, in its class and in the field', () => {
  const without = (number: string, keepIracingPositions?: true) =>
    historyWithoutExcluded(history, cars, { drivers: [number], classes: [], keepIracingPositions })?.cars;
  expect(without('1')).toEqual({
    2: { start: 1, pos: [1, 1, 1], cls: [1, 1, 1] },
    3: { start: 2, pos: [2, 2, null], cls: [1, 1, null] },
  });
  expect(without('1', true)).toEqual({ 2: history.cars[2], 3: history.cars[3] });
  expect(without('9')).toBe(history.cars);
});

test('the official chart lists nobody whom the graphics hide', () => {
  const line = (custId: number, ...places: number[]) => ({
    custId,
    name: '',
    carNumber: `${custId}`,
    laps: places.map((pos, lap) => ({ lap, pos })),
  });
  const drivers = [line(1, 1, 2), line(2, 2, 1), line(3, 3, 3)];
  const moved = [line(2, 1, 1), line(3, 2, 2)];
  const shown = new Set(['2', '3']);
  expect(lapChartWithoutExcluded(drivers, { drivers: ['1'], classes: [] }, shown)).toEqual(moved);
  // Class 7 occurs nowhere in the chart: driver 1 goes only because its number is missing from
  // `shown`.
  expect(lapChartWithoutExcluded(drivers, { drivers: [], classes: [7] }, shown)).toEqual(moved);
  expect(lapChartWithoutExcluded(drivers, { drivers: [], classes: [] }, new Set())).toBe(drivers);
});
