import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { isFlagOut, isUnderWay } from '#common/race/raceStates.ts';

export type TimedFinalLapSession = Pick<
  SessionPayload,
  | 'sessionKind'
  | 'racePhase'
  | 'isTimedSession'
  | 'countdownBinding'
  | 'sessionLapsTotal'
  | 'sessionLapsRemaining'
  | 'sessionTimeRemainingSec'
>;

/** Whether the clock of this race has been seen running: a page that opens at 0:00 can't tell why. */
export interface TimedFinalLapState {
  hasRun: boolean;
}

/** Whether a race against the clock is on its last lap: its time is up, or the flag is out. Changes the state. */
export function stepTimedFinalLap(state: TimedFinalLapState, session: TimedFinalLapSession | null): boolean {
  if (!session || !isDecidedByTime(session) || !isUnderWay(session.racePhase)) {
    state.hasRun = false;
    return false;
  }
  if (isFlagOut(session.racePhase)) return true;
  const left = session.sessionTimeRemainingSec ?? 0;
  if (left > 1) state.hasRun = true;
  return state.hasRun && left <= 0.5;
}

function isDecidedByTime(session: TimedFinalLapSession): boolean {
  const hasLaps = session.sessionLapsTotal !== null || session.sessionLapsRemaining !== null;
  const isTimed = session.isTimedSession && !hasLaps;
  return session.sessionKind === 'race' && (isTimed || session.countdownBinding === 'time');
}
