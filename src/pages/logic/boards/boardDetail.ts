import type { SessionPayload } from '#common/domain/live/payloads.ts';

/** Under the title of a board: which of the event's races it is, where the simulator names it, and the track. */
export function boardDetail(
  session: Pick<SessionPayload, 'roundLabel' | 'trackName'> | null | undefined,
  picked: object | null,
): string {
  // The title of an earlier session names it already.
  const round = picked ? '' : session?.roundLabel?.trim();
  return [round, session?.trackName].filter(Boolean).join(' · ');
}
