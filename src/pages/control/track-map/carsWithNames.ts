import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { Point } from '../../logic/trackMap/ovalPoint.ts';

export interface CarPlace {
  readonly car: StandingsCar;
  readonly at: Point;
}

/** Larger fields would be a row of names that come and go. */
const MOST_CARS = 40;
/** What three letters take, in px, and how far below their car they stand. */
const NAME = { width: 28, height: 14, below: 18 } as const;
const DOT = 20;

/**
 * Whose letters stand on the map, by car index: the car in the picture, then the leaders of their classes, then the others
 * in the order of the race, as far as none lies over another. `px`: units of the drawing in one px.
 */
export function carsWithNames(
  places: readonly CarPlace[],
  focusedIdx: number | null,
  px: number,
): ReadonlySet<number> {
  const rank = ({ carIdx, classPosition, position }: StandingsCar) =>
    carIdx === focusedIdx ? -2 : classPosition === 1 ? -1 : position;
  const named: CarPlace[] = [];
  for (const place of places.toSorted((a, b) => rank(a.car) - rank(b.car))) {
    const isWanted = places.length <= MOST_CARS || rank(place.car) < 0;
    const { x, y } = place.at;
    const isNear = (other: Point, at: Point, width: number, height: number) =>
      Math.abs(other.x - at.x) < width * px && Math.abs(other.y - at.y) < height * px;
    const label = { x, y: y + NAME.below * px };
    const isCovered = places.some(
      ({ car, at }) =>
        car !== place.car && isNear(at, label, (NAME.width + DOT) / 2, (NAME.height + DOT) / 2),
    );
    const isFree = !isCovered && !named.some(({ at }) => isNear(at, place.at, NAME.width, NAME.height));
    if (place.car.carIdx === focusedIdx || (isWanted && isFree)) named.push(place);
  }
  return new Set(named.map(({ car }) => car.carIdx));
}
