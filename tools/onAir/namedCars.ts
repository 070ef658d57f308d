import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatDriverName, splitDriverName } from '#common/race/driverNames.ts';
import type { NamedCar } from './shownFacts.ts';

/** Each driver as graphics may write him. */
export function namedCars(cars: readonly StandingsCar[]): NamedCar[] {
  return cars.map(({ carNumber, driverName }) => ({ carNumber, names: waysToWrite(driverName) }));
}

function waysToWrite(name: string): readonly string[] {
  const { first, last, core } = splitDriverName(name);
  const formats = (['fullname', 'shortname', 'surname', 'surname3'] as const).map((format) =>
    formatDriverName(name, format),
  );
  return [...new Set([...formats, core, `${first} ${last}`, `${first.charAt(0)}. ${last}`])];
}
