/*
 * Checks which message the cap picks as the lap counts, the clock and the phase change. Label and
 * value are joined into one string of keys, so a row shows both at once.
 */
import { expect, test } from 'vitest';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { hlbProgress } from './hlbProgress.ts';

/**
 * Takes away all three lap counts, so that the clock or the lap of the leader is left to decide.
 */
const noLaps = { sessionLapsTotal: null, sessionLapsRemaining: null, sessionLapsScheduled: null };

/**
 * What a row leaves out becomes no leader lap, a countdown from 5, no finished laps and no final
 * lap.
 */
interface Also {
  leaderLap?: number | null;
  from?: number;
  finished?: number;
  final?: boolean;
}

test.each<[string, Partial<SessionPayload>, Also, string | null]>([
  ['a lap of all', {}, {}, 'hlb.lap 12/40'],
  ['laps of a timed race, where the operator wants them', { countdownBinding: 'time' }, {}, 'hlb.lap 12/40'],
  ['laps to go near the end', { sessionLapsRemaining: 5 }, {}, 'progress.lapsToGo 5'],
  ['never counted down', { sessionLapsRemaining: 5 }, { from: 0 }, 'progress.lapsToGo 5'],
  ['one lap to go', { sessionLapsRemaining: 1 }, {}, 'hlb.finalTop hlb.finalBottom'],
  ['the white flag', { sessionLapsRemaining: 3 }, { final: true }, 'hlb.finalTop hlb.finalBottom'],
  ['the finish', { racePhase: 'cooldown', sessionLapsRemaining: 0 }, { finished: 40 }, 'hlb.lap 40/40'],
  ['a longer race than planned', { sessionLapsTotal: 43, sessionLapsRemaining: 43 }, {}, 'hlb.lap 1/40'],
  ['the clock', { ...noLaps, sessionTimeRemainingSec: 605 }, {}, 'hlb.time 10:05'],
  ['laps alone', noLaps, { leaderLap: 7 }, 'hlb.lap 7'],
  [
    'qualifying',
    { sessionKind: 'qualifying', sessionTimeRemainingSec: 59 },
    { final: true },
    'hlb.time 0:59',
  ],
  ['nothing known', { ...noLaps, sessionKind: 'qualifying' }, { leaderLap: 7 }, null],
])('the cap tells %s', (_, patch, { leaderLap = null, from = 5, finished = null, final = false }, said) => {
  // In the row of the longer race 43 of 43 laps are left, which makes lap 43 - 43 + 1 = 1, shown
  // against the 40 that were scheduled.
  const session = { ...demoTopicPayload.session, ...patch };
  const progress = hlbProgress(session, leaderLap, from, (key) => key, finished, final);
  // A null passes through as it is instead of becoming a text.
  expect(progress && `${progress.label} ${progress.value}`.replaceAll('overlay.', '')).toBe(said);
});
