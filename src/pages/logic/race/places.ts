// Places won and lost since the start: within each class, or in the whole field where the tower counts that.
import { isPlaced, type RacePhase, type SessionKind } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { classOrders } from '#common/race/carTables.ts';
import { isClassified, isRaceLive } from '#common/race/raceStates.ts';

/**
 * Car index → place on the grid among the cars of the class; without the cars that have none. Where hidden cars keep their
 * places, those ahead of a car count here as they do in its place of now.
 */
export function classGridRanks(cars: readonly StandingsCar[]): Map<number, number> {
  const hiddenAhead = new Map(
    [...classOrders(cars).values()].flatMap((order) =>
      order.map((car, index) => [car.carIdx, car.classPosition - index - 1]),
    ),
  );
  const counts = new Map<number, number>();
  const ranks = new Map<number, number>();
  const onGrid = cars.flatMap((car) => (isPlaced(car.startPosition) ? { car, slot: car.startPosition } : []));
  for (const { car } of onGrid.sort((a, b) => a.slot - b.slot)) {
    const rank = (counts.get(car.classId) ?? 0) + 1;
    counts.set(car.classId, rank);
    ranks.set(car.carIdx, rank + (hiddenAhead.get(car.carIdx) ?? 0));
  }
  return ranks;
}

/** Places won by the last stop, counted as those of the cars are. */
export function pitDeltas(
  { pitRoadDelta, pitCycleDelta, pitDeltasInClass }: StandingsCar,
  inClass: boolean,
): { readonly road: number | null; readonly cycle: number | null } {
  return (inClass && pitDeltasInClass) || { road: pitRoadDelta, cycle: pitCycleDelta };
}

export interface RacePlaces {
  start: number | null;
  now: number;
}

/** The two places whose difference is the places gained. */
export function racePlaces(
  { carIdx, classPosition, startPosition, position }: StandingsCar,
  gridRanks: ReadonlyMap<number, number>,
  inClass = true,
): RacePlaces {
  if (inClass) return { start: gridRanks.get(carIdx) ?? null, now: classPosition };
  return { start: isPlaced(startPosition) ? startPosition : null, now: position };
}

/** Car index → places won since the start, lost ones below 0; in any session. Disqualified cars are left out, and those of which it isn't known. */
export function placesGainedUngated(cars: readonly StandingsCar[], inClass = true): Map<number, number> {
  const ranks = classGridRanks(cars);
  return new Map(
    cars.flatMap((car): [number, number][] => {
      const { start, now } = racePlaces(car, ranks, inClass);
      return start !== null && isClassified(car) && isPlaced(now) ? [[car.carIdx, start - now]] : [];
    }),
  );
}

/** The same, but empty until the race is on. */
export function placesGained(
  cars: readonly StandingsCar[],
  kind: SessionKind,
  phase: RacePhase,
  inClass = true,
): Map<number, number> {
  return isRaceLive(kind, phase) ? placesGainedUngated(cars, inClass) : new Map();
}

/**
 * Whether a change of place has to do with the pits, not with racing: the car that lost places is there itself, or
 * every car that it got past is. Such changes don't flash.
 */
export function isPitDrivenMove(
  car: StandingsCar,
  previousPosition: number,
  direction: 'up' | 'down',
  cars: readonly StandingsCar[],
  inClass = false,
): boolean {
  if (direction === 'down') return isAwayFromRacing(car);
  const placeOf = (one: StandingsCar) => (inClass ? one.classPosition : one.position);
  const passed = cars.filter(
    (other) =>
      other.carIdx !== car.carIdx &&
      (!inClass || other.classId === car.classId) &&
      placeOf(other) > placeOf(car) &&
      placeOf(other) <= previousPosition,
  );
  return passed.length > 0 && passed.every(isAwayFromRacing);
}

function isAwayFromRacing({ onPitRoad, trackLoc }: StandingsCar): boolean {
  return onPitRoad || (trackLoc !== 'on-track' && trackLoc !== 'off-track');
}
