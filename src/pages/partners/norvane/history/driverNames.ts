import type { HistoryDriver } from '#common/race/leagueHistoryStats.ts';
import { splitNvName } from '../../../overlays/kit/norvane/nvText.ts';
import type { FindEntry } from './useEntries.ts';

/** As the league knows the driver, else as the race does; the number at the least. */
export function historyDriverName({ custId, name, carNumber }: HistoryDriver, findEntry: FindEntry): string {
  return name || findEntry(custId)?.driverName || (carNumber && `#${carNumber}`);
}

/** Between the last names of drivers who share a car. */
const SHARED = ' / ';

/** One driver without his middle names; drivers who share a car with their last names: "Brandt / Ferraro". */
export function joinDriverNames(drivers: readonly HistoryDriver[], findEntry: FindEntry): string {
  const names = drivers.map((driver) => historyDriverName(driver, findEntry)).filter(Boolean);
  if (names.length > 1) return names.map((name) => splitNvName(name).last).join(SHARED);
  const { first, last } = splitNvName(names[0] ?? '');
  return `${first} ${last}`.trim();
}

/** The country that all of them have in common. */
export function sharedCountry(
  drivers: readonly HistoryDriver[],
  countryOf: (custId: number) => string | null,
): string | null {
  const [first, ...others] = drivers.map(({ custId }) => countryOf(custId));
  return first && others.every((country) => country === first) ? first : null;
}

export const isSharedLine = (line: string) => line.includes(SHARED);

/** What stands out of such a line: the last name, or all of those that share it. */
export function lineParts(line: string): { readonly first: string; readonly last: string } {
  return isSharedLine(line) ? { first: '', last: line } : splitNvName(line);
}
