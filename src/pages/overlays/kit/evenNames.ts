import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { initialDotSurname, lastNameOf } from '../../core/drivers/names.ts';
import { useCommonMost } from '../../core/frame/CommonMost.tsx';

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
  return inForm(neededForm(cars, nameOf, room), nameOf);
}

/** The same for a list that changes while it is up: names that have got shorter stay so. `of` names the place. */
export function useEvenNames<C extends NamedCar>(
  of: string,
  cars: readonly C[],
  nameOf: (car: C) => string,
  room: number,
): (car: C) => string {
  return inForm(useCommonMost(of, neededForm(cars, nameOf, room)), nameOf);
}

const isWhole = <C extends NamedCar>(car: C, nameOf: (car: C) => string) =>
  nameOf(car) === car.driverName.trim();

function neededForm<C extends NamedCar>(
  cars: readonly C[],
  nameOf: (car: C) => string,
  room: number,
): number {
  const names = cars.filter((car) => isWhole(car, nameOf)).map(nameOf);
  const needed = forms.findIndex((form) => names.every((name) => form(name).length * LEAST_LETTER <= room));
  return needed < 0 ? forms.length - 1 : needed;
}

function inForm<C extends NamedCar>(index: number, nameOf: (car: C) => string): (car: C) => string {
  const form = forms[index] ?? lastNameOf;
  return (car) => (isWhole(car, nameOf) ? form(nameOf(car)) : nameOf(car));
}
