import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { initialDotSurname, lastNameOf } from '../../../core/drivers/names.ts';

type NamedCar = Pick<StandingsCar, 'driverName' | 'team'>;

/** A letter at its narrowest that is still easy to read, in parts of the type size. */
const LEAST_LETTER = 0.38;
const forms = [(name: string) => name, initialDotSurname, lastNameOf] as const;

/**
 * Names of a short list, all in the same form: where one whole name is too long for its place, all get an initial, or
 * the surname alone. `room` is in type sizes. What the operator has chosen to show stays.
 */
export function evenNames<C extends NamedCar>(
  cars: readonly C[],
  nameOf: (car: C) => string,
  room: number,
): (car: C) => string {
  const isWhole = (car: C) => nameOf(car) === car.driverName.trim();
  const fits = (form: (name: string) => string) =>
    cars.every((car) => !isWhole(car) || form(nameOf(car)).length * LEAST_LETTER <= room);
  const form = forms.find(fits) ?? lastNameOf;
  return (car) => (isWhole(car) ? form(nameOf(car)) : nameOf(car));
}
