import type { SessionPayload } from '#common/domain/live/payloads.ts';

/** The same for all sessions of an event. */
export function eventNameOf({ seriesId, trackName }: Pick<SessionPayload, 'seriesId' | 'trackName'>): string {
  return `${seriesId || 0}|${trackName || ''}`;
}
