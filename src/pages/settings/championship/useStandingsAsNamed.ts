import equal from 'fast-deep-equal';
import { useMemo } from 'react';
import type { StandingsTable } from '#common/league/points/types.ts';
import { useTopic } from '../../core/live/topicHooks.ts';

/** The drivers have the names and teams that viewers read, so that a table that is posted agrees with the boards. */
export function useStandingsAsNamed(standings: StandingsTable, championshipId: string): StandingsTable {
  const onAir = useTopic(
    'championship',
    (payload) =>
      // Another machine's, or the one before: its drivers may race for other teams.
      payload.championshipId === championshipId
        ? payload.standings?.drivers.map(({ custId, displayName, team }) => ({ custId, displayName, team }))
        : undefined,
    equal,
  );
  return useMemo(() => {
    const known = new Map(onAir?.map((driver) => [driver.custId, driver]));
    const drivers = standings.drivers.map((row) => ({
      ...row,
      ...(row.custId > 0 && known.get(row.custId)),
    }));
    return { ...standings, drivers };
  }, [standings, onAir]);
}
