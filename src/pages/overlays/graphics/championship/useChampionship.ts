import './champTexts.ts';
import equal from 'fast-deep-equal';
import { useCallback, useMemo } from 'react';
import type { ChampionshipOverlay } from '#common/domain/scene/championshipOverlay.ts';
import type { DriverStandingsRow } from '#common/league/points/types.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import {
  pointsShown,
  type Standings,
  shownStandings,
  type TitleTable,
  titleOf,
  titleTables,
} from './championshipTable.ts';

/** The championship on air, and how its graphics are to show it. Null without standings. */
export function useChampionship(): {
  standings: Standings | null;
  settings: ChampionshipOverlay;
  pointsOf: (row: DriverStandingsRow) => number;
} {
  const settings = useSceneValue((config) => config.championshipOverlay, equal);
  const table = useTopic('championship', (payload) => payload.standings) ?? null;
  const { pointsMode } = settings;
  // Depends on the mode alone, so other changes of the settings don't work the table out again.
  const live = useMemo(() => table && shownStandings(table, { pointsMode }), [table, pointsMode]);
  const forced = useForcedShow();
  const standings = forced && live ? withCut(live) : live;
  const isProjected = standings?.projected ?? false;
  const pointsOf = useCallback(
    (row: DriverStandingsRow) => pointsShown(row, settings, isProjected),
    [settings, isProjected],
  );
  return { standings, settings, pointsOf };
}

/** The drivers who race for the title that a card is about, and their class where each has a title. */
export function useTitle(standings: Standings | null): TitleTable {
  const tables = useMemo(() => titleTables(standings?.drivers ?? []), [standings]);
  const hasClasses = tables.length > 1;
  // A single table is the answer whoever is in focus, so both topics are asked for only with
  // several classes. Without a match titleOf falls back on the first table.
  const focusedIdx = useTopic('director', ({ focusedCarIdx }) => focusedCarIdx, Object.is, hasClasses);
  const custId = useTopic(
    'standings',
    ({ cars }) => cars.find(({ carIdx }) => carIdx === focusedIdx)?.custId,
    Object.is,
    hasClasses,
  );
  return titleOf(tables, custId ?? null);
}

export function withClass(text: string, { carClass }: Pick<TitleTable, 'carClass'>): string {
  return carClass ? `${text} · ${carClass}` : text;
}

/** Previews show where the cut would stand in a season that has none. */
function withCut(standings: Standings): Standings {
  // Half the field, rounded up: 5 drivers give 3, so ranks 1 to 3 are above the cut. An empty
  // table gives 0 and is returned as it is, like one with a cut of its own.
  const cutLine = Math.ceil(standings.drivers.length / 2);
  if (standings.cutLine || !cutLine) return standings;
  const drivers = standings.drivers.map((row) => ({ ...row, aboveCut: row.rank <= cutLine }));
  return { ...standings, cutLine: drivers.some(({ rank }) => rank === cutLine) ? cutLine : 1, drivers };
}
