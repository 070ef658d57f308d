import equal from 'fast-deep-equal';
import { useMemo } from 'react';
import type { StandingsTable } from '#common/league/points/types.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useAirNumbers } from '../../core/live/useAirNumbers.ts';

/** The drivers have the names, teams and numbers that viewers read, so that a table that is posted agrees with the boards. */
export function useStandingsAsNamed(standings: StandingsTable, championshipId: string): StandingsTable {
  const onAir = useTopic(
    'championship',
    (payload) =>
      // Another machine's, or the one before: its drivers may race for other teams.
      payload.championshipId === championshipId
        ? payload.standings?.drivers.map(({ custId, displayName, team, carNumber }) => {
            return { custId, displayName, team, carNumber };
          })
        : undefined,
    equal,
  );
  const withAirNumbers = useAirNumbers();
  return useMemo(() => {
    const told = onAir?.map((driver) => ({ ...driver, carNumber: withAirNumbers(driver).carNumber }));
    const known = new Map(told?.map((driver) => [driver.custId, driver]));
    const drivers = standings.drivers.map((row) => ({
      ...row,
      ...(row.custId > 0 && known.get(row.custId)),
    }));
    return { ...standings, drivers };
  }, [standings, onAir, withAirNumbers]);
}
