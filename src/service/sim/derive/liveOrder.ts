// The running order of a race as it is on the road, ahead of the simulator's official places.
import { isPlaced } from '#common/domain/enums.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { classCounter } from '#common/race/classCounter.ts';
import { LIVE_ORDER_TOLERANCE, NEAR_LINE } from './constants.ts';

export interface LiveOrderInput {
  /** Cars nearer than this many laps keep their official order. */
  tolerance?: number;
  /** Car index → completed laps seen in the middle of a lap, where the count is sure. */
  midLapLaps: ReadonlyMap<number, number>;
  /** Car index → progress in laps of the cars that aren't on the road. */
  progress: ReadonlyMap<number, number>;
  /** Cars whose progress is not taken from the road. */
  fixed: ReadonlySet<number>;
  /** Only places the cars without a place of their own; the others keep their order. */
  insertion?: boolean;
  /** Car index → lap fraction, where it is better known than the car's own. */
  fractions: ReadonlyMap<number, number>;
}

interface Runner {
  car: SimCar;
  isDerived: boolean;
  progress: number;
}

/** Writes the places into the cars; false when there was nothing to order. */
export function applyLiveOrder(cars: readonly SimCar[], input: LiveOrderInput): boolean {
  const official = cars.filter((car) => isPlaced(car.position)).sort((a, b) => a.position - b.position);
  const runners = official
    .filter((car) => hasRoadProgress(car) || input.progress.has(car.carIdx))
    .map((car) => runnerOf(car, input));
  if (runners.length < 2) return false;

  keepPitRoadBehind(runners);
  const tolerance = input.tolerance ?? LIVE_ORDER_TOLERANCE;
  const reordered = input.insertion ? insertOthers(runners, tolerance) : orderByRoad(runners, tolerance);

  const slots = new Set(runners.map((runner) => runner.car));
  const next = reordered.values();
  const placeInClass = classCounter();
  official.forEach((held, i) => {
    const car = slots.has(held) ? (next.next().value?.car ?? held) : held;
    car.position = i + 1;
    car.classPosition = placeInClass(car.classId);
  });
  return true;
}

function hasRoadProgress(car: SimCar): boolean {
  return car.trackLoc !== 'not-in-world' && car.lapDistPct >= 0 && car.lapDistPct < 1;
}

function runnerOf(car: SimCar, { fixed, progress, midLapLaps, fractions }: LiveOrderInput): Runner {
  const { carIdx, lap, lapDistPct } = car;
  if (fixed.has(carIdx) || !hasRoadProgress(car)) {
    return { car, isDerived: false, progress: progress.get(carIdx) ?? lap + lapDistPct };
  }
  return { car, isDerived: true, progress: roadProgress(car, { midLapLaps, fractions }) };
}

/** In laps, counted as a running lap plus its fraction. */
export function roadProgress(
  { carIdx, lap, lapDistPct }: SimCar,
  { midLapLaps, fractions }: Pick<LiveOrderInput, 'midLapLaps' | 'fractions'>,
): number {
  const fraction = fractions.get(carIdx) ?? lapDistPct;
  return lapBasis(lap, midLapLaps.get(carIdx), fraction) + fraction;
}

/** Close to the line the lap count can run ahead of the fraction, or behind it. */
function lapBasis(lap: number, midLapLaps: number | undefined, fraction: number): number {
  if (midLapLaps === undefined) return lap;
  if (fraction < NEAR_LINE && lap === midLapLaps + 1) return lap + 1;
  if (fraction > 1 - NEAR_LINE && lap === midLapLaps + 2) return lap - 1;
  return lap;
}

/** The pit lane is shorter than the track: it must not bring a car past those that stay out. */
function keepPitRoadBehind(runners: readonly Runner[]): void {
  let lowest = Number.POSITIVE_INFINITY;
  for (const runner of runners) {
    if (!runner.isDerived) continue;
    if (runner.car.onPitRoad) runner.progress = Math.min(runner.progress, lowest);
    else lowest = Math.min(lowest, runner.progress);
  }
}

/** Moves cars up one by one, because "nearer than the tolerance" is no order that a sort could use. */
function orderByRoad(runners: readonly Runner[], tolerance: number): Runner[] {
  const ordered: Runner[] = [];
  for (const runner of runners) {
    let slot = ordered.length;
    while (slot > 0 && runner.progress - (ordered[slot - 1]?.progress ?? 0) >= tolerance) slot -= 1;
    ordered.splice(slot, 0, runner);
  }
  return ordered;
}

function insertOthers(runners: readonly Runner[], tolerance: number): Runner[] {
  const derived = runners.filter((runner) => runner.isDerived);
  const others = runners.filter((runner) => !runner.isDerived);
  const slotOf = (other: Runner) =>
    derived.filter(
      (runner) => runner.car.position < other.car.position || runner.progress - other.progress > tolerance,
    ).length;
  const bySlot = Map.groupBy(others, slotOf);
  return [
    ...derived.flatMap((runner, i) => [...(bySlot.get(i) ?? []), runner]),
    ...(bySlot.get(derived.length) ?? []),
  ];
}
