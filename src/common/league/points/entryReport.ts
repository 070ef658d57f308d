// Compares the drivers on track with the entry list of an official season, for the race director to sort out.
import { isPlaced } from '../../domain/enums.ts';
import type { SimCar } from '../../domain/live/simState.ts';
import { compareCarNumbers, normaliseCarNumber } from '../../race/carNumber.ts';
import { ENTRY_CHECK_ROWS } from './constants.ts';
import { firstPerDriver } from './firstPerDriver.ts';
import { isOfficialSeason } from './liveRound.ts';
import type { ChampionshipEntry, ChampionshipStore } from './types.ts';

/**
 * A row carries one of these even when several would fit; problemOf decides which goes first.
 */
export type EntryProblem = 'withdrawn' | 'reserve' | 'guest' | 'otherNumber' | 'notEntered';

export interface EntryReportRow {
  custId: number;
  driverName: string;
  carNumber: string;
  kind: EntryProblem;
  /** The number on the entry list, when the car races with another. */
  entryNumber?: string;
}

export interface EntryReport {
  /** All who race, with or without a problem. */
  drivers: number;
  notEntered: number;
  otherNumber: number;
  guests: number;
  /**
   * These two are left out instead of being 0, unlike the three counts above.
   */
  withdrawn?: number;
  reserves?: number;
  /** The first of them; the counts cover all. */
  rows: EntryReportRow[];
}

export function entryStatusReport(
  store: ChampionshipStore | null,
  cars: readonly Pick<
    SimCar,
    'custId' | 'driverName' | 'carNumber' | 'simCarNumber' | 'position' | 'isSpectator'
  >[],
  entryStatus: readonly { custId: number; status: string }[] | null,
): EntryReport | null {
  // Null means that there is nothing to compare, while a report with no rows means that all are in
  // order.
  if (!store || !isOfficialSeason(store.config)) return null;
  // Of several cars with one custId the first in the given order stays, so this has to come before
  // the sorting.
  const racing = firstPerDriver(cars.filter((car) => !car.isSpectator && car.custId > 0));
  if (racing.length === 0) return null;

  const entries = new Map(store.config.entries.map((entry) => [entry.custId, entry]));
  // Without statuses the map is empty: nobody is withdrawn, and an excluded entry counts as a
  // guest.
  const statuses = new Map(entryStatus?.map(({ custId, status }) => [custId, status]));
  // Cars without a place go last; two of them differ by 0, so their car numbers decide.
  const placeOf = (position: number) => (isPlaced(position) ? position : Number.MAX_SAFE_INTEGER);
  const rows = racing
    .toSorted(
      (a, b) => placeOf(a.position) - placeOf(b.position) || compareCarNumbers(a.carNumber, b.carNumber),
    )
    .flatMap(({ custId, driverName, carNumber, simCarNumber }): EntryReportRow[] => {
      const entry = entries.get(custId);
      // A league number may already have replaced the one that the driver chose.
      const raced = simCarNumber ?? carNumber;
      const kind = problemOf(entry, raced, statuses.get(custId));
      if (!kind) return [];
      const row = { custId, driverName, carNumber: raced, kind };
      return [kind === 'otherNumber' ? { ...row, entryNumber: entry?.carNumber.trim() } : row];
    });

  // Has to count the uncut rows, as the report keeps only the first ENTRY_CHECK_ROWS of them.
  const count = (kind: EntryProblem) => rows.filter((row) => row.kind === kind).length;
  const withdrawn = count('withdrawn');
  const reserves = count('reserve');
  return {
    drivers: racing.length,
    notEntered: count('notEntered'),
    otherNumber: count('otherNumber'),
    guests: count('guest'),
    ...(withdrawn > 0 && { withdrawn }),
    ...(reserves > 0 && { reserves }),
    rows: rows.slice(0, ENTRY_CHECK_ROWS),
  };
}

function problemOf(
  entry: ChampionshipEntry | undefined,
  carNumber: string,
  status: string | undefined,
): EntryProblem | null {
  // Comes before the look at the entry, so that somebody withdrawn who is no longer on the list
  // isn't called notEntered.
  if (status === 'withdrawn') return 'withdrawn';
  if (!entry) return 'notEntered';
  // An excluded entry ends here, so a guest's car number is never compared.
  if (entry.excluded) return status === 'reserve' ? 'reserve' : 'guest';
  // An entry without a number can't be contradicted: whatever its driver races with passes.
  const entered = normaliseCarNumber(entry.carNumber);
  return entered && entered !== normaliseCarNumber(carNumber) ? 'otherNumber' : null;
}
