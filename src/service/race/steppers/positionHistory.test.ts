/*
 * Drives the position history through short made-up races, frame by frame, and checks what is
 * published from it. Each test feeds car states with a session time into one running state, then
 * compares places, class places, laps down or lap times by lap. The order of the steps matters,
 * since each frame is judged against the ones before it. The cases cover crossings between frames,
 * late lap counts, gaps, late joiners, class changes and replays.
 */
import { expect, test } from 'vitest';
import type { SimCar } from '#common/domain/live/simState.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import {
  type PositionHistoryInput,
  type PositionHistoryState,
  publishedHistory,
  stepPositionHistory,
} from './positionHistory.ts';

/**
 * Holds one state across the steps, as the stepper changes it in place; each test therefore needs
 * a chart of its own. In the lists from `places`, index 0 is the start and index n the end of lap
 * n.
 */
function chart() {
  let state: PositionHistoryState | undefined;
  return {
    step: (sessionTime: number, cars: SimCar[], patch: Partial<PositionHistoryInput> = {}) => {
      const session = { subSessionId: 1, sessionNum: 2, sessionKind: 'race' } as const;
      const leaderLap = Math.max(...cars.map((car) => car.lapsCompleted));
      state = stepPositionHistory(state, { ...session, leaderLap, live: true, sessionTime, cars, ...patch });
      return state;
    },
    places: (carIdx: number) => publishedHistory(state)?.cars[carIdx]?.pos,
    history: () => publishedHistory(state),
  };
}

/**
 * The grid follows the car index: car 0 starts first, car 1 second.
 */
const at = (carIdx: number, lapsCompleted: number, lapDistPct: number, patch: Partial<SimCar> = {}) =>
  simCar(carIdx, { startPosition: carIdx + 1, lapsCompleted, lapDistPct, ...patch });

test('cars that complete a lap in one frame are ranked by when they crossed the line', () => {
  const { step, places, history } = chart();
  step(0, [at(0, 0, 0.5), at(1, 0, 0.5), at(2, 0, 0.5, { classId: 2, classPosition: 1 })]);
  expect(history()).toBeNull();
  step(90, [at(0, 0, 0.99), at(1, 0, 0.998), at(2, 0, 0.9)]);
  // Car 0 needed 0.010 of its 0.012 lap to reach the line, car 1 only 0.002 of 0.006. At steady
  // speed car 1 crossed earlier, though both counts rise in this frame.
  step(91, [at(0, 1, 0.002), at(1, 1, 0.004), at(2, 0, 0.95)]);
  step(92, [at(0, 1, 0.01), at(1, 1, 0.01), at(2, 1, 0.001, { classId: 2 })]);
  expect([0, 1, 2].map(places)).toEqual([
    [1, 2],
    [2, 1],
    [3, 3],
  ]);
  // Third overall, but alone in its class in the last frame, hence first there at both points.
  expect(history()?.cars[2]?.cls).toEqual([1, 1]);
});

test('cars put into a class of their own during the race are counted in it from the grid on', () => {
  const { step, history } = chart();
  step(0, [at(0, 0, 0.5), at(1, 0, 0.4), at(2, 0, 0.3)]);
  step(90, [at(0, 1, 0.3), at(1, 1, 0.2), at(2, 1, 0.1)]);
  // The change of class comes after lap 1 was recorded, so the expected class places prove that
  // start and lap 1 are counted anew.
  step(91, [at(0, 1, 0.31), at(1, 1, 0.21, { classId: 2 }), at(2, 1, 0.11, { classId: 2 })]);
  expect([0, 1, 2].map((carIdx) => history()?.cars[carIdx]?.cls)).toEqual([
    [1, 1],
    [1, 1],
    [2, 2],
  ]);
});

test('a car whose lap count rises late takes its place back', () => {
  const { step, places } = chart();
  step(0, [at(0, 0, 0.5), at(1, 0, 0.5)]);
  step(90, [at(0, 0, 0.995), at(1, 0, 0.99)]);
  // Car 0 is past the line here, yet its count rises only at 91.5, after that of car 1 at 91. Its
  // place must follow the crossing, not the count.
  step(90.5, [at(0, 0, 0.001), at(1, 0, 0.996)]);
  step(91, [at(0, 0, 0.007), at(1, 1, 0.002)]);
  step(91.5, [at(0, 1, 0.013), at(1, 1, 0.008)]);
  expect([0, 1].map(places)).toEqual([
    [1, 1],
    [2, 2],
  ]);
});

test('after a gap only places that the crossings prove are kept', () => {
  const { step, places } = chart();
  step(0, [at(0, 0, 0.5), at(1, 0, 0.4), at(2, 0, 0.1)]);
  step(1, [at(0, 0, 0.99), at(1, 0, 0.5), at(2, 0, 0.2)]);
  step(2, [at(0, 1, 0.01), at(1, 0, 0.6), at(2, 0, 0.3)]);
  // A replay of three laps: only the last one of each car can be told.
  step(300, [at(0, 4, 0.1), at(1, 4, 0.05), at(2, 3, 0.9)]);
  // Lap 1 of car 0 was seen before the gap and stays. Car 2 has completed three laps, so its list
  // ends one entry sooner.
  expect([0, 1, 2].map(places)).toEqual([
    [1, 1, null, null, 1],
    [2, null, null, null, 2],
    [3, null, null, 3],
  ]);
});

