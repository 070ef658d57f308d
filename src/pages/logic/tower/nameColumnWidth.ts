import type { StandingsCar } from '#common/domain/live/payloads.ts';

type NameOf = (car: StandingsCar) => string;

const MIN_PX = 120;
const MAX_PX = 360;
const CHAR_PX = 8.6;
const PADDING_PX = 18;

/** A letter of the looks that write names wider: 15 px type, its letters 0.68 wide and 0.4 px apart. */
export const WIDE_NAME_CHAR_PX = 15 * 0.68 + 0.4;

/** In letters; null without cars. */
export function longestNameLength(
  cars: readonly StandingsCar[],
  nameOf: NameOf,
  withTeam: boolean,
): number | null {
  if (cars.length === 0) return null;
  return Math.max(...cars.map((car) => Math.max(nameOf(car).length, withTeam ? (car.team?.length ?? 0) : 0)));
}

/** Wide enough for the longest name, in px; null without cars. */
export function nameColumnWidth(
  cars: readonly StandingsCar[],
  nameOf: NameOf,
  withTeam: boolean,
  minPx = MIN_PX,
  charPx = CHAR_PX,
): number | null {
  const longest = longestNameLength(cars, nameOf, withTeam);
  if (longest === null) return null;
  return Math.round(Math.min(MAX_PX, Math.max(minPx, longest * charPx + PADDING_PX)));
}
