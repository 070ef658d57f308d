// Where the camera goes from the focused car: along the road, or along the running order.
import { isPlaced } from '#common/domain/enums.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import type { Direction } from './contracts.ts';

type Field = Pick<SimState, 'cars' | 'focusedCarIdx'>;

/** The race place of the car that drives ahead of ("next") or behind the focused one; the lap has no end. */
export function adjacentOnTrack({ cars, focusedCarIdx }: Field, direction: Direction): number | null {
  const focused = cars.find((car) => car.carIdx === focusedCarIdx);
  if (!focused) return null;
  const wayTo = ({ lapDistPct }: SimCar) => {
    const way = direction === 'next' ? lapDistPct - focused.lapDistPct : focused.lapDistPct - lapDistPct;
    return (way + 1) % 1;
  };
  const others = cars.filter(
    (car) => car !== focused && car.trackLoc !== 'not-in-world' && isPlaced(car.position),
  );
  return others.toSorted((a, b) => wayTo(a) - wayTo(b))[0]?.position ?? null;
}

/** The race place before ("next") or after the focused car's. */
export function adjacentInOrder({ cars, focusedCarIdx }: Field, direction: Direction): number | null {
  const place = cars.find((car) => car.carIdx === focusedCarIdx)?.position;
  if (!place || !isPlaced(place)) return null;
  const places = cars.map((car) => car.position).filter(isPlaced);
  // Cars that are kept off the air leave gaps.
  const wanted =
    direction === 'next'
      ? Math.max(...places.filter((other) => other < place))
      : Math.min(...places.filter((other) => other > place));
  return Number.isFinite(wanted) ? wanted : null;
}
