// The distances of a field, to be asked anew once some of its cars are hidden or stand in other classes.
import type { FinishRecord, SimCar } from '../domain/live/simState.ts';
import { carAhead, classOrders, runningOrder } from './carTables.ts';
import { intervalChain, secondsApart } from './intervalChain.ts';

type Intervals = Pick<FinishRecord, 'intervalSec' | 'classIntervalSec'>;

/** Seconds between two cars; null where they can't be compared. */
export type Apart = (ahead: SimCar, behind: SimCar) => number | null;

/**
 * From the intervals of all cars. Between two of one class those of the class count: others between them may still be on
 * their way to the line.
 */
export function carsApart(
  cars: readonly SimCar[],
  intervalsOf: (car: SimCar) => Intervals | undefined,
): Apart {
  const inField = apartIn(runningOrder(cars), (car) => intervalsOf(car)?.intervalSec);
  const inClasses = new Map(
    [...classOrders(cars)].map(([classId, order]) => [
      classId,
      apartIn(order, (car) => intervalsOf(car)?.classIntervalSec),
    ]),
  );
  return (ahead, behind) => {
    const inClass = ahead.classId === behind.classId && inClasses.get(ahead.classId);
    return (inClass ? inClass(ahead, behind) : null) ?? inField(ahead, behind);
  };
}

function apartIn(order: readonly SimCar[], intervalOf: (car: SimCar) => number | null | undefined): Apart {
  const chain = intervalChain(order, intervalOf);
  return (ahead, behind) =>
    // A sum of decimals is never quite what it was.
    carAhead(order, behind)?.carIdx === ahead.carIdx
      ? (intervalOf(behind) ?? null)
      : secondsApart(chain, ahead.carIdx, behind.carIdx);
}
