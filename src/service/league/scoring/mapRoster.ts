/*
 * Flattens the service's cars into one row per driver, keyed by customer id. Each car's number,
 * team, class and division are read once and copied to its drivers. One id register serves the
 * whole reply, so a driver's first car wins and later ones are noted as skipped.
 */
import { parseCountryCode } from '#common/domain/countries.ts';
import type { RosterRow } from '#common/league/roster/parseRosterCsv.ts';
import type { Fields } from '#common/lib/isRecord.ts';
import { recordsOf } from '../hosted/fields.ts';
import { createDriverIds, driverName, filled, present, type SkippedRow } from './replyFields.ts';

export interface ScoredDriver extends RosterRow {
  carNumber?: string;
}

export interface ScoredRoster {
  /** By customer id. */
  rows: Map<number, ScoredDriver>;
  skipped: SkippedRow[];
}

/** The drivers of a season. One entry is a car, with everybody who may drive it. */
export function mapYazrekRoster(reply: Fields): ScoredRoster {
  const rows = new Map<number, ScoredDriver>();
  const ids = createDriverIds();
  for (const entry of recordsOf(reply.entries)) {
    const carNumber = filled(entry.carNumber);
    const ofEntry = {
      carNumber,
      team: filled(entry.name),
      carClass: filled(entry.className) ?? filled(entry.class),
      division: filled(entry.division),
    };
    // The order decides which record counts when a driver stands in more than one of these lists:
    // the primary one comes first.
    const drivers = [entry.primaryDrivers, entry.drivers, entry.reserveDrivers].flatMap(recordsOf);
    for (const driver of drivers) {
      const custId = ids.take(driver, carNumber);
      if (custId === null) continue;
      // A country that can't be parsed is kept as it was written.
      const country = filled(driver.country) ?? filled(driver.countryCode);
      rows.set(custId, {
        custId,
        ...present({
          displayName: driverName(driver),
          ...ofEntry,
          country: parseCountryCode(country) ?? country,
        }),
      });
    }
  }
  return { rows, skipped: ids.skipped };
}
