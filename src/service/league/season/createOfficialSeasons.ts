/*
 * Asks for a league's season, from the hosted backend or from mock data, and turns the answer into
 * a championship for the caller to store. One cache, shared by the returned methods, remembers
 * what each season said last and supplies the sequence number for the next request. A pull reports
 * to that cache whether it failed or found nothing new. After a changed season the caller must
 * store the championship first and then call applied, as only that brings the new state into the
 * cache.
 */
import type { CloudSeasonLink } from '#common/league/points/types.ts';
import type { Environment } from '../../lib/environment.ts';
import type { HostedBackend } from '../hosted/contracts.ts';
import { applySeasonPull } from './applySeasonPull.ts';
import { ENGINE_HASH } from './constants.ts';
import type { OfficialSeasons } from './contracts.ts';
import { pullLeagueSeason, type SeasonAnswer } from './pullLeagueSeason.ts';
import { readSeasonPull } from './readSeasonPull.ts';
import { createSeasonPullCache, type SeasonPullCache } from './seasonPullCache.ts';

export interface OfficialSeasonsOptions {
  hosted: Pick<HostedBackend, 'call' | 'mock'>;
  env: Pick<Environment, 'mockHeat' | 'mockCars'>;
  now?: () => number;
}

/** Reads seasons; the caller stores what came of it. */
export function createOfficialSeasons({
  hosted,
  env,
  now = Date.now,
}: OfficialSeasonsOptions): Pick<OfficialSeasons, 'state' | 'pull' | 'forget'> &
  Pick<SeasonPullCache, 'followRace'> {
  const cache = createSeasonPullCache(ENGINE_HASH);

  async function ask(
    { leagueId, seasonId }: CloudSeasonLink,
    ifSeq: number | undefined,
  ): Promise<SeasonAnswer> {
    if (!hosted.mock) return pullLeagueSeason(hosted, { leagueId, seasonId, ifSeq });
    // Loaded on demand, so a run against the real backend never loads the mock season.
    const { mockHeatSeasonPull, mockSeasonPull } = await import('./mockSeason.ts');
    const request = { seasonId, engineHash: ENGINE_HASH, ifSeq, now: now() };
    const body = env.mockHeat
      ? mockHeatSeasonPull(request, env.mockHeat, env.mockCars)
      : mockSeasonPull(request);
    // Mock answers pass through readSeasonPull as well; one that it can't read becomes an error,
    // not an exception.
    const pull = readSeasonPull(body, seasonId);
    return pull ? { ok: true, pull } : { ok: false, error: 'bad response' };
  }

  return {
    state: cache.get,
    forget: cache.forget,
    followRace: cache.followRace,
    async pull(championshipId, store, { isEdited = false } = {}) {
      const link = store.config.cloudSeason;
      // Also ends here for a championship without any link, before the backend or the cache is
      // touched.
      if (link?.mode !== 'official') return { ok: false, error: 'not official' };
      // Without a sequence number the season is asked for whole. After an edit that is needed:
      // "unchanged" would leave the edited values standing.
      const answer = await ask(link, isEdited ? undefined : cache.ifSeq(championshipId, link));
      if (!answer.ok) {
        cache.failed(championshipId, link, answer.error);
        return answer;
      }
      const { pull } = answer;
      if (pull.unchanged) {
        cache.unchanged(championshipId, link);
        return { ok: true, unchanged: true };
      }
      const season = applySeasonPull(pull, store, link, ENGINE_HASH, now());
      return {
        ok: true,
        unchanged: false,
        store: season.store,
        scoringSeq: pull.scoringSeq,
        // Left to the caller, because the cache would otherwise hold a season whose championship
        // was never stored.
        applied: () => cache.applied(championshipId, link, season),
      };
    },
  };
}
