// Each of these names a session for one purpose; they differ in form and must not be compared with each other.

import type { SessionPayload } from '../domain/live/payloads.ts';

type SessionNumbers = Pick<SessionPayload, 'subSessionId' | 'sessionNum'>;

/**
 * For what happens once a session: resets, cues, automatic starts. "123:2", away from the service "offline:47:2", and
 * "offline:47:2:1" when the event is run again; null while the session is not known.
 */
export function sessionKey(
  session: SessionNumbers & Pick<SessionPayload, 'sessionKind' | 'trackId' | 'trackName' | 'eventEpoch'>,
): string | null {
  const { subSessionId, sessionNum, eventEpoch } = session;
  const again = eventEpoch ? `:${eventEpoch}` : '';
  if (subSessionId > 0) return `${subSessionId}:${sessionNum}${again}`;
  if (!session.sessionKind || session.sessionKind === 'unknown') return null;
  const track = session.trackId > 0 ? session.trackId : session.trackName.trim();
  return track ? `offline:${track}:${sessionNum || 0}${again}` : null;
}

/** The same for all sessions of an event, by their `sessionKey`; another one when the event is run again. */
export function eventOfSession(key: string): string {
  return key.replace(/^(offline:.+?|\d+):\d+(:\d+)?$/, '$1$2');
}

/** For what the race model counts and keeps of a session; also "0:0". */
export function historySessionKey({ subSessionId, sessionNum }: SessionNumbers): string {
  return `${subSessionId}:${sessionNum}`;
}

/** Also changes when the event is run again in the same session: free pass, overtakes, pit lane. */
export function epochSessionKey(session: SessionNumbers & { readonly eventEpoch?: number }): string {
  return `${session.subSessionId}:${session.eventEpoch ?? 0}:${session.sessionNum}`;
}

/** For the airings of partners; empty while nothing is known of the session. */
export function impressionSessionKey(subSessionId?: number | null, sessionNum?: number | null): string {
  return subSessionId == null && sessionNum == null ? '' : `${subSessionId ?? 0}:${sessionNum ?? 0}`;
}
