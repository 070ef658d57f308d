/*
 * Runs the race predicates over single moments of a session and over single cars. The table covers
 * how phase, flag and a first finisher combine; the tests after it cover the inputs that the table
 * leaves out: the expired clock, cars out of the world and the tally of cautions.
 */
import { expect, test } from 'vitest';
import type { RacePhase, SessionKind, SimFlag } from '../domain/enums.ts';
import { isCautionTallyPartial, isFinalLapNow, isNotRunning, isRaceLive, raceIsOver } from './raceStates.ts';

/**
 * The last column names the states that must hold, and an empty one means none. Under caution the
 * chequered phase is no final lap, and final and over never hold together.
 */
const moments: [SessionKind, RacePhase, SimFlag, boolean, string][] = [
  ['race', 'pre', 'green', false, ''],
  ['race', 'racing', 'green', false, 'live'],
  ['race', 'racing', 'white', false, 'live final'],
  ['race', 'racing', 'checkered', false, 'live final'],
  ['race', 'racing', 'checkered', true, 'live over'],
  ['race', 'checkered', 'checkered', false, 'live final'],
  ['race', 'checkered', 'caution', false, 'live'],
  ['race', 'checkered', 'checkered', true, 'live over'],
  ['race', 'cooldown', 'none', true, 'live over'],
  ['qualifying', 'checkered', 'checkered', false, ''],
  ['practice', 'cooldown', 'white', true, ''],
];

test.each(moments)('%s, %s, flag %s, someone finished %s: %s', (kind, phase, flag, finished, expected) => {
  const states = {
    live: isRaceLive(kind, phase),
    final: isFinalLapNow(kind, phase, flag, finished),
    over: raceIsOver(kind, phase, flag, finished),
  };
  // Names are joined in the order of the keys above, which the expected texts have to follow.
  const held = Object.entries(states).filter(([, holds]) => holds);
  expect(held.map(([name]) => name).join(' ')).toBe(expected);
});

test('a timed race is on its final lap once the clock has run out, but not behind the safety car', () => {
  // Flag and phase are the same as in the table's plain racing row; only the last argument makes
  // this lap the final one.
  expect(isFinalLapNow('race', 'racing', 'green', false, true)).toBe(true);
  expect(isFinalLapNow('race', 'racing', 'caution', false, true)).toBe(false);
});

test('a car that is gone is not running, unless it has finished or there is no race', () => {
  expect(isNotRunning({ trackLoc: 'not-in-world' }, false)).toBe(true);
  // Three seconds is the limit itself and already counts as gone.
  expect(isNotRunning({ trackLoc: 'not-in-world', outOfWorldSec: 3 }, false)).toBe(true);
  expect(isNotRunning({ trackLoc: 'not-in-world', outOfWorldSec: 2 }, false), 'it blinks').toBe(false);
  expect(isNotRunning({ trackLoc: 'not-in-world' }, true)).toBe(false);
  expect(isNotRunning({ trackLoc: 'in-pit-stall' }, false)).toBe(false);
});

test('the tally of cautions is whole from the first lap on, and once results are official', () => {
  // Counting from lap 4 may have missed cautions on the laps before.
  const raceStats = { lapsUnderCaution: 0, leadChanges: 0, leaders: [], countedFromLap: 4 };
  expect(isCautionTallyPartial({ raceStats, resultsOfficial: false })).toBe(true);
  expect(isCautionTallyPartial({ raceStats, resultsOfficial: true })).toBe(false);
  expect(
    isCautionTallyPartial({ raceStats: { ...raceStats, countedFromLap: 1 }, resultsOfficial: false }),
  ).toBe(false);
  expect(isCautionTallyPartial({ raceStats: null, resultsOfficial: false })).toBe(false);
  const corrected = { raceStats: { ...raceStats, cautionsKnown: true as const }, resultsOfficial: false };
  expect(isCautionTallyPartial(corrected), 'put right by the operator').toBe(false);
});
