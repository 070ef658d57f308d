// The simulator puts a number behind a name that somebody else has already, "Kim Li2", and drivers their team: "Kim Li | TTR".
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { untagged } from '#common/league/roster/enteredNames.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { keepChanges } from '../../lib/keepChanges.ts';
import type { EntryList } from '../../runtime/entryList.ts';

export function cleanName(name: string): string {
  return untagged(name).replace(/(?<=\p{L})\d+$/u, '');
}

/** Rows with clean names; the same list when all are clean. */
export function cleanRows<K extends string, T extends Readonly<Record<K, string>>>(rows: T[], field: K): T[] {
  return mapSame(rows, (row) => {
    const name = cleanName(row[field]);
    return name === row[field] ? row : { ...row, [field]: name };
  });
}

/** Cleans the names of each entry list and each result table once. */
export function createNameCleaner(): (state: SimState, entries: EntryList) => SimState {
  const cleanCars = keepChanges((cars: SimCar[], _entries: EntryList) => cleanRows(cars, 'driverName'));
  const cleanSessions = remembering<SimState['sessionResults']>(cleanTables);
  const cleanRounds = remembering<SimState['roundResults']>(cleanTables);
  const cleanBests = remembering((bests: SimState['driverBests']) => cleanRows(bests, 'driverName'));
  return (state, entries) => {
    const cars = cleanCars(state.cars, entries);
    const sessionResults = cleanSessions(state.sessionResults);
    const roundResults = cleanRounds(state.roundResults);
    const driverBests = cleanBests(state.driverBests);
    const cleaned = { cars, sessionResults, roundResults, driverBests };
    const isClean = Object.entries(cleaned).every(([key, value]) => state[key as keyof SimState] === value);
    return isClean ? state : { ...state, ...cleaned };
  };
}

function cleanTables<T extends { rows: { driverName: string }[] }>(tables: T[] | null): T[] | null {
  return (
    tables &&
    mapSame(tables, (table) => {
      const rows = cleanRows(table.rows, 'driverName');
      return rows === table.rows ? table : { ...table, rows };
    })
  );
}

function remembering<T>(clean: (value: T) => T): (value: T) => T {
  let last: { value: T; cleaned: T } | null = null;
  return (value) => {
    if (last?.value !== value) last = { value, cleaned: clean(value) };
    return last.cleaned;
  };
}
