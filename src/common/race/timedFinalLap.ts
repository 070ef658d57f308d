import type { SimFlag } from '../domain/enums.ts';
import type { SessionPayload } from '../domain/live/payloads.ts';
import { type FinalLapReading, finalLapReading } from './finalLapReading.ts';
import { isFlagOut, isUnderWay } from './raceStates.ts';

export type TimedFinalLapSession = Pick<
  SessionPayload,
  | 'sessionKind'
  | 'racePhase'
  | 'isTimedSession'
  | 'countdownBinding'
  | 'sessionLapsTotal'
  | 'sessionLapsRemaining'
  | 'sessionTimeRemainingSec'
  | 'longestTimeLeftSec'
  | 'isWhiteOut'
>;

/** Whether the race is on its last lap or coming home. */
export function finalLapOf(session: TimedFinalLapSession, flag: SimFlag = 'none'): FinalLapReading {
  const { sessionKind: kind, racePhase: phase, sessionLapsRemaining: lapsRemaining } = session;
  return finalLapReading({ kind, phase, flag, lapsRemaining, timedFinalLap: isTimedFinalLap(session) });
}

/** Whether a race against the clock is on its last lap: its time is up, or the white or the chequered flag is out. */
export function isTimedFinalLap(session: TimedFinalLapSession | null): boolean {
  if (!session || !isDecidedByTime(session) || !isUnderWay(session.racePhase)) return false;
  if (session.isWhiteOut || isFlagOut(session.racePhase)) return true;
  // A clock that has never run stands at 0:00, too.
  const hasRun = (session.longestTimeLeftSec ?? 0) > 1;
  return hasRun && (session.sessionTimeRemainingSec ?? 0) <= 0.5;
}

function isDecidedByTime(session: TimedFinalLapSession): boolean {
  const hasLaps = session.sessionLapsTotal !== null || session.sessionLapsRemaining !== null;
  const isTimed = session.isTimedSession && !hasLaps;
  return session.sessionKind === 'race' && (isTimed || session.countdownBinding === 'time');
}
