// How much of the session is left, for the dial.
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { clamp } from '#common/lib/clamp.ts';
import { endsByClock } from '#common/race/raceStates.ts';

export type DialSession = Pick<
  SessionPayload,
  | 'sessionLapsTotal'
  | 'sessionLapsRemaining'
  | 'sessionTimeRemainingSec'
  | 'longestTimeLeftSec'
  | 'countdownBinding'
  | 'isTimedSession'
>;

/** From 1, the whole session, to 0. */
export function dialShare(session: DialSession | null): number {
  if (!session) return 1;
  const { sessionLapsTotal: laps, sessionLapsRemaining: lapsLeft, sessionTimeRemainingSec: left } = session;
  if (laps && laps > 0 && lapsLeft !== null && !endsByClock(session)) return clamp(lapsLeft / laps, 0, 1);
  const { longestTimeLeftSec: longest } = session;
  return left === null || !longest ? 1 : clamp(left / longest, 0, 1);
}
