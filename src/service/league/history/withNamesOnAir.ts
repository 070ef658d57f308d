import type { LeagueHistory } from '#common/domain/live/payloads.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { cleanRows } from '../identity/cleanNames.ts';

interface Naming {
  /** What somebody here calls a driver; undefined when nobody does. */
  nameOf(custId: number): string | undefined;
  readonly isCleaned: boolean;
}

/** Viewers read of the past beside the tower: each driver has one name in both. */
export function withNamesOnAir(history: LeagueHistory, { nameOf, isCleaned }: Naming): LeagueHistory {
  const known = isCleaned ? cleanRows(history.drivers, 'name') : history.drivers;
  const drivers = mapSame(known, (driver) => {
    const name = nameOf(driver.custId);
    return name && name !== driver.name ? { ...driver, name } : driver;
  });
  return drivers === history.drivers ? history : { ...history, drivers };
}
