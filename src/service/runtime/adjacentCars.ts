// Where the camera goes from the focused car: along the road, or along the running order.
import { isPlaced } from '#common/domain/enums.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { runningOrder } from '#common/race/carTables.ts';
import type { Direction } from './contracts.ts';

type Field = Pick<SimState, 'cars' | 'focusedCarIdx'>;

/** The car that drives ahead of ("next") or behind the focused one; the lap has no end. */
export function adjacentOnTrack({ cars, focusedCarIdx }: Field, direction: Direction): SimCar | null {
  const focused = cars.find((car) => car.carIdx === focusedCarIdx);
  if (!focused) return null;
  const wayTo = ({ lapDistPct }: SimCar) => {
    const way = direction === 'next' ? lapDistPct - focused.lapDistPct : focused.lapDistPct - lapDistPct;
    return (way + 1) % 1;
  };
  const others = cars.filter(
    (car) => car !== focused && car.trackLoc !== 'not-in-world' && isPlaced(car.position),
  );
  return others.toSorted((a, b) => wayTo(a) - wayTo(b))[0] ?? null;
}

/** The car placed before ("next") or after the focused one. */
export function adjacentInOrder({ cars, focusedCarIdx }: Field, direction: Direction): SimCar | null {
  const order = runningOrder(cars);
  const at = order.findIndex((car) => car.carIdx === focusedCarIdx);
  return at < 0 ? null : (order[direction === 'next' ? at - 1 : at + 1] ?? null);
}
