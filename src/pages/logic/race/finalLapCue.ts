import equal from 'fast-deep-equal';
import type { SimFlag } from '#common/domain/enums.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { type FinalLapReading, finalLapReading } from '#common/race/finalLapReading.ts';
import { isTimedFinalLap, type TimedFinalLapSession } from '#common/race/timedFinalLap.ts';
import { useTopic } from '../../core/live/topicHooks.ts';

/** Whether the race is on its last lap or coming home; null without a session, and when not enabled. */
export function useFinalLapCue(flag: SimFlag, enabled = true): FinalLapReading | null {
  const session = useTopic('session', selectRace, equal, enabled) ?? null;
  const timedFinalLap = isTimedFinalLap(session);
  if (!session) return null;
  const { sessionKind: kind, racePhase: phase, sessionLapsRemaining: lapsRemaining } = session;
  return finalLapReading({ kind, phase, flag, lapsRemaining, timedFinalLap });
}

function selectRace(session: SessionPayload): TimedFinalLapSession {
  return {
    sessionKind: session.sessionKind,
    racePhase: session.racePhase,
    sessionLapsRemaining: session.sessionLapsRemaining,
    sessionLapsTotal: session.sessionLapsTotal,
    isTimedSession: session.isTimedSession,
    countdownBinding: session.countdownBinding,
    sessionTimeRemainingSec: session.sessionTimeRemainingSec,
    // Only there where it is known.
    ...(session.longestTimeLeftSec && { longestTimeLeftSec: session.longestTimeLeftSec }),
  };
}
