/*
 * Each case hands cars to applyLiveOrder, which writes new places into them, and then reads the
 * order back from those places. The order helper supplies empty maps, so a case names just the
 * input it depends on.
 */
import { expect, test } from 'vitest';
import type { SimCar } from '#common/domain/live/simState.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { applyLiveOrder, type LiveOrderInput } from './liveOrder.ts';

const on = (carIdx: number, laps: number, lapDistPct: number, patch: Partial<SimCar> = {}) =>
  simCar(carIdx, { lapsCompleted: laps, lapDistPct, ...patch });

function order(cars: SimCar[], input: Partial<LiveOrderInput> = {}): number[] | false {
  const maps = { midLapLaps: new Map(), progress: new Map(), fixed: new Set<number>(), fractions: new Map() };
  if (!applyLiveOrder(cars, { ...maps, ...input })) return false;
  return cars.toSorted((a, b) => a.position - b.position).map((car) => car.carIdx);
}

test('puts the cars in the order of the road, except when they are side by side', () => {
  // Car 1 is only 0.0005 laps ahead of car 0, within the tolerance, so it gains no place; car 2
  // leads by 0.02 and moves up.
  expect(order([on(0, 3, 0.5), on(1, 3, 0.5005), on(2, 3, 0.52), on(3, 4, 0.1)])).toEqual([3, 2, 0, 1]);
  expect(order([on(0, 3, 0.5)])).toBe(false);
});

test('a lap count that lags at the line costs no place', () => {
  // By fraction alone car 1 would lead. Car 0 is just past the line with a count that hasn't risen
  // since mid-lap, so it is credited one more lap.
  const cars = [on(0, 3, 0.01), on(1, 3, 0.98)];
  expect(
    order(cars, {
      midLapLaps: new Map([
        [0, 3],
        [1, 3],
      ]),
    }),
  ).toEqual([0, 1]);
});

test('nobody passes through the pit lane', () => {
  // Car 1 is further round, but its progress is capped at car 0's 0.5, leaving no gap to pass
  // with.
  expect(order([on(0, 3, 0.5), on(1, 3, 0.6, { onPitRoad: true }), on(2, 3, 0.4)])).toEqual([0, 1, 2]);
});

test('insertion moves only the cars that are not on the road', () => {
  const out = on(0, 2, 0, { trackLoc: 'not-in-world' });
  const cars = [out, on(1, 3, 0.2), on(2, 3, 0.4), on(3, 1, 0.5)];
  // Car 0 takes its progress of 3 from the map and lands behind cars 1 and 2 but ahead of car 3.
  // Car 2 stays behind car 1 despite being further on, because insertion keeps the order of the
  // cars on the road.
  const input = { insertion: true, fixed: new Set([0]), progress: new Map([[0, 3]]) };
  expect(order(cars, input)).toEqual([1, 2, 0, 3]);
});
