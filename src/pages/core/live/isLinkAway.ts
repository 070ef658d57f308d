import type { SessionPayload } from '#common/domain/live/payloads.ts';

/** The machine whose race is shown here can't be heard, or still tells what has happened meanwhile. */
export function isLinkAway(session: SessionPayload | null): boolean {
  const link = session?.health?.link;
  return link !== undefined && link.state !== 'connected';
}
