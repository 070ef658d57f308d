/*
 * Tests the helpers that work on the whole field: line-up before the start, cars around the
 * followed one, changes of place, gaps from lap to lap and the last lap against the clock. Most
 * are given cars and return an answer, but the change tracker and the gap history remember earlier
 * calls. In their tests the order of the steps is part of the case, and moving one changes what
 * the later ones compare with. Small local functions turn rows of numbers into cars, whose index
 * in the row is their `carIdx`.
 */
import { expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { emptySimState } from '#common/domain/live/simState.ts';
import { isTimedFinalLap, type TimedFinalLapSession } from '#common/race/timedFinalLap.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { createGapHistory, feedGapHistory, gapTrend, pairGapSeries } from './gapHistory.ts';
import { gridOrder, paceOrder } from './gridOrder.ts';
import { PositionChangeTracker } from './positionChanges.ts';
import { relativeWindow } from './relativeWindow.ts';

/** Cars 0, 1, 2 …: [row, line, start place] each, missing ones null. */
function field(...cars: [row: number | null, line: number | null, start: number | null, off?: true][]) {
  // Even cars are in class 0 and odd ones in class 1, which the class ranks below rely on.
  return cars.map(([paceRow, paceLine, startPosition, offGrid], carIdx) =>
    simCar(carIdx, { paceRow, paceLine, startPosition, offGrid, classId: carIdx % 2 }),
  );
}

test('the field lines up row by row, the inside line first, and in its classes', () => {
  const cars = field([2, 0, 3], [1, 1, 2], [1, 0, 1], [null, null, 4]);
  const pace = paceOrder(cars);
  expect(pace?.order.map((car) => car.carIdx)).toEqual([2, 1, 0]);
  // The order of the map's entries is left open, so only their presence is checked.
  expect([...(pace?.classRank ?? [])]).toEqual(
    expect.arrayContaining([
      [2, 1],
      [0, 2],
      [1, 1],
    ]),
  );
  // Too few cars in line give no order at all: one of two here, two of five next, while three of
  // four were enough above.
  expect(paceOrder(field([1, 0, 1], [null, null, null]))).toBeNull();
  expect(
    paceOrder(field([1, 0, 1], [1, 1, 2], [null, null, 3], [null, null, 4], [null, null, 5])),
  ).toBeNull();
});

const start = (cars: StandingsCar[], preRace = true) => {
  const order = gridOrder(cars, { preRace });
  // `includes` is handed over without its object, so it must work without `this`. The filter makes
  // a new array, so the sort leaves `cars` alone.
  const shown = cars.filter(order.includes).sort((a, b) => order.orderKey(a) - order.orderKey(b));
  return { order, shown: shown.map((car) => car.carIdx) };
};

test.each<[string, StandingsCar[], boolean, number[], boolean]>([
  [
    'a missing car keeps its place when the line follows the grid',
    field([1, 0, 1], [null, null, 2, true], [1, 1, 3]),
    true,
    [0, 1, 2],
    false,
  ],
  [
    'it goes to the back when the line does not',
    field([1, 0, 3], [null, null, 2, true], [1, 1, 1]),
    true,
    [0, 2, 1],
    true,
  ],
  [
    'a car that is on its way to its place has one of its own, too',
    field([1, 0, 3], [null, null, 2], [1, 1, 1]),
    true,
    [0, 2, 1],
    true,
  ],
  ['it is gone once the race is on', field([1, 0, 1], [null, null, 2, true], [1, 1, 3]), false, [0, 2], true],
  [
    'without a line the grid counts',
    field([null, null, 2], [null, null, 1], [null, null, null]),
    true,
    [1, 0],
    false,
  ],
  ['without both the positions do', field([null, null, null], [null, null, null]), true, [0, 1], false],
])('%s', (_, cars, preRace, shown, hasPace) => {
  const result = start(cars, preRace);
  expect(result.shown).toEqual(shown);
  expect(result.order.pace !== null).toBe(hasPace);
});

test('the window holds the nearest cars on the road, across the line, or those of the running order', () => {
  const at = (...pcts: number[]) => pcts.map((lapDistPct, carIdx) => simCar(carIdx, { lapDistPct }));
  const shown = (cars: StandingsCar[], ...rest: [number | null, number, boolean?]) =>
    relativeWindow(cars, ...rest).cars.map((car) => car.carIdx);
  const cars = at(0.95, 0.9, 0.02, 0.1, 0.5, 0.95);
  // Seen from 0.95, car 3 at 0.1 is 0.15 of a lap ahead across the line and car 2 is 0.07 ahead,
  // while car 4 is 0.45 behind. Car 5 is level with the followed car, so its lead of 0 puts it on
  // neither side.
  expect(shown(cars, 0, 2)).toEqual([3, 2, 0, 1, 4]);
  expect(shown(cars, 0, 1)).toEqual([2, 0, 1]);
  expect(shown(cars, 2, 1, false)).toEqual([1, 2, 3]);
  expect(shown(cars, null, 2)).toEqual([]);
  // A negative `lapDistPct` means no spot on the track to measure from, so the window is empty.
  expect(relativeWindow(at(-1, 0.5), 0, 2).focus).toBeNull();
  const gone = cars.map((car) => (car.carIdx === 2 ? { ...car, trackLoc: 'not-in-world' as const } : car));
  expect(shown(gone, 0, 1)).toEqual([3, 0, 1]);
});

test('places won on the track are seen, others are not', () => {
  const tracker = new PositionChangeTracker();
  const step = (positions: number[], patch: Partial<StandingsCar>[] = [], isNonRace = false) =>
    Object.fromEntries(
      tracker.step(
        positions.map((position, carIdx) => simCar(carIdx, { position, ...patch[carIdx] })),
        { isNonRace, now: 5 },
      ),
    );
  expect(step([1, 2, 999])).toEqual({});
  // Car 2 gets its first place here, which is no gain.
  expect(step([2, 1, 3])).toEqual({ 0: 'down', 1: 'up' });
  // Car 0 drops on pit road, so neither its loss nor car 2's gain from 3 to 2 counts.
  expect(step([3, 1, 2], [{ onPitRoad: true }])).toEqual({});
  expect(step([2, 1, 3], [{ bestLapTimeSec: 90 }], true)).toEqual({ 0: 'up' });
  // Later steps without news for car 1 leave its last change in place.
  expect(tracker.latest(1)).toEqual({ dir: 'up', at: 5 });
  tracker.reset();
  expect(step([1, 2, 3])).toEqual({});
  expect(tracker.snapshot().size).toBe(0);
  tracker.reset();
  step([1, 2, 0, 0]);
  // The first laps of two cars, the second while the leader falls behind another, too.
  expect(step([2, 3, 1, 0])).toEqual({});
  // Car 3's first place pushes the others back by one, which alone explains car 2 going from 1 to
  // 2. Car 0 goes from 2 to 4 because car 1 is now ahead of it as well.
  expect(step([4, 3, 2, 1])).toEqual({ 0: 'down' });
  tracker.reset();
  const timed = { bestLapTimeSec: 90 };
  // Cars that were placed before their first lap.
  step([1, 2, 3], [timed], true);
  // Car 2 rises to first with its first lap time, so there was no earlier time it could have
  // improved on.
  expect(step([2, 3, 1], [timed, {}, timed], true)).toEqual({});
});

test('places within a class change only with cars of that class', () => {
  const tracker = new PositionChangeTracker();
  const step = (...places: [position: number, classPosition: number, classId?: number][]) =>
    Object.fromEntries(
      tracker.step(
        places.map(([position, classPosition, classId], carIdx) =>
          simCar(carIdx, { position, classPosition, classId: classId ?? (carIdx < 2 ? 1 : 2) }),
        ),
        { isNonRace: false, inClass: true, now: 5 },
      ),
    );
  step([1, 1], [2, 2], [3, 1]);
  // Car 1 falls behind a car of the other class and stays second in its own.
  expect(step([1, 1], [3, 2], [2, 1])).toEqual({});
  expect(step([3, 2], [2, 1], [1, 1])).toEqual({ 0: 'down', 1: 'up' });
  // The second car is put into the other class: the first is no climber.
  expect(step([3, 1], [2, 2, 2], [1, 1])).toEqual({});
  // Car 1 needs its class given again, or it would return to class 1 by default. The change counts
  // now because both steps have it in class 2.
  expect(step([3, 1], [1, 1, 2], [2, 2])).toEqual({ 1: 'up', 2: 'down' });
});

test('the gap between two cars is kept from lap to lap', () => {
  const history = createGapHistory(3);
  const lap = (lapsCompleted: number, gap: number | null) =>
    feedGapHistory(history, [
      { carIdx: 0, lapsCompleted, gapToLeaderSec: 1 },
      { carIdx: 1, lapsCompleted, gapToLeaderSec: gap },
    ]);
  // The first feed only sets the lap to compare with; a sample needs a lap completed after it.
  expect(lap(4, 2)).toBe(false);
  expect(lap(5, 2)).toBe(true);
  // A lap already sampled is not taken again: the 9 never reaches the series.
  expect(lap(5, 9)).toBe(false);
  lap(6, null);
  lap(7, 3);
  const series = pairGapSeries(history, 0, 1);
  expect(series).toEqual([
    { lap: 5, gapSec: 1 },
    { lap: 7, gapSec: 2 },
  ]);
  // The gap grew from 1 to 2 over laps 5 to 7, so 1 / 2 = 0.5 s per lap; the missing lap 6 still
  // counts in the distance. One sample alone has no trend.
  expect(gapTrend(series)).toBe(0.5);
  expect(gapTrend(series.slice(1))).toBeNull();
  lap(8, 4);
  lap(9, 5);
  expect(pairGapSeries(history, 0, 1, 2)).toEqual([
    { lap: 8, gapSec: 3 },
    { lap: 9, gapSec: 4 },
  ]);
  // Car 0 was sampled on laps 5 to 9, but the history was made for three samples.
  expect(history.samples.get(0)).toHaveLength(3);
  // A lap count that goes back makes the old samples useless, so they are dropped.
  lap(2, 4);
  expect(pairGapSeries(history, 0, 1)).toEqual([]);
});

test('a race against the clock is on its last lap when the time has run out', () => {
  const isFinal = (left: number | null, patch: Partial<TimedFinalLapSession> = {}) =>
    isTimedFinalLap({
      ...emptySimState(),
      sessionKind: 'race',
      racePhase: 'racing',
      isTimedSession: true,
      sessionTimeRemainingSec: left,
      longestTimeLeftSec: 60,
      ...patch,
    });
  expect([isFinal(60), isFinal(0.8), isFinal(0.5), isFinal(null)]).toEqual([false, false, true, true]);
  // A clock that has not shown any time left can't have run out.
  expect(isFinal(0, { longestTimeLeftSec: 0 })).toBe(false);
  expect(isFinal(0, { racePhase: 'checkered' })).toBe(true);
  expect(isFinal(0, { racePhase: 'cooldown' })).toBe(false);
  const laps = { sessionLapsTotal: 40 };
  // With a lap total the clock at 0 ends nothing, unless the binding says that time decides.
  expect(isFinal(0, laps)).toBe(false);
  const byTime = { ...laps, countdownBinding: 'time' } as const;
  expect([isFinal(60, byTime), isFinal(0, byTime)]).toEqual([false, true]);
});
