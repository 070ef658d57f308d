import type { HostedBackend } from '../hosted/contracts.ts';
import { type PulledSeason, readSeasonPull } from './readSeasonPull.ts';

export interface SeasonRequest {
  leagueId: string;
  seasonId: string;
  /** Answers "unchanged" while the season is still there. */
  ifSeq?: number | undefined;
}

export type SeasonAnswer =
  | { ok: true; pull: PulledSeason }
  /** Withdrawn: this account may not see it (any more). */
  | { ok: false; error: string; isWithdrawn?: true };

/** What the league has decided of its season so far. */
export async function pullLeagueSeason(
  hosted: Pick<HostedBackend, 'call'>,
  { leagueId, seasonId, ifSeq }: SeasonRequest,
): Promise<SeasonAnswer> {
  const reply = await hosted.call('league-season-pull', {
    leagueId,
    seasonId,
    include: ['rules', 'events', 'standings'],
    ...(ifSeq !== undefined && { ifSeq }),
  });
  if (!reply.ok) return { ok: false, error: reply.error, ...(reply.status === 403 && { isWithdrawn: true }) };
  const pull = readSeasonPull(reply.body, seasonId);
  return pull ? { ok: true, pull } : { ok: false, error: 'bad response' };
}
