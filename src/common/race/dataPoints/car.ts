/*
 * Finds the value of a car's field for a binding. carValue picks the car by the binding's selector
 * and asks the driver's context first, where undefined means that the field isn't its concern and
 * null is already an answer. Next come the readers for derived fields, and last the member of that
 * name on the car's row.
 */
import { lookupByCar } from '../../document/lookupByCar.ts';
import type { BoundValue, DataBinding } from '../../domain/data/binding.ts';
import type { DataPoint } from '../../domain/data/types.ts';
import { isPlaced } from '../../domain/enums.ts';
import type { StandingsCar } from '../../domain/live/payloads.ts';
import { championshipColours, driverColour } from '../driverColours.ts';
import { coDrivers, shortDriverName } from '../driverNames.ts';
import { carDerivedReaders } from './carDerived.ts';
import { carRaceReaders } from './carRace.ts';
import { type BindingContext, carsOf, memberValue, milliseconds, type Reader } from './context.ts';
import { driverContextValue } from './driverContext.ts';
import { selectCar } from './selectCar.ts';

/**
 * A reader goes ahead of a member of the same name, so lastLapTimeSec, for one, isn't read
 * straight from the row.
 */
const readers = new Map<string, Reader<StandingsCar>>(
  Object.entries({
    ...carDerivedReaders,
    ...carRaceReaders,
    coDrivers: (car) => coDrivers(car).join(', ') || null,
    profileShortName: ({ driverName }) => shortDriverName(driverName) || null,
    stintFalloffSec: ({ stintFalloffSec }) => milliseconds(stintFalloffSec),
    teamColor: (car, { session }) =>
      lookupByCar(session?.theme?.teamTable, car)?.color || car.classColor || null,
    teamLogo: (car, { session }) => lookupByCar(session?.theme?.teamTable, car)?.logo || null,
  } satisfies Record<string, Reader<StandingsCar>>),
);

export function carValue(point: DataPoint, binding: DataBinding, context: BindingContext): BoundValue {
  const { key: field } = point;
  const car = selectCar(binding.selector, context);
  // This has to come before the check for a car, because a row's driver may have no car in the
  // session.
  const ofDriver = driverContextValue(field, boundCustId(binding, car, context), context.session, car);
  if (ofDriver !== undefined) return ofDriver;
  if (!car) return colourOfAbsent(field, binding, context);
  const read = readers.get(field);
  if (read) return read(car, context) ?? null;
  const value = memberValue(car, field);
  if (point.defaultFormatter !== 'ordinal') return value;
  // A car without a place has 999 there.
  return typeof value === 'number' && isPlaced(value) ? value : null;
}

/** Whoever shares a car and has handed it over keeps the colour of his class in the championship's table. */
function colourOfAbsent(field: string, { selector }: DataBinding, context: BindingContext): BoundValue {
  // Only a row that stands for an entrant has a colour left to find once the car is gone.
  const entrant = selector?.type === 'row' ? context.row?.entrant : undefined;
  if (!entrant || (field !== 'teamColor' && field !== 'classColor')) return null;
  const colours = championshipColours(carsOf(context), context.championship?.standings?.drivers);
  return driverColour(colours, entrant) ?? null;
}

/** A row may stand for a driver who isn't in the session. */
export function boundCustId(
  { selector }: DataBinding,
  car: StandingsCar | null,
  { row }: BindingContext,
): number | null {
  // Where there is a row, its custId decides even if it has none; the car's isn't used as a
  // stand-by.
  return (selector?.type === 'row' && row ? row.custId : car?.custId) ?? null;
}
