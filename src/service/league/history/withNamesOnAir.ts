import type { LeagueHistory } from '#common/domain/live/payloads.ts';
import type { RosterRow } from '#common/league/roster/parseRosterCsv.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { cleanRows } from '../identity/cleanNames.ts';

interface Naming {
  readonly roster: ReadonlyMap<number, Pick<RosterRow, 'displayName'>> | undefined;
  readonly isCleaned: boolean;
}

/** Viewers read of the past beside the tower: each driver has one name in both. */
export function withNamesOnAir(history: LeagueHistory, { roster, isCleaned }: Naming): LeagueHistory {
  const known = isCleaned ? cleanRows(history.drivers, 'name') : history.drivers;
  const drivers = mapSame(known, (driver) => {
    const name = roster?.get(driver.custId)?.displayName;
    return name && name !== driver.name ? { ...driver, name } : driver;
  });
  return drivers === history.drivers ? history : { ...history, drivers };
}
