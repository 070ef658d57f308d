import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatDriverName, splitDriverName } from '#common/race/driverNames.ts';
import type { NamedCar } from './shownFacts.ts';

/** Each driver as graphics may write him; what two of them share names neither. */
export function namedCars(cars: readonly StandingsCar[]): NamedCar[] {
  const all = cars.map(({ carNumber, driverName }) => ({ carNumber, names: waysToWrite(driverName) }));
  const counts = new Map<string, number>();
  for (const name of all.flatMap(({ names }) => names)) counts.set(name, (counts.get(name) ?? 0) + 1);
  return all.map(({ carNumber, names }) => ({
    carNumber,
    names: names.map((name) => (counts.get(name) === 1 ? name : '')),
  }));
}

function waysToWrite(name: string): readonly string[] {
  const { first, last, core } = splitDriverName(name);
  const formats = (['fullname', 'shortname', 'surname', 'surname3'] as const).map((format) =>
    formatDriverName(name, format),
  );
  const ways = [...formats, core, `${first} ${last}`, `${first.charAt(0)}. ${last}`];
  return [...new Set(ways.map((way) => way.toLowerCase().replace(/[\s.]+/g, '')))];
}
