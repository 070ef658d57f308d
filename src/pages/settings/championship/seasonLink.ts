// How a championship follows a season that the league keeps on its hosted backend.
import type { ChampionshipStore, CloudSeasonLink } from '#common/league/points/types.ts';
import { withConfig } from './changes.ts';

/** `mode` "official": the league's own rules, entries and results stand. */
export type SeasonLink = Pick<CloudSeasonLink, 'leagueId' | 'seasonId' | 'seasonName'> & {
  readonly mode?: 'official';
  /** The championship's name on air, in place of the season's. */
  readonly titleOverride?: string;
};

/** An official season gives the championship its name; the operator's own title outlasts a change of the season. */
export function withSeason(championship: ChampionshipStore, link: SeasonLink | null): ChampionshipStore {
  const { cloudSeason: before, ...config } = championship.config;
  if (!link) return { ...championship, config };
  const kept = (before as SeasonLink | undefined)?.titleOverride;
  const titleOverride = link.titleOverride ?? kept;
  const cloudSeason: CloudSeasonLink = {
    ...link,
    mode: link.mode ?? '',
    ...(titleOverride && { titleOverride }),
  };
  const name = link.mode === 'official' ? titleOverride || link.seasonName || config.name : config.name;
  return withConfig(championship, { cloudSeason, name });
}

/** Many leagues repeat the series in the season's name. */
export function seasonDisplayName(series: string, season: string): string {
  return season.includes(series) ? season : `${series} ${season}`;
}
