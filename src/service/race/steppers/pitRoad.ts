// Watches who comes onto pit road and who has made a stop.
import type { SimCar } from '#common/domain/live/simState.ts';
import { PIT_BLIP_SEC } from '#common/race/raceStates.ts';

/** How a car stood on the previous call. */
export interface PitStatus {
  onPitRoad: boolean;
  stops: number;
  inWorld: boolean;
  /** Came in, but too short ago to tell a visit from a touch of pit road. */
  entryPending?: true;
}

export interface PitMoves {
  /** The same map when nothing changed. */
  prev: ReadonlyMap<number, PitStatus>;
  /** From the track onto pit road, in this frame. */
  cameIn: SimCar[];
  /** Whose visit counts from now on. */
  entered: SimCar[];
  stopped: SimCar[];
}

export function watchPitRoad(before: ReadonlyMap<number, PitStatus>, cars: readonly SimCar[]): PitMoves {
  const moves: PitMoves = { prev: before, cameIn: [], entered: [], stopped: [] };
  if (before.size === cars.length && cars.every((car) => isUnmoved(before.get(car.carIdx), car)))
    return moves;
  const next = new Map<number, PitStatus>();
  let hasChanged = before.size !== cars.length;
  for (const car of cars) {
    const was = before.get(car.carIdx);
    const status = watchCar(was, car, moves);
    const isSame = was !== undefined && isSameStatus(was, status);
    if (!isSame) hasChanged = true;
    next.set(car.carIdx, isSame ? was : status);
  }
  if (hasChanged) moves.prev = next;
  return moves;
}

/** Nearly always so of all cars. */
function isUnmoved(was: PitStatus | undefined, car: SimCar): boolean {
  return (
    was !== undefined &&
    !was.entryPending &&
    was.onPitRoad === car.onPitRoad &&
    was.stops === car.pitStopCount &&
    was.inWorld === (car.trackLoc !== 'not-in-world')
  );
}

function watchCar(was: PitStatus | undefined, car: SimCar, moves: PitMoves): PitStatus {
  const { onPitRoad, pitStopCount: stops, pitTimeSec } = car;
  const status: PitStatus = { onPitRoad, stops, inWorld: car.trackLoc !== 'not-in-world' };
  if (!was) return status;
  const hasStopped = stops > was.stops;
  const cameIn = was.inWorld && !was.onPitRoad && onPitRoad;
  if (hasStopped) moves.stopped.push(car);
  if (cameIn) moves.cameIn.push(car);
  if (!cameIn && !was.entryPending) return status;
  const isVisit = hasStopped || (onPitRoad && (pitTimeSec ?? 0) >= PIT_BLIP_SEC);
  if (isVisit) moves.entered.push(car);
  else if (onPitRoad || pitTimeSec !== null) status.entryPending = true;
  return status;
}

function isSameStatus(a: PitStatus, b: PitStatus): boolean {
  return (
    a.onPitRoad === b.onPitRoad &&
    a.stops === b.stops &&
    a.inWorld === b.inWorld &&
    a.entryPending === b.entryPending
  );
}
