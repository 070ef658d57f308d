import { randomUUID } from 'node:crypto';
import type { ChampionshipStore } from '#common/league/points/types.ts';
import type { LeagueDataSlice } from '../../settings/championships.ts';

/**
 * For another league, under ids of their own: a result that waits for one of them must not reach its copy. `ids` tells
 * which took the place of which.
 */
export function copiedChampionships(slice: LeagueDataSlice): {
  slice: LeagueDataSlice;
  ids: Readonly<Record<string, string>>;
} {
  const ids = Object.fromEntries(Object.keys(slice.championships).map((id) => [id, randomUUID()]));
  const idOf = (id: string) => ids[id] ?? id;
  const renamed = <T>(byId: Readonly<Record<string, T>>) =>
    Object.fromEntries(Object.entries(byId).map(([id, value]) => [idOf(id), value]));
  const withNewSources = ({ config, ...rest }: ChampionshipStore): ChampionshipStore => ({
    ...rest,
    config: {
      ...config,
      ...(config.qualifiesFrom && {
        qualifiesFrom: config.qualifiesFrom.map((source) => ({
          ...source,
          championshipId: idOf(source.championshipId),
        })),
      }),
    },
  });
  const championships = Object.entries(slice.championships).map(([id, one]) => [
    idOf(id),
    withNewSources(one),
  ]);
  return {
    slice: {
      championships: Object.fromEntries(championships),
      activeChampionshipId: idOf(slice.activeChampionshipId),
      championshipSheetTokens: renamed(slice.championshipSheetTokens),
    },
    ids,
  };
}
