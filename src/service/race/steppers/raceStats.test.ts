/*
 * Drives the race figures through short made-up races and checks which car is credited with which
 * laps, how runs of green and caution laps build up, and when a difference to the simulator is
 * logged. The stepping helpers keep their state between calls, so the steps within a test build on
 * each other and their order matters. The leader's lap is passed apart from the cars, which lets a
 * car cross the line before its lap is counted.
 */
import { expect, test } from 'vitest';
import type { SimCar } from '#common/domain/live/simState.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { lapLeader } from './lapFirst.ts';
import { type RaceStatsInput, type RaceStatsState, stepCautionLatch, stepRaceStats } from './raceStats.ts';
import {
  compareRaceStats,
  displayedCautionCount,
  type RaceStatsReference,
  raceStatsView,
} from './simRaceStats.ts';

/** A race whose leader is the car in the first place. */
function runRace() {
  let state: RaceStatsState | undefined;
  return (sessionTime: number, leaderLap: number, cars: SimCar[], patch: Partial<RaceStatsInput> = {}) => {
    // The first call credits nothing: with leaderLap 0 it only sets the lap to count from. The
    // patch is spread last, so it overrides the defaults.
    state = stepRaceStats(state, {
      subSessionId: 1,
      sessionNum: 2,
      sessionKind: 'race',
      cars,
      leaderLap,
      discontinuity: false,
      leaderCar: lapLeader(cars.find((car) => car.position === 1)),
      sessionTime,
      underCaution: false,
      ...patch,
    });
    return state;
  };
}

const at = (carIdx: number, position: number, lapsCompleted: number, lapDistPct: number, patch = {}) =>
  simCar(carIdx, { position, lapsCompleted, lapDistPct, lastLapTimeSec: 50, ...patch });
const led = (state: RaceStatsState) =>
  Object.fromEntries(state.leaders.map((entry) => [entry.carNumber, entry.lapsLed]));

test('laps led, lead changes and runs of green and caution laps', () => {
  const step = runRace();
  step(0, 0, [at(0, 1, 0, 0.9), at(1, 2, 0, 0.8)]);
  expect(led(step(500, 10, [at(0, 1, 10, 0.1), at(1, 2, 9, 0.9)]))).toEqual({ 1: 10 });
  step(550, 11, [at(1, 1, 11, 0.1), at(0, 2, 10, 0.9)], { underCaution: true });
  // Lap 11 went to car 2. Laps 12 and 13 go to car 1, which then has 10 + 2 = 12, and the lead has
  // changed hands twice.
  const state = step(650, 13, [at(0, 1, 13, 0.1), at(1, 2, 12, 0.9)], { underCaution: true });
  expect(led(state)).toEqual({ 1: 12, 2: 1 });
  expect(state).toMatchObject({
    leadChanges: 2,
    lapsUnderCaution: 3,
    countedFromLap: 1,
    lapRuns: [
      { kind: 'green', laps: 10 },
      { kind: 'caution', laps: 3 },
    ],
  });
  const jumped = step(652, 40, [at(0, 1, 40, 0.1)], { discontinuity: true });
  expect(jumped).toMatchObject({ leaders: [], countedFromLap: 41 });
});

test('a lap goes to the car that completed it first, though another leads when it is counted', () => {
  const step = runRace();
  step(0, 4, [at(0, 1, 4, 0.98), at(1, 2, 4, 0.97)]);
  // Car 1 has completed lap 5 while leaderLap is still 4, so it is noted as first but credited
  // with nothing yet.
  step(1, 4, [at(0, 1, 5, 0.01), at(1, 2, 4, 0.99)]);
  expect(led(step(2, 5, [at(1, 1, 5, 0.03), at(0, 2, 5, 0.02)]))).toEqual({ 1: 1 });
});

test('cars too close at the line wait for the official order', () => {
  const photoFinish = (leaderAfter: number) => {
    const step = runRace();
    step(0, 4, [at(0, 1, 4, 0.99), at(1, 2, 4, 0.99)]);
    // Both have completed lap 5 and stand 0.0005 of a lap apart; `first` decides which of them the
    // official order puts ahead.
    const cars = (first: number) => [at(first, 1, 5, 0.002), at(1 - first, 2, 5, 0.0015)];
    expect(led(step(1, 5, cars(0)))).toEqual({});
    // The lap was counted at 1, so it has waited 1.9 seconds here. At 3 the wait is over and the
    // car then in first place gets it.
    expect(led(step(2.9, 5, cars(leaderAfter)))).toEqual({});
    return led(step(3, 5, cars(leaderAfter)));
  };
  expect([photoFinish(0), photoFinish(1)]).toEqual([{ 1: 1 }, { 2: 1 }]);
});

test('a lap that was counted while a car was towed leads nothing', () => {
  const step = runRace();
  step(0, 4, [at(0, 1, 4, 0.5), at(1, 2, 4, 0.4)]);
  step(1, 4, [at(0, 1, 4, 0.6), at(1, 2, 4, 0.4, { trackLoc: 'not-in-world' })]);
  // Car 2 gains its fifth lap straight after being out of the world, so that lap must not make it
  // the first to complete lap 5.
  const state = step(2, 4, [at(0, 1, 4, 0.7), at(1, 2, 5, 0.05)]);
  expect([...(state.lapFirst?.towed ?? [])]).toEqual([1]);
  expect(led(step(20, 5, [at(0, 1, 5, 0.01), at(1, 2, 5, 0.3)]))).toEqual({ 1: 1 });
});

test('a race that ends under caution ends with caution laps', () => {
  const pace = { sessionKey: '1:2', flag: 'caution', underCaution: true } as const;
  const { latch } = stepCautionLatch(undefined, pace);
  const after = (flag: 'checkered' | 'green', sessionKey = '1:2') =>
    stepCautionLatch(latch, { sessionKey, flag, underCaution: false }).underCaution;
  expect([after('checkered'), after('green'), after('checkered', '1:3')]).toEqual([true, false, false]);
});

test('each difference to the simulator is logged once, and its official figures are shown', () => {
  let reference: RaceStatsReference | undefined;
  const compare = (leadChanges: number, official = false) => {
    const { state, logs } = compareRaceStats(reference, {
      sessionKey: '1:2',
      sessionKind: 'race',
      sim: { sessionKey: '1:2', leadChanges, cautionFlags: 2, cautionLaps: 9, official },
      qor: { leadChanges: 3, lapsUnderCaution: 8, cautionFlags: 2 },
    });
    reference = state;
    return logs.map((entry) => entry.figure);
  };
  // The own count is 3. Going back to 3 clears what was logged, so the second rise to 4 is logged
  // again.
  expect([compare(3), compare(4), compare(4), compare(3), compare(4)]).toEqual([
    [],
    ['leadChanges'],
    [],
    [],
    ['leadChanges'],
  ]);
  expect(displayedCautionCount(1, reference)).toBe(1);
  // Now 9 official caution laps stand against 8 counted ones. The lead difference was logged
  // before and stays quiet.
  expect([compare(4, true), compare(4, true)]).toEqual([['cautions'], []]);
  expect(displayedCautionCount(1, reference)).toBe(2);
  expect(raceStatsView(undefined, reference)).toMatchObject({ lapsUnderCaution: 9, leadChanges: 4 });
});
