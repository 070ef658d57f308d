// How a championship follows a season that the league keeps on its hosted backend.
import type { ChampionshipStore, CloudSeasonLink } from '#common/league/points/types.ts';
import { withConfig } from './changes.ts';

/** `mode` "official": the league's own rules, entries and results stand. */
export type SeasonLink = Pick<CloudSeasonLink, 'leagueId' | 'seasonId' | 'seasonName' | 'titleOverride'> & {
  readonly mode?: 'official';
};

/** An official season gives the championship its name; the operator's own title outlasts a change of the season. */
export function withSeason(championship: ChampionshipStore, link: SeasonLink | null): ChampionshipStore {
  const { cloudSeason: before, ...config } = championship.config;
  if (!link) return { ...championship, config };
  const titleOverride = link.titleOverride ?? before?.titleOverride;
  const cloudSeason: CloudSeasonLink = {
    ...link,
    mode: link.mode ?? '',
    ...(titleOverride && { titleOverride }),
  };
  const name = link.mode === 'official' ? titleOverride || link.seasonName || config.name : config.name;
  return withConfig(championship, { cloudSeason, name });
}

/** A blank one gives the season's name back. */
export function withName(championship: ChampionshipStore, name: string): ChampionshipStore {
  const { cloudSeason } = championship.config;
  if (cloudSeason?.mode !== 'official') return withConfig(championship, { name });
  const { titleOverride: _, ...season } = cloudSeason;
  return withConfig(championship, {
    name: name || season.seasonName || '',
    cloudSeason: { ...season, ...(name && { titleOverride: name }) },
  });
}

/** Many leagues repeat the series in the season's name. */
export function seasonDisplayName(series: string, season: string): string {
  return season.includes(series) ? season : `${series} ${season}`;
}
