/*
 * Lists, for each seat, the spellings under which its driver's name may appear. Numbers and shared
 * codes are looked up from the cars alone, so a seat whose carIdx is not among them gets an empty
 * number, and a driver known only from the seats gets his code only if the cars bring it.
 */
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { sharedCodes } from '#common/race/driverCodes.ts';
import { everyDriver, formatDriverName, splitDriverName } from '#common/race/driverNames.ts';
import type { Seat } from './followRace.ts';
import type { NamedCar } from './shownFacts.ts';

/** Each driver as graphics may write him; `seats`: also those who have handed their car over. */
export function namedCars(cars: readonly StandingsCar[], seats: readonly Seat[] = cars): NamedCar[] {
  const codes = sharedCodes(everyDriver(cars));
  const numbers = new Map(cars.map(({ carIdx, carNumber }) => [carIdx, carNumber]));
  return seats.map(({ carIdx, custId, driverName }) => ({
    carNumber: numbers.get(carIdx) ?? '',
    custId,
    names: [...waysToWrite(driverName), ...(codes.has(driverName) ? [codes.get(driverName) ?? ''] : [])],
  }));
}

function waysToWrite(name: string): readonly string[] {
  const { first, last, core } = splitDriverName(name);
  const formats = (['fullname', 'shortname', 'surname', 'surname3'] as const).map((format) =>
    formatDriverName(name, format),
  );
  // The Set drops spellings that coincide. With first "Anna" and last "Berg" the two templates add
  // "Anna Berg" and "A. Berg".
  return [...new Set([...formats, core, `${first} ${last}`, `${first.charAt(0)}. ${last}`])];
}
