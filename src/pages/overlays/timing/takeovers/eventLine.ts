import type { SessionPayload } from '#common/domain/live/payloads.ts';

/** Between the parts of an event's name. */
export const EVENT_SEPARATOR = ' · ';

/** What names the event. */
export type EventSession = Pick<SessionPayload, 'seriesName' | 'roundLabel' | 'trackName'>;

/** What a takeover says beside its sponsor: its own label, else the event. `drop`: said already, if more follows. */
export function eventLine(
  label: string | undefined,
  fromSession: boolean,
  session: EventSession | null,
  drop?: string,
): string {
  const own = upper(label);
  if (own || !fromSession || !session) return own;
  const parts = [session.seriesName, session.roundLabel, session.trackName].map(upper).filter(Boolean);
  return (parts.length > 1 && parts[0] === drop ? parts.slice(1) : parts).join(EVENT_SEPARATOR);
}

function upper(text: string | null | undefined): string {
  return text?.trim().toUpperCase() ?? '';
}
