// How much of the session is left, for the dial.
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { clamp } from '#common/lib/clamp.ts';
import { historySessionKey } from '#common/race/sessionKeys.ts';

export type DialSession = Pick<
  SessionPayload,
  | 'subSessionId'
  | 'sessionNum'
  | 'sessionLapsTotal'
  | 'sessionLapsRemaining'
  | 'sessionTimeRemainingSec'
  | 'countdownBinding'
  | 'isTimedSession'
>;

/** The longest time that was left of a session: nobody tells how long it is. */
export interface DialMemory {
  readonly key: string;
  readonly longestSec: number;
}

/** From 1, the whole session, to 0. */
export function stepDial(
  before: DialMemory | null,
  session: DialSession | null,
): { memory: DialMemory | null; share: number } {
  if (!session) return { memory: before, share: 1 };
  const { sessionLapsTotal: laps, sessionLapsRemaining: lapsLeft, sessionTimeRemainingSec: left } = session;
  const key = historySessionKey(session);
  const known = before?.key === key ? before : null;
  const memory = left === null || left <= (known?.longestSec ?? 0) ? known : { key, longestSec: left };
  const countsLaps = session.countdownBinding === 'laps' || !session.isTimedSession;
  if (laps && laps > 0 && lapsLeft !== null && countsLaps) {
    return { memory, share: clamp(lapsLeft / laps, 0, 1) };
  }
  return { memory, share: left === null || !memory ? 1 : clamp(left / memory.longestSec, 0, 1) };
}
