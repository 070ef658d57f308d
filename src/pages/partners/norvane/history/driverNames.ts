import type { HistoryDriver } from '#common/race/leagueHistoryStats.ts';
import { splitNvName } from '../../../overlays/kit/norvane/nvText.ts';
import type { FindEntry } from './useEntries.ts';

/** As the league knows the driver, else as the race does; the number at the least. */
export function historyDriverName({ custId, name, carNumber }: HistoryDriver, findEntry: FindEntry): string {
  return name || findEntry(custId)?.driverName || (carNumber && `#${carNumber}`);
}

/** Drivers who share a car stand with their last names: "Brandt / Ferraro". */
export function joinDriverNames(drivers: readonly HistoryDriver[], findEntry: FindEntry): string {
  const names = drivers.map((driver) => historyDriverName(driver, findEntry)).filter(Boolean);
  return names.length > 1 ? names.map((name) => splitNvName(name).last).join(' / ') : (names[0] ?? '');
}

/** The country that all of them have in common. */
export function sharedCountry(
  drivers: readonly HistoryDriver[],
  countryOf: (custId: number) => string | null,
): string | null {
  const [first, ...others] = drivers.map(({ custId }) => countryOf(custId));
  return first && others.every((country) => country === first) ? first : null;
}
