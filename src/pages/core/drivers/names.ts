// Names as overlays write them; the formats that operators choose are in common/race/driverNames.ts.
import type { SimCar } from '#common/domain/live/simState.ts';
import { initialOf, splitDriverName } from '#common/race/driverNames.ts';
import { type CarMake, carMakes } from '../cars/carMakes.ts';

/** "K. van der Molen". */
export function initialDotSurname(name: string): string {
  const { first, last } = splitDriverName(name);
  const initial = initialOf(first);
  return initial ? `${initial}. ${last}` : name.trim();
}

/** "van der Molen". */
export function lastNameOf(name: string): string {
  return splitDriverName(name).last;
}

/** "van der Molen", and "K. van der Molen" beside somebody of the same surname: see `useNamesakes`. */
export function surnameInField(name: string, hasNamesake: (name: string) => boolean): string {
  return (hasNamesake(name) ? initialDotSurname : lastNameOf)(name);
}

/** Whether what a car is called is its team's name. Who drives for nobody else has a team of his own name. */
export function isTeamName(
  shown: string,
  { driverName, team }: Pick<SimCar, 'driverName' | 'team'>,
): boolean {
  const name = shown.trim();
  return name === team?.trim() && name !== driverName.trim();
}

/** "KM": stands in for a missing picture. */
export function nameInitials(name: string): string {
  const { first, core } = splitDriverName(name);
  return [first, core].map((part) => initialOf(part).toUpperCase()).join('');
}

/** Who builds the car, by the simulator's name for its files; null for a make that isn't known. */
export function carMakeFromPath(carPath: string): CarMake | null {
  const words = carPath.toLowerCase().split(/[^a-z0-9]+/);
  for (const word of words) {
    const make = carMakes.find(({ starts }) => starts.some((start) => word.startsWith(start)));
    if (make) return make;
  }
  return null;
}

/** Shown where a make has no logo. */
export function mfrFallbackText(carPath: string): string {
  return carMakeFromPath(carPath)?.abbr ?? '';
}
