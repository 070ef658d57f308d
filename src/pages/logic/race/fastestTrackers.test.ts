/*
 * Feeds made-up standings, step by step, to the lap and sector steppers and to the event log
 * around such steppers. Each test keeps one state or log throughout, so the order of its calls
 * matters: every expectation builds on the marks and ids left by the earlier ones.
 */
import { expect, test, vi } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { emptySimState } from '#common/domain/live/simState.ts';
import { freshFastestLapState, stepFastestLap } from '#common/race/stepFastestLap.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { freshFastestSectorState, stepFastestSector } from './fastestSectorTracker.ts';
import { standingsEvents } from './standingsEvents.ts';

test('a lap is an event when it beats the best of its class', () => {
  const state = freshFastestLapState();
  // Even indexes are in class 0 and odd ones in class 1; the best lap of car 4 comes from
  // qualifying.
  const step = (...times: (number | null)[]) =>
    stepFastestLap(
      state,
      times.map((bestLapTimeSec, i) =>
        simCar(i, { bestLapTimeSec, classId: i % 2, bestLapFromQual: i === 4 }),
      ),
      7,
      8,
    ).map(({ id, carIdx, timeSec, prevSec }) => [id, carIdx, timeSec, prevSec]);
  expect(step(90, 95, null, null, 80)).toEqual([]);
  // Car 2 beats the 90 of car 0, and car 1 its own 95. The 79 of car 4 is no event, although it is
  // the lowest time.
  expect(step(90, 94, 89, null, 79)).toEqual([
    [1, 2, 89, 90],
    [2, 1, 94, 95],
  ]);
  expect(step(90, 94, 88.99999, null)).toEqual([]);
  expect(step()).toEqual([]);
  // The holder has left: the next best is the mark now.
  expect(step(90, 94)).toEqual([]);
  // And he is back, with the lap that he had.
  expect(step(90, 94, 88.99999)).toEqual([]);
  expect(step(90, 94)).toEqual([]);
  // The mark is 90 again since the faster car left, so 89.5 is an event although 88.99999 was
  // driven before.
  expect(step(89.5, 94)).toEqual([[3, 0, 89.5, 90]]);
  // The event names lap 4, on which the time was driven, not lap 5, which the car is on.
  const best = simCar(0, { bestLapTimeSec: 88, bestLapNum: 4, lap: 5, lapsCompleted: 4 });
  expect(stepFastestLap(state, [best], 7, 8)).toMatchObject([{ lap: 4 }]);
});

test('a sector is an event when a car on the track has just beaten the best of its class', () => {
  const state = freshFastestSectorState();
  const step = (sec: number, best: number | null, patch: Partial<StandingsCar> = {}) =>
    stepFastestSector(
      state,
      [simCar(0, { sectorTimes: [sec], sectorBests: [best], ...patch }), simCar(1, { classId: 2 })],
      7,
      8,
    ).map((event) => [event.sectorNum, event.timeSec]);
  // The page was opened in mid-session: earlier laps were faster.
  expect(step(31, 29)).toEqual([]);
  expect(step(29.5, 29)).toEqual([]);
  expect(step(28.9, 28.9)).toEqual([[0, 28.9]]);
  expect(step(28.9, 28.9)).toEqual([]);
  expect(step(28, 28, { onPitRoad: true })).toEqual([]);
  expect(step(27, 27, { trackLoc: 'off-track' })).toEqual([]);
  // Back with the times that it had, while another car was the fastest.
  const other = simCar(5, { sectorTimes: [30], sectorBests: [30] });
  const back = simCar(0, { sectorTimes: [27], sectorBests: [27] });
  // Car 0 was absent from the step before, so its 27 is no event although it beats the 30 of car
  // 5.
  expect([[other], [other, back]].map((cars) => stepFastestSector(state, cars, 7, 8))).toEqual([[], []]);
  // A new session has no bests to beat.
  expect([step(0, null), step(33, 33), step(32, 32)]).toEqual([[], [], [[0, 32]]]);
});

test('the log of a page begins when somebody reads it, holds 100 events and ends with the session', () => {
  // Stands in for the hub: it keeps the handler of each topic, so that the test can send payloads
  // itself.
  const heard = new Map<string, (payload: unknown, envelope: unknown) => void>();
  const on = vi.fn((topic: string, listener) => void heard.set(topic, listener));
  const log = standingsEvents(
    (state: { n: number }, cars) => cars.map(() => ++state.n),
    () => ({ n: 0 }),
    () => ({ on }) as never,
  );
  const session = (sessionNum: number) =>
    heard.get('session')?.({ ...emptySimState(), subSessionId: 9, sessionNum }, {});
  const standings = (cars: number) =>
    heard.get('standings')?.({ cars: Array.from({ length: cars }) }, { sessionTime: 1 });
  // Peeking returns null and doesn't start the log; only subscribing registers the handlers.
  expect([log.peekEvents(), on.mock.calls.length]).toEqual([null, 0]);
  const listener = vi.fn();
  log.subscribe(listener);
  session(1);
  standings(2);
  session(1);
  standings(1);
  // Newest first. The repeated session 1 has cleared nothing.
  expect(log.getEvents()).toEqual([3, 2, 1]);
  standings(0);
  expect(listener).toHaveBeenCalledTimes(2);
  standings(100);
  expect(log.getEvents()).toHaveLength(100);
  session(2);
  expect(log.getEvents()).toEqual([]);
  standings(1);
  // The new session also starts with a fresh state, so the count begins at 1 again.
  expect(log.peekEvents()).toEqual([1]);
  expect(on).toHaveBeenCalledTimes(2);
});
