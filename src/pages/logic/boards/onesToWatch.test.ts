/*
 * Checks how the picks of the ones-to-watch list are chosen, held, ranked and dropped, and how
 * places won are smoothed before they count. The tests share one field of cars, one table of nets
 * and one set of options, and each case changes only what it is about. Times are passed in as
 * numbers, so no test waits for a clock.
 */
import { expect, test } from 'vitest';
import type { OnesToWatch } from '#common/domain/scene/onesToWatch.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { type HeldPicks, holdPicks, refilled, resolvePicks } from './holdPicks.ts';
import { inOrder, isStillPicked, onesToWatchPicks, type WatchOptions } from './onesToWatchPicks.ts';
import { type SmoothedNets, smoothedNets, smoothNets } from './smoothNets.ts';

/**
 * The position in the array is the car index: car 0 has won 3 places, car 1 has lost 4. Car 6 has
 * no entry.
 */
const nets = new Map([3, -4, 1, -1, 4, 6].map((net, carIdx) => [carIdx, net]));
const cars = [
  simCar(0, { iRating: 2000, carNumber: '07' }),
  simCar(1, { iRating: 4000 }),
  simCar(2, { classId: 2, iRating: 4000 }),
  simCar(3),
  simCar(4, { classId: 2 }),
  simCar(5, { trackLoc: 'not-in-world' }),
  simCar(6, { carFlag: 'dsq', carNumber: '77' }),
];
const options: WatchOptions = {
  source: 'top',
  pool: 4,
  minMove: 2,
  sameClassOnly: false,
  manualCars: [],
  focusClassId: 2,
  isRace: true,
  raceStories: true,
  incumbents: new Set(),
};

// With `minMove` 2 an incumbent needs only 1, so car 2 stays with its +1, and `minMove` 0 still
// asks for one place. In a swing car 4 is worth 4.5, car 1 4 and car 0 3.5. Manual picks skip the
// check for running cars, so car 5 gets in.
test.each<[OnesToWatch['source'], Partial<WatchOptions>, number[]]>([
  ['top', {}, [0, 1, 2, 3]],
  ['top', { sameClassOnly: true }, [2, 4]],
  ['irating', {}, [1, 2, 0]],
  ['gainers', {}, [4, 0]],
  ['gainers', { isRace: false }, [5, 4, 0]],
  ['gainers', { incumbents: new Set([2]) }, [4, 0, 2]],
  ['gainers', { raceStories: false }, []],
  ['losers', { minMove: 0 }, [1, 3]],
  ['swing', {}, [4, 1, 0]],
  ['manual', { manualCars: ['7', '6', '007', '99'] }, [0, 5]],
])('"%s" with %j picks %j', (source, changes, picked) => {
  const picks = onesToWatchPicks(cars, nets, { ...options, ...changes, source });
  expect(picks.map(({ car }) => car.carIdx)).toEqual(picked);
});

test('a list stands for its time; an empty one gives way at once', () => {
  const picks = (...ids: number[]) => ids.map((carIdx) => ({ car: simCar(carIdx), net: null }));
  const held: HeldPicks = { ids: [1, 2], at: 1000, key: 'a' };
  const idsAfter = (ms: number, next: number[], holdSec: number, key = 'a', before = held) =>
    holdPicks(before, picks(...next), key, before.at + ms, holdSec).ids;
  // The hold of 10 s ends at exactly 10,000 ms. Another key or an empty held list ends it sooner.
  expect(idsAfter(9999, [3], 10)).toEqual([1, 2]);
  expect(idsAfter(10_000, [3], 10)).toEqual([3]);
  expect(idsAfter(10_000, [], 10)).toEqual([]);
  expect(idsAfter(1, [3], 10, 'b')).toEqual([3]);
  expect(idsAfter(1, [2, 1], 0)).toEqual([2, 1]);
  expect(idsAfter(1, [3], 10, 'a', { ...held, ids: [] })).toEqual([3]);
  // The same object comes back, not a copy, when the picks haven't changed.
  expect(holdPicks(held, picks(1, 2), 'a', 99_000, 0)).toBe(held);
  expect(resolvePicks(held, cars.slice(2), nets)).toEqual([{ car: cars[2], net: 1 }]);
  // Car 5 is listed already, so the one free place of three goes to car 3.
  const refill = refilled(picks(2, 5), picks(5, 3, 4), 3);
  expect(refill.map(({ car }) => car.carIdx)).toEqual([2, 5, 3]);
});

test('a list that stands is ranked by what its figures say now', () => {
  const held = { ids: [0, 2, 1, 4], at: 0, key: 'a' };
  const ranked = (source: OnesToWatch['source']) =>
    inOrder(source, resolvePicks(held, cars, nets)).map(({ car }) => car.carIdx);
  expect(ranked('gainers')).toEqual([4, 0, 2, 1]);
  expect(ranked('top')).toEqual([0, 1, 2, 4]);
  expect(ranked('manual')).toEqual(held.ids);
});

test('whoever a round of stops has thrown back leaves the list at once, a place that is swapped costs nothing', () => {
  const picked = (source: OnesToWatch['source'], now: number[], pool: number) => {
    const picks = now.map((net, carIdx) => ({ car: simCar(carIdx), net }));
    const asked = { ...options, source, pool };
    const best = onesToWatchPicks(cars, new Map(now.entries()), asked);
    return picks.filter((pick) => isStillPicked(pick, best, asked)).map(({ net }) => net);
  };
  // The third best has 8, and 7 is near enough to stay; 1 is not.
  expect(picked('gainers', [11, 9, 8, 7, 1, -9], 3)).toEqual([11, 9, 8, 7]);
  // Only the +2 reaches `minMove`, so the list isn't full and a single place won is enough to
  // stay.
  expect(picked('gainers', [2, 1, 0], 3)).toEqual([2, 1]);
  expect(picked('losers', [-5, -1, 3], 1)).toEqual([-5]);
  expect(picked('top', [0, -3], 1)).toEqual([0, -3]);
});

test('places won count once they have lasted', () => {
  let state: SmoothedNets | null = null;
  const at = (sec: number, net: number) => {
    state = smoothNets(state, new Map([[1, net]]), sec * 1000);
    return smoothedNets(state).get(1);
  };
  // The calls share `state` and must run in order of time. The dip at 1 s is undone by the 3 at 10
  // s; the one that starts at 12 s counts at 27 s, with the value of that moment.
  expect([at(0, 3), at(1, 2), at(10, 3), at(12, 2), at(20, 1), at(26, 2), at(27, 2)]).toEqual([
    3, 3, 3, 3, 3, 3, 2,
  ]);
  const before = state;
  at(30, 2);
  expect(state).toBe(before);
  // A car that is no longer in the nets is forgotten.
  expect(smoothNets(state, new Map(), 31_000).size).toBe(0);
});
