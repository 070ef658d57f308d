/*
 * Checks two separate things: which replay state a telemetry sample means, and how the scheduled
 * and the completed race distance develop. The second test steps one memo through a whole race, so
 * each expectation depends on the steps before it.
 */
import { expect, test } from 'vitest';
import type { RacePhase, SessionKind } from '#common/domain/enums.ts';
import { readReplayState } from './replayState.ts';
import { newScheduledLapsMemo, stepScheduledLaps } from './scheduledLaps.ts';

// Speed 0 means paused even 5 frames from the end. 30 frames still count as live and 31 don't,
// unless live is forced.
test.for([
  [{}, false, 'live'],
  [{ IsReplayPlaying: true, ReplayPlaySpeed: 0, ReplayFrameNumEnd: 5 }, false, 'paused'],
  [{ IsReplayPlaying: true, ReplayFrameNumEnd: 30 }, false, 'live'],
  [{ IsReplayPlaying: true, ReplayFrameNumEnd: 31 }, false, 'playing'],
  [{ IsReplayPlaying: true, ReplayFrameNumEnd: 31 }, true, 'live'],
] as const)('replay variables %o mean %s', ([sample, forceLive, state]) => {
  expect(readReplayState(sample, forceLive)).toMatchObject({
    state,
    speed: 'ReplayPlaySpeed' in sample ? 0 : 1,
  });
});

test('the scheduled distance stays, the completed one follows the winner', () => {
  const memo = newScheduledLapsMemo();
  const step = (
    racePhase: RacePhase,
    total: number,
    winnerLaps?: number,
    p1 = 0,
    sessionKind: SessionKind = 'race',
  ) => {
    const laps = { sessionLapsTotal: total, winnerLaps, p1LapsComplete: p1 };
    const result = stepScheduledLaps(memo, { sessionKey: '1:2', sessionKind, racePhase, ...laps });
    return [result.sessionLapsScheduled, result.raceDistanceCompleted];
  };
  expect(step('racing', 40)).toEqual([40, null]);
  // The extension to 42 laps leaves the schedule at 40, and the leader's 41 laps don't count
  // because the race was seen running.
  expect(step('checkered', 42, undefined, 41)).toEqual([40, null]);
  expect(step('checkered', 42, 42, 41)).toEqual([40, 42]);
  // The first winner's distance stays, whatever comes later.
  expect(step('cooldown', 42, 43, 43)).toEqual([40, 42]);
  expect(step('pre', 20), 'the race runs again').toEqual([20, null]);

  Object.assign(memo, newScheduledLapsMemo());
  // Without having seen the race, the leader's laps stand in and may still grow from 38 to 40.
  expect(step('checkered', 40, undefined, 38), 'joined after the flag').toEqual([40, 38]);
  expect(step('cooldown', 40, undefined, 40)).toEqual([40, 40]);
});
