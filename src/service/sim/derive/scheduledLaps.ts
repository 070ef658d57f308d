// The race distance as it was scheduled, and as it was run.
import type { RacePhase, SessionKind } from '#common/domain/enums.ts';
import { isFlagOut } from '#common/race/raceStates.ts';

/**
 * Lives from step to step and belongs to one session key; the caller has to pass the same object
 * each time.
 */
export interface ScheduledLapsMemo {
  sessionKey: string | null;
  scheduled: number | null;
  completed: number | null;
  /** "provisional": we joined after the flag and only know the leader's laps. */
  source: 'crossing' | 'provisional' | null;
  sawRacing: boolean;
  sawFinish: boolean;
}

export function newScheduledLapsMemo(sessionKey: string | null = null): ScheduledLapsMemo {
  return { sessionKey, scheduled: null, completed: null, source: null, sawRacing: false, sawFinish: false };
}

/** Changes the memo in place. An extension moves the session's lap total, not the scheduled laps. */
export function stepScheduledLaps(
  memo: ScheduledLapsMemo,
  input: {
    sessionKey: string;
    sessionKind: SessionKind;
    racePhase: RacePhase;
    sessionLapsTotal: number | null;
    winnerLaps: number | null | undefined;
    p1LapsComplete: number | null | undefined;
  },
): { sessionLapsScheduled: number | null; raceDistanceCompleted: number | null } {
  const { sessionKey, racePhase } = input;
  const isRace = input.sessionKind === 'race';
  // Going back to "pre" counts as a new race only after a finish was seen; otherwise the old
  // distance would stay for the rerun.
  const isNewRace = isRace && racePhase === 'pre' && memo.sawFinish;
  if (memo.sessionKey !== sessionKey || isNewRace) Object.assign(memo, newScheduledLapsMemo(sessionKey));

  // The first valid total stays, so 40 remains when an extension reports 42. While it is null, the
  // next step tries again.
  memo.scheduled ??= wholeLaps(input.sessionLapsTotal);
  if (!isRace) return { sessionLapsScheduled: memo.scheduled, raceDistanceCompleted: null };

  // Seeing "pre" is enough: whoever was there before the flag waits for the winner's laps.
  if (racePhase === 'racing' || racePhase === 'pre') memo.sawRacing = true;
  if (isFlagOut(racePhase)) {
    memo.sawFinish = true;
    const winnerLaps = wholeLaps(input.winnerLaps);
    const leaderLaps = wholeLaps(input.p1LapsComplete);
    // Set once: after 42, a later 43 is ignored.
    if (memo.sawRacing && memo.completed === null && winnerLaps !== null) {
      memo.completed = winnerLaps;
      memo.source = 'crossing';
    } else if (!memo.sawRacing && memo.source !== 'crossing' && leaderLaps !== null) {
      // Written again at each step, since the leader may still be finishing his lap.
      memo.completed = leaderLaps;
      memo.source = 'provisional';
    }
  }
  return { sessionLapsScheduled: memo.scheduled, raceDistanceCompleted: memo.completed };
}

/**
 * Missing, negative and non-finite counts become null, and 12.7 becomes 12.
 */
function wholeLaps(laps: number | null | undefined): number | null {
  return typeof laps === 'number' && Number.isFinite(laps) && laps >= 0 ? Math.floor(laps) : null;
}
