/*
 * Checks the pure logic behind both panels: neighbours and battles from spotterView, trends over
 * time, and the gap texts of relativeRows. Cars come from simCar, and times are passed in as
 * numbers, so no clock is needed.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { relativeRows } from './relativeRows.ts';
import { createGapTrends, spotterView } from './spotterView.ts';

const car = (carIdx: number, position: number, intervalSec: number | null = null) =>
  simCar(carIdx, { position, intervalSec });
const race = { closenessSec: 1.5, isRace: true };

test('nobody runs ahead of the leader, not even cars without a place', () => {
  // Positions 0 and 999 both count as no place. If 0 stayed in, sorting would put that car ahead
  // of the leader.
  const cars = [car(0, 0), car(1, 1), car(2, 2, 0.8), car(3, 999)];
  expect(spotterView(cars, 1, race)).toMatchObject({ ahead: null, behind: { gapSec: 0.8 } });
  expect(spotterView(cars, 2, race)).toMatchObject({ ahead: { car: cars[1], gapSec: 0.8 }, behind: null });
  expect(spotterView(cars, 3, race)).toMatchObject({ focus: cars[3], ahead: null, behind: null });
});

test('the closest fights stand first, equal ones as they run; outside of races there are none', () => {
  // 1.5 is not below the limit of 1.5 and the null interval is skipped. The two gaps of 0.4 keep
  // their running order because the sort is stable, so 2 and 4 come before 1.
  const cars = [car(0, 1), car(1, 2, 0.9), car(2, 3, 0.4), car(3, 4, 1.5), car(4, 5, 0.4), car(5, 6)];
  const behind = spotterView(cars, null, race).battles.map((battle) => battle.behind.carIdx);
  expect(behind).toEqual([2, 4, 1]);
  expect(spotterView(cars, null, { ...race, isRace: false }).battles).toEqual([]);
});

test('a gap that shrinks slowly is closing, and stays so between two looks', () => {
  const trendOf = createGapTrends();
  // Comparison needs 3000 ms since the last stored gap. At 3000 the change is 0.94 - 1 = -0.06,
  // closing; at 6000 it is 0.03, which is not more than the threshold, so flat. The null stores
  // nothing, so 1.2 at 9000 is compared with 0.97.
  const seen = [
    [1, 0],
    [0.98, 1000],
    [0.94, 3000],
    [0.94, 4000],
    [0.97, 6000],
    [null, 7000],
    [1.2, 9000],
  ].map(([gap, at]) => trendOf(7, gap as number | null, at as number));
  expect(seen).toEqual(['flat', 'flat', 'closing', 'closing', 'flat', 'flat', 'pulling']);
});

test('gaps count from the car in the picture, on the road or in the race', () => {
  // Neighbours are 0.01 of a 100 s lap apart on the road, 1 s, but 10 s apart in the race, so the
  // two modes can't be confused.
  const cars = [0, 1, 2].map((carIdx) =>
    simCar(carIdx, {
      position: carIdx + 1,
      gapToLeaderSec: carIdx * 10,
      lapDistPct: 0.5 - carIdx / 100,
      avgLapTimeSec: 100,
    }),
  );
  const options = {
    ...{ t: (key: string) => key, perSide: 1, decimals: 1, incidents: new Set<number>() },
    ...{ isNonRace: false, isBeforeStart: false, towToDnfSec: 300 },
  };
  const gaps = (onTrack: boolean) => relativeRows(cars, 1, { ...options, onTrack }).map(({ gap }) => gap);
  expect(gaps(true)).toEqual(['-1.0', 'control.relative.live', '+1.0']);
  expect(gaps(false)).toEqual(['-10.0', 'control.relative.live', '+10.0']);
  // The distance to a car that is out would grow until the end.
  const out = cars.map((car) => (car.carIdx === 2 ? { ...car, trackLoc: 'not-in-world' as const } : car));
  expect(relativeRows(out, 1, { ...options, onTrack: false })[2]?.gap).toBe('overlay.tow');
  expect(relativeRows(out, 1, { ...options, isBeforeStart: true, onTrack: false })[2]?.gap).toBe('—');
  // Between two laps thousandths decide.
  expect(relativeRows(cars, 1, { ...options, isNonRace: true, onTrack: false })[2]?.gap).toBe('+10.000');
  expect(relativeRows(cars, null, { ...options, onTrack: true })).toEqual([]);
});
