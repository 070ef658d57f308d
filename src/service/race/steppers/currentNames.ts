import type { SimCar } from '#common/domain/live/simState.ts';

interface Noted {
  readonly custId?: number;
  readonly name: string;
}

/**
 * Drivers who were noted earlier in the race, by the names that they have on air now: a league may enter its drivers when
 * the race is on. The same list where none has changed.
 */
export function withCurrentNames<T extends Noted>(noted: T[], cars: readonly SimCar[]): T[] {
  const nameOf = ({ custId, name }: T) =>
    (custId && cars.find((car) => car.custId === custId)?.driverName) || name;
  if (noted.every((entry) => nameOf(entry) === entry.name)) return noted;
  return noted.map((entry) => ({ ...entry, name: nameOf(entry) }));
}
