// How much of the session is left, for the dial.
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { clamp } from '#common/lib/clamp.ts';
import { endsByClock, isNonRace } from '#common/race/raceStates.ts';

export type DialSession = Pick<
  SessionPayload,
  | 'sessionKind'
  | 'sessionLapsTotal'
  | 'sessionLapsRemaining'
  | 'sessionTimeRemainingSec'
  | 'longestTimeLeftSec'
  | 'countdownBinding'
  | 'isTimedSession'
>;

/** From 1, the whole session, to 0. */
export function dialShare(session: DialSession | null): number {
  // Without a session the dial stands full.
  if (!session) return 1;
  const { sessionLapsTotal: laps, sessionLapsRemaining: lapsLeft, sessionTimeRemainingSec: left } = session;
  const isByLaps = !isNonRace(session.sessionKind) && !endsByClock(session);
  // With 10 of 40 laps left the share is 0.25. A total of null or 0 falls through to the clock.
  if (isByLaps && laps && laps > 0 && lapsLeft !== null) return clamp(lapsLeft / laps, 0, 1);
  const { longestTimeLeftSec: longest } = session;
  // The dial also stands full while the time left is unknown or there is no longest time to divide
  // by.
  return left === null || !longest ? 1 : clamp(left / longest, 0, 1);
}
