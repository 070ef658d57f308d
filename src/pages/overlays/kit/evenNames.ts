import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useNamesakes } from '../../core/drivers/useNamesakes.ts';
import { useCommonMost } from '../../core/frame/CommonMost.tsx';
import { formThatFits, LIST_FORMS, nameForms } from './nameForms.ts';

type NamedCar = Pick<StandingsCar, 'driverName' | 'team'>;

/** A letter at its narrowest that is still easy to read, in parts of the type size. */
const LEAST_LETTER = 0.38;
type IsShared = (driverName: string) => boolean;

/**
 * Names of a short list, all in the same form: where one whole name is too long for its place, all get an initial, or
 * the surname alone. `room` is in type sizes, `hasNamesake` see `useNamesakes`. What the operator has chosen to show stays.
 */
export function evenNames<C extends NamedCar>(
  cars: readonly C[],
  nameOf: (car: C) => string,
  room: number,
  hasNamesake: IsShared = () => false,
): (car: C) => string {
  return inForm(neededForm(cars, nameOf, room, hasNamesake), nameOf, hasNamesake);
}

/** The same for a list that changes while it is up: names that have got shorter stay so. `of` names the place. */
export function useEvenNames<C extends NamedCar>(
  of: string,
  cars: readonly C[],
  nameOf: (car: C) => string,
  room: number,
): (car: C) => string {
  const hasNamesake = useNamesakes();
  return inForm(useCommonMost(of, neededForm(cars, nameOf, room, hasNamesake)), nameOf, hasNamesake);
}

const isWhole = <C extends NamedCar>(car: C, nameOf: (car: C) => string) =>
  nameOf(car) === car.driverName.trim();

function neededForm<C extends NamedCar>(
  cars: readonly C[],
  nameOf: (car: C) => string,
  room: number,
  hasNamesake: IsShared,
): number {
  const fits = (name: string) => name.length * LEAST_LETTER <= room;
  const needed = cars
    .filter((car) => isWhole(car, nameOf))
    .map((car) => nameForms(nameOf(car), hasNamesake(nameOf(car))).slice(0, LIST_FORMS))
    .map((forms) => formThatFits(forms, fits));
  return Math.max(0, ...needed);
}

function inForm<C extends NamedCar>(
  form: number,
  nameOf: (car: C) => string,
  hasNamesake: IsShared,
): (car: C) => string {
  return (car) => {
    const name = nameOf(car);
    return (isWhole(car, nameOf) && nameForms(name, hasNamesake(name))[form]) || name;
  };
}
