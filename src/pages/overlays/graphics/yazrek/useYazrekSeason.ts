import '../../../core/texts/graphics/graphicsTexts.ts';
import '../../../core/texts/yazrek/yazrekTexts.ts';
import equal from 'fast-deep-equal';
import { useMemo } from 'react';
import type { DriverStandingsRow } from '#common/league/points/types.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { standingsBeforeRace } from '../championship/championshipTable.ts';
import { sampleDrivers, sampleMeta } from './sampleSeason.ts';
import { readYazrekMeta, type YazrekMeta } from './yazrekMeta.ts';

export interface YazrekSeason {
  /** The service's scores are what the championship shows. */
  isActive: boolean;
  meta: YazrekMeta | null;
  /** Of the championship, "" without one. */
  name: string;
  drivers: readonly DriverStandingsRow[];
}

const nobody: readonly DriverStandingsRow[] = [];

/** Previews have a season too, whether the service is used or not. */
export function useYazrekSeason(): YazrekSeason {
  const forced = useForcedShow();
  const isLinked = useTopic('session', (session) => session.yazrekActive) ?? false;
  const record = useTopic('championship', ({ yazrek }) => yazrek, equal);
  const name = useTopic('championship', ({ standings }) => standings?.name) ?? '';
  // Its cards tell the points of the season, so the places are those, too.
  const drivers =
    useTopic('championship', ({ standings }) => standings && standingsBeforeRace(standings).drivers, equal) ??
    nobody;
  return useMemo(() => {
    const meta = readYazrekMeta(record);
    if (isLinked || !forced) return { isActive: isLinked, meta, name, drivers };
    return { isActive: true, meta: meta ?? sampleMeta, name, drivers: sampleDrivers(drivers) };
  }, [forced, isLinked, record, name, drivers]);
}
