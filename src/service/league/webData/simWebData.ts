// Answers the pages from the simulator's web data, and remembers what doesn't change any more.
import type {
  LeagueSeason,
  OfficialResults,
  SimDataClient,
  SimDataResult,
  SimWebData,
  WebDataAnswer,
} from './contracts.ts';

/**
 * Keeps official results and league seasons until reset. Standings aren't kept here, since they
 * still change and the client holds them for a short time itself.
 */
export function createSimWebData(client: SimDataClient): SimWebData & { reset(): void } {
  const results = new Map<number, OfficialResults>();
  const leagueSeasons = new Map<number, LeagueSeason>();

  return {
    async results(id) {
      // The method is handed over without its object, which works as long as the client's methods
      // don't rely on this.
      const answer = await remembered(results, id, client.getResults);
      return withData(answer, (found) => ({ results: found }));
    },
    lapChart: (id) => client.getLapChart(id),
    async seriesStandings(seriesId, carClassId, top) {
      const season = await client.getCurrentSeason(seriesId);
      if (!season.ok) return season;
      const { seasonId, seasonName } = season.data;
      const rows = await client.getSeasonStandings(seasonId, carClassId, top);
      return withData(rows, (standings) => ({ standings, season: { seasonName } }));
    },
    async leagueStandings(leagueId, top) {
      // From the second request on, a league goes straight to its standings, as its season is
      // already known.
      const season = await remembered(leagueSeasons, leagueId, client.getLeagueSeason);
      if (!season.ok) return season;
      const { seasonId, seasonName } = season.data;
      const rows = await client.getLeagueStandings(leagueId, seasonId, top);
      return withData(rows, (standings) => ({ standings, season: { seasonName } }));
    },
    seriesLogo: async (id) => withData(await client.getSeriesLogoUrl(id), (logoUrl) => ({ logoUrl })),
    carLogo: async (id) => withData(await client.getCarLogoUrl(id), (logoUrl) => ({ logoUrl })),
    reset() {
      results.clear();
      leagueSeasons.clear();
    },
  };
}

/**
 * Puts the named fields beside ok, so rows become { ok: true, standings, season }. A refusal keeps
 * its reason and waiting time.
 */
function withData<T, A extends object>(result: SimDataResult<T>, fields: (data: T) => A): WebDataAnswer<A> {
  return result.ok ? { ok: true, ...fields(result.data) } : result;
}

async function remembered<T>(
  known: Map<number, T>,
  id: number,
  load: (id: number) => Promise<SimDataResult<T>>,
): Promise<SimDataResult<T>> {
  const data = known.get(id);
  if (data) return { ok: true, data };
  const loaded = await load(id);
  // Only successes are stored; after a refusal the next request asks again.
  if (loaded.ok) known.set(id, loaded.data);
  return loaded;
}
