// Lets the operator try out on air what the race doesn't do just now. Only what is published changes.
import type { CarFlag, ReplayState, SimFlag } from '#common/domain/enums.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { withDisqualifiedLast } from '#common/race/disqualified.ts';
import { orderPlacedCars } from '#common/race/orderPlacedCars.ts';
import { fieldSectorBests, sectorBestsOf } from '#common/race/sectorBests.ts';

export interface TestOverrides {
  readonly flag: SimFlag | null;
  /** The flag of one car. */
  readonly penalty: CarFlag | null;
  readonly pit: boolean;
  readonly fastestLap: boolean;
  readonly fastestSector: boolean;
  readonly movers: boolean;
  readonly replay: ReplayState | null;
}

export const noOverrides: TestOverrides = {
  flag: null,
  penalty: null,
  pit: false,
  fastestLap: false,
  fastestSector: false,
  movers: false,
  replay: null,
};

/** Places (from 0) of the running order that change sides. */
const moverSwaps = [
  [1, 5],
  [2, 7],
] as const;
/** Movers need a field in which they show. */
const MOVERS_FIELD = 6;

export function applyTestOverrides(state: SimState, test: TestOverrides): SimState {
  if (Object.values(test).every((value) => !value)) return state;
  let { cars } = state;
  if (test.movers && cars.length >= MOVERS_FIELD) cars = withMovers(cars);
  const target = cars.find((car) => car.carIdx === state.focusedCarIdx) ?? cars[0];
  if (target) {
    const changed = testedCar(target, cars, test);
    cars = cars.map((car) => (car === target ? changed : car));
  }
  const tested = {
    ...state,
    cars,
    flag: test.flag ?? state.flag,
    replay: test.replay ? { ...state.replay, state: test.replay } : state.replay,
  };
  return test.penalty === 'dsq' ? withDisqualifiedLast(tested) : tested;
}

function withMovers(cars: readonly SimCar[]): SimCar[] {
  const order = cars.toSorted((a, b) => a.position - b.position);
  const places = new Map<SimCar, number>();
  for (const [one, other] of moverSwaps) {
    const [ahead, behind] = [order[one], order[other]];
    if (!ahead || !behind) continue;
    places.set(ahead, behind.position).set(behind, ahead.position);
  }
  const moved = cars.map((car) => ({ ...car, position: places.get(car) ?? car.position }));
  // The places in class follow, or two graphics would tell different stories.
  orderPlacedCars(moved);
  return moved;
}

function testedCar(target: SimCar, cars: readonly SimCar[], test: TestOverrides): SimCar {
  const car = { ...target };
  if (test.fastestLap) {
    // A best lap from qualifying would not count as the race's fastest.
    delete car.bestLapFromQual;
    car.bestLapTimeSec =
      fastest(
        cars.map((one) => one.bestLapTimeSec),
        90,
      ) - 0.5;
  }
  if (test.fastestSector) {
    const time = fastest([fieldSectorBests(cars)[0]], 25) - 0.3;
    car.sectorTimes = [time, ...car.sectorTimes.slice(1)];
    car.sectorBests = [time, ...sectorBestsOf(target).slice(1)];
  }
  if (test.penalty) car.carFlag = test.penalty;
  if (test.pit) car.onPitRoad = true;
  return car;
}

function fastest(times: readonly (number | null | undefined)[], fallbackSec: number): number {
  const known = times.flatMap((sec) => (sec && sec > 0 ? [sec] : []));
  return known.length > 0 ? Math.min(...known) : fallbackSec;
}
