// Whom the operator can keep out of the graphics, those included who have left since.
import type { ResultRow } from '#common/domain/live/raceRecords.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import type { ExcludedEntities } from '#common/domain/scene/switches.ts';

export type FieldCar = Pick<
  SimCar,
  'carNumber' | 'custId' | 'driverName' | 'classId' | 'className' | 'isSpectator'
>;
export type NamedResult = Pick<ResultRow, 'carNumber' | 'custId' | 'driverName'>;

/**
 * One row of the list by number. Several names mean that the number is shared, and an empty list
 * that no name is known for it.
 */
export interface NumberRow {
  readonly num: string;
  readonly names: readonly string[];
  readonly stored: boolean;
}
export interface DriverRow {
  readonly custId: number;
  readonly name: string;
  readonly stored: boolean;
}

/**
 * Collects numbers from the field, then from the results, then from the stored list, so that a car
 * which has left can still be unticked. Cars without a number come in only if they have no driver
 * ID either; the others belong to rosterExclusionByDriver.
 */
export function rosterExclusionByNumber(
  cars: readonly FieldCar[],
  results: readonly NamedResult[],
  { drivers: stored }: Pick<ExcludedEntities, 'drivers'>,
): NumberRow[] {
  const names = new Map<string, Set<string>>();
  // Adds a name to a number, or just the number when there is no name. The set drops a name that
  // comes twice.
  const note = (num: string, name?: string) => {
    const known = names.get(num) ?? new Set();
    names.set(num, name ? known.add(name) : known);
  };
  for (const { carNumber, custId, driverName } of cars)
    if (carNumber.trim() || custId <= 0) note(carNumber, driverName);
  // Numbers now in the field keep only the names of their present drivers: if Ann has 12, an
  // earlier result of Bob with 12 adds nothing.
  const racing = new Set(names.keys());
  const resultNames = new Map(
    results
      .filter(({ carNumber, driverName }) => carNumber.trim() && driverName)
      .map(({ carNumber, driverName }) => [carNumber, driverName]),
  );
  for (const [num, name] of resultNames) if (!racing.has(num)) note(num, name);
  // A stored number found nowhere else still gets a row, or it could never be shown again.
  for (const num of stored) if (!names.has(num)) note(num, resultNames.get(num));
  // Sorts 7 before 12, which text order would not. What doesn't start with a number counts as 0,
  // and equal values such as 7 and 07 are ordered as text.
  const place = (num: string) => Number.parseInt(num, 10) || 0;
  return [...names]
    .map(([num, known]) => ({ num, names: [...known], stored: stored.includes(num) }))
    .sort((a, b) => place(a.num) - place(b.num) || a.num.localeCompare(b.num));
}

/** Cars without a number are known by who drives them. */
export function rosterExclusionByDriver(
  cars: readonly FieldCar[],
  results: readonly NamedResult[],
  { custIds = [] }: Pick<ExcludedEntities, 'custIds'>,
): DriverRow[] {
  // The first car with an ID gives the name; later ones with the same ID are passed over.
  const names = new Map<number, string>();
  for (const { carNumber, custId, driverName } of cars)
    if (!carNumber.trim() && custId > 0 && !names.has(custId)) names.set(custId, driverName);
  // Stored drivers are listed even when they are away, by the name in a result or else by ID, as
  // in #10.
  for (const custId of custIds) {
    const result = results.find((row) => row.custId === custId && row.driverName);
    if (!names.has(custId)) names.set(custId, result?.driverName ?? `#${custId}`);
  }
  return [...names]
    .map(([custId, name]) => ({ custId, name, stored: custIds.includes(custId) }))
    .sort((a, b) => a.name.localeCompare(b.name));
}

/** Numbers of cars that only watch and aren't hidden yet. One that somebody races with is none of them. */
export function suggestedHides(
  cars: readonly FieldCar[],
  { drivers }: Pick<ExcludedEntities, 'drivers'>,
): string[] {
  // Compared by number and not by car: if one car races with 12 and another only watches with 12,
  // hiding 12 would hide the racer too.
  const racing = new Set(cars.filter((car) => !car.isSpectator).map(({ carNumber }) => carNumber));
  const watching = cars.filter((car) => car.isSpectator).map(({ carNumber }) => carNumber);
  return [...new Set(watching)].filter((num) => num.trim() && !racing.has(num) && !drivers.includes(num));
}