test('a late car starts with its present place, and a lap count that falls rewrites nothing', () => {
  const { step, places, history } = chart();
  step(0, [at(0, 12, 0.5, { position: 3 })]);
  step(1, [at(0, 2, 0.5, { position: 9 })]);
  step(2, [at(0, 3, 0.5, { position: 9 })]);
  // Grid place 1, eleven unknown laps, then place 3 at lap 12. The later counts 2 and 3 lie below
  // the recorded laps and add nothing.
  expect(places(0)).toEqual([1, ...Array(11).fill(null), 3]);
  expect(history()?.anchorLap).toBe(12);
});

test('the start follows the grid until the car has run a lap', () => {
  const { step, places } = chart();
  step(0, [at(0, 0, 0.9, { startPosition: null }), at(1, 0, 0.9)]);
  // A grid place that arrives late replaces the null one, because no lap has been recorded yet.
  step(1, [at(0, 0, 0.9, { startPosition: 6 }), at(1, 0, 0.9)]);
  step(2, [at(0, 1, 0.01, { startPosition: 6 }), at(1, 0, 0.99)]);
  expect(places(0)).toEqual([6, 1]);
});

test('lap times cover the last 60 laps', () => {
  const { step, history } = chart();
  for (let laps = 0; laps <= 70; laps++)
    step(laps * 90, [at(0, laps, 0.5, { lastLapTimeSec: laps ? 90 + laps / 100 : null })]);
  // 70 laps less the last 60 leaves lap 11 as the first. Each time is 90 seconds plus a hundredth
  // per lap, so 9011 hundredths belongs to lap 11.
  expect(history()?.lapTimeFromLap).toBe(11);
  const times = history()?.cars[0]?.t ?? [];
  expect([times.length, times[0], times.at(-1)]).toEqual([60, 9011, 9070]);
});

test('a car many laps down has its lap times, too, until it has left', () => {
  const { step, history } = chart();
  const lapOf = (carIdx: number, laps: number, patch = {}) =>
    at(carIdx, laps, 0.5, { lastLapTimeSec: laps ? 90 + laps / 100 : null, ...patch });
  for (let laps = 0; laps <= 200; laps++) step(laps * 90, [lapOf(0, laps), lapOf(1, Math.floor(laps / 2))]);
  // The slow car has 100 laps and its last 60 begin at lap 41. The rows share that first lap, so
  // the quick car has 41 to 200, which is 160 times.
  expect(history()).toMatchObject({ lapTimeFromLap: 41 });
  expect([0, 1].map((carIdx) => history()?.cars[carIdx]?.t?.length)).toEqual([160, 60]);
  step(201 * 90, [lapOf(0, 201), lapOf(1, 100, { trackLoc: 'not-in-world' })]);
  // With the slow car gone, the first lap follows the quick one alone: 201 - 60 + 1 = 142.
  expect(history()).toMatchObject({ lapTimeFromLap: 142 });
});

test('laps behind the leader are known of the whole race, also of one that has been unlapped', () => {
  const { step, history } = chart();
  for (let laps = 0; laps <= 150; laps++) step(laps, [at(0, laps, 0.5), at(1, Math.floor(laps / 1.5), 0.5)]);
  const { 0: quick, 1: slow } = history()?.cars ?? {};
  expect(quick?.down).toBeUndefined();
  // The slow car ends lap 3 when the leader has done 5, so it is 2 down; it ends lap 100 at leader
  // lap 150, so 50 down.
  expect([1, 2, 3, 50, 100].map((lap) => slow?.down?.[lap])).toEqual([1, 1, 2, 25, 50]);
  step(151, [at(0, 150, 0.9), at(1, 101, 0.1)]);
  expect(history()?.cars[1]?.down?.at(-1)).toBe(49);
});

test('a car first seen just beyond the line keeps its lap times on their laps', () => {
  const { step, history } = chart();
  // The lap time arrives three seconds after the crossing: the first frame still shows the time of
  // the lap before.
  const cross = (laps: number, last: number, fresh: number) => {
    step(laps * 90, [at(0, laps, 0.001, { lastLapTimeSec: last })]);
    step(laps * 90 + 3, [at(0, laps, 0.03, { lastLapTimeSec: fresh })]);
  };
  cross(5, 94, 95);
  cross(6, 95, 96);
  cross(7, 96, 97);
  // The 95 that comes in after the car was first seen is left out; 96 belongs to lap 6 and 97 to
  // lap 7.
  expect(history()).toMatchObject({ lapTimeFromLap: 6, cars: { 0: { t: [9600, 9700] } } });
});

test('a replay changes nothing, and practice has no chart', () => {
  const { step, history } = chart();
  const before = step(0, [at(0, 3, 0.5)]);
  expect(step(1, [at(0, 3, 0.6)])).toBe(before);
  // Even with another session number a replay frame gives back the same object, since `live` is
  // checked before the session key.
  expect(step(9, [at(0, 1, 0.5)], { live: false, sessionNum: 1 })).toBe(before);
  step(9, [at(0, 5, 0.5)], { sessionKind: 'practice', sessionNum: 3 });
  expect(history()).toBeNull();
});
