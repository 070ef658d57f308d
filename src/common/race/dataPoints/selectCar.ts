/*
 * Finds the car that a selector stands for in the current standings. Most selectors end in a
 * lookup by index, with the index taken from the director, the live data or the session; others go
 * by place, class place or number. Because the lookups run anew on each call, the same selector
 * can yield another car as the race changes.
 */
import type { CarSelector } from '../../domain/data/selectors.ts';
import { isPlaced } from '../../domain/enums.ts';
import type { StandingsCar } from '../../domain/live/payloads.ts';
import { withBestLapDriver } from '../bestLapDriver.ts';
import { carByIdx, carByNumber, classOrders, runningOrder } from '../carTables.ts';
import { hasFreePassBit, isPacingCaution } from '../freePass.ts';
import { type BindingContext, carsOf } from './context.ts';

/** The car that the selector means now; null without one. */
export function selectCar(
  selector: CarSelector | null | undefined,
  context: BindingContext,
): StandingsCar | null {
  if (!selector) return null;
  // Comes before the standings are read: a row brings its own car and works without them.
  if (selector.type === 'row') return context.rowCar ?? null;
  const cars = carsOf(context);
  const { session, liveData, director } = context;
  const byIdx = (carIdx: number | null | undefined) => carByIdx(cars, carIdx);
  switch (selector.type) {
    case 'focused':
      return byIdx(director?.focusedCarIdx);
    case 'byPosition':
      // Searches the running order and not all cars, so place 999 doesn't find a car that is
      // unplaced.
      return runningOrder(cars).find((car) => car.position === selector.position) ?? null;
    case 'byClassPosition':
      return (
        classOrders(cars)
          .get(selector.classId)
          ?.find((car) => car.classPosition === selector.position) ?? null
      );
    case 'byCarNumber':
      return carByNumber(cars, selector.carNumber);
    case 'byCarIdx':
      return byIdx(selector.carIdx);
    case 'focusedAhead':
    case 'focusedBehind':
      return neighbour(cars, byIdx(director?.focusedCarIdx), selector);
    case 'fastestLapHolder': {
      const car = byIdx(liveData?.fastestLap?.carIdx);
      return car && withBestLapDriver(car, session?.driverBests ?? []);
    }
    case 'radioTransmitter':
      // Index 0 from the live data is kept; the talker of the context counts only when that index
      // is missing.
      return byIdx(liveData?.radioTransmitCarIdx ?? context.talkerIdx);
    case 'cautionCause':
      return byIdx(liveData?.cautionCausedBy?.carIdx);
    case 'paceCar':
      return byIdx(session?.paceCarIdx);
    case 'lastOvertaker':
      return byIdx(session?.overtakes?.latest.attackerCarIdx);
    case 'lastOvertaken':
      return byIdx(session?.overtakes?.latest.defenderCarIdx);
    case 'freePass':
      // A free pass already given goes before the projected one.
      return freePassCar(context) ?? byIdx(session?.projectedFreePassCarIdx);
    case 'followed':
      // Undefined means that nothing was set and the focus is followed; null means that no car is
      // to be followed.
      if (context.followCarNumber === undefined) return byIdx(director?.focusedCarIdx);
      return context.followCarNumber === null
        ? null
        : carByNumber(cars, context.followCarNumber, context.followCarIdx);
    default:
      return null;
  }
}

/** The one that the simulator has given it to: from then on nobody is foreseen any more. */
function freePassCar(context: BindingContext): StandingsCar | null {
  const { session, liveData } = context;
  // The bit counts only while the field paces under caution.
  if (!session || !isPacingCaution(liveData?.flag ?? 'none', session.paceMode, session.racePhase))
    return null;
  return runningOrder(carsOf(context)).find((car) => hasFreePassBit(car.paceFlags)) ?? null;
}

function neighbour(
  cars: readonly StandingsCar[],
  car: StandingsCar | null,
  { type, inClass }: { type: 'focusedAhead' | 'focusedBehind'; inClass?: true },
): StandingsCar | null {
  // An unplaced car must stop here: it isn't in the order, so indexOf gives -1, and "behind" would
  // then read index 0, the leader.
  if (!car || !isPlaced(inClass ? car.classPosition : car.position)) return null;
  const order = inClass ? (classOrders(cars).get(car.classId) ?? []) : runningOrder(cars);
  // Ahead of the first car is index -1 and behind the last one lies past the end; both give
  // undefined and so null.
  return order[order.indexOf(car) + (type === 'focusedAhead' ? -1 : 1)] ?? null;
}
