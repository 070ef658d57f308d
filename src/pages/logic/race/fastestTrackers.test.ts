import { expect, test, vi } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { emptySimState } from '#common/domain/live/simState.ts';
import { freshFastestLapState, stepFastestLap } from '#common/race/stepFastestLap.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { freshFastestSectorState, learnPastSectors, stepFastestSector } from './fastestSectorTracker.ts';
import { standingsEvents } from './standingsEvents.ts';

test('a lap is an event when it beats the best of its class', () => {
  const state = freshFastestLapState();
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
  expect(step(90, 94, 89, null, 79)).toEqual([
    [1, 2, 89, 90],
    [2, 1, 94, 95],
  ]);
  expect(step(90, 94, 88.99999, null)).toEqual([]);
  expect(step()).toEqual([]);
  // The holder has left: the next best is the mark now.
  expect(step(90, 94)).toEqual([]);
  expect(step(89.5, 94)).toEqual([[3, 0, 89.5, 90]]);
  const best = simCar(0, { bestLapTimeSec: 88, bestLapNum: 4, lap: 5, lapsCompleted: 4 });
  expect(stepFastestLap(state, [best], 7, 8)).toMatchObject([{ lap: 4 }]);
});

test('a sector is an event when a car on the track has just beaten the best of its class', () => {
  const state = freshFastestSectorState();
  const step = (sectorTimes: StandingsCar['sectorTimes'], patch: Partial<StandingsCar> = {}) =>
    stepFastestSector(state, [simCar(0, { sectorTimes, ...patch })], 7, 8).map((event) => [
      event.sectorNum,
      event.timeSec,
    ]);
  expect(step([30, null])).toEqual([]);
  expect(step([29, 20])).toEqual([[0, 29]]);
  expect(step([29, 19])).toEqual([[1, 19]]);
  expect(step([28, 19], { onPitRoad: true })).toEqual([]);
  expect(step([28, 19])).toEqual([]);
  expect(step([29 - 5e-7, 18], { trackLoc: 'off-track' })).toEqual([]);
  expect(step([27, 18])).toEqual([[0, 27]]);
});

test('the log of a page begins when somebody reads it, holds 100 events and ends with the session', () => {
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
  expect([log.peekEvents(), on.mock.calls.length]).toEqual([null, 0]);
  const listener = vi.fn();
  log.subscribe(listener);
  session(1);
  standings(2);
  session(1);
  standings(1);
  expect(log.getEvents()).toEqual([3, 2, 1]);
  standings(0);
  expect(listener).toHaveBeenCalledTimes(2);
  standings(100);
  expect(log.getEvents()).toHaveLength(100);
  session(2);
  expect(log.getEvents()).toEqual([]);
  standings(1);
  expect(log.peekEvents()).toEqual([1]);
  expect(on).toHaveBeenCalledTimes(2);
});

test('a page that is opened in mid-session takes no sector for the best that is slower than an earlier one', () => {
  const heard = new Map<string, (payload: unknown, envelope: unknown) => void>();
  const on = (topic: string, listener: () => void) => {
    heard.set(topic, listener);
    return () => heard.delete(topic);
  };
  const log = standingsEvents(
    stepFastestSector,
    freshFastestSectorState,
    () => ({ on }) as never,
    learnPastSectors,
  );
  const drive = (sec: number) =>
    heard.get('standings')?.({ cars: [simCar(0, { sectorTimes: [sec] })] }, { sessionTime: 1 });
  log.subscribe(() => {});
  drive(31);
  heard.get('history')?.({ laps: [{ carIdx: 0, laps: [{ sectors: [29] }, { sectors: [30] }] }] }, {});
  drive(29.5);
  expect(log.getEvents()).toEqual([]);
  drive(28.9);
  expect(log.getEvents()).toMatchObject([{ sectorNum: 0, timeSec: 28.9 }]);
  expect([...heard.keys()]).not.toContain('history');
});
