/*
 * Works out the gap in seconds from one car to a target. The cars directly ahead and behind are
 * answered from intervals; other targets are first looked up by findTarget and then measured with
 * distanceBetween. Missing targets, unusable times and gaps of a lap or more end as null.
 */
import { isPlaced } from '../../domain/enums.ts';
import { normaliseTeamName } from '../../domain/league/text.ts';
import type { SimCar } from '../../domain/live/simState.ts';
import { carByNumber, distanceBetween } from '../../race/carTables.ts';
import { intervalInList } from '../../race/rowGaps.ts';
import type { GapTarget } from '../calc/types.ts';

/** Seconds that the car is behind the target, negative when it is ahead; null when they are a lap apart. */
export function gapToTarget(car: SimCar, field: readonly SimCar[], target: GapTarget): number | null {
  if (target === 'ahead')
    return isPlaced(car.position) && car.position > 1 ? time(intervalInList(car, field, 'field')) : null;
  if (target === 'behind') {
    const next = isPlaced(car.position) && field.find(({ position }) => position === car.position + 1);
    const interval = next ? time(next.intervalSec) : null;
    // Subtracting from 0 flips the sign without turning a zero interval into negative zero.
    return interval === null ? null : 0 - interval;
  }
  const other = findTarget(car, field, target);
  if (!other) return null;
  // A leader is 0 seconds from himself, but a car named by its own number has no gap.
  if (isSame(other, car)) return target === 'leader' || target === 'classLeader' ? 0 : null;
  const gap = distanceBetween(field, other, car);
  if (gap === null) return null;
  // Takes the first positive time of best, last and qualifying lap; if there is none, the gap is
  // returned unchecked.
  const lapSec = [car.bestLapTimeSec, car.lastLapTimeSec, car.bestQualLapTimeSec].find(
    (lap) => lap !== null && lap > 0,
  );
  return lapSec && Math.abs(gap) >= lapSec ? null : gap;
}

function findTarget(
  car: SimCar,
  field: readonly SimCar[],
  target: Exclude<GapTarget, 'ahead' | 'behind'>,
): SimCar | undefined {
  if (target === 'leader') return field.find(({ position }) => position === 1);
  if (target === 'classLeader')
    return field.find(({ classId, classPosition }) => classId === car.classId && classPosition === 1);
  if (target !== 'teammate') return carByNumber(field, target.carNumber) ?? undefined;

  const team = normaliseTeamName(car.team);
  // Cars without a team would otherwise all count as teammates of each other.
  if (!team || !isPlaced(car.position)) return undefined;
  const distance = ({ position }: SimCar) => Math.abs(position - car.position);
  // Nearest by position, with ties going to the better placed. The sort works on the filtered
  // copy, so the caller's field keeps its order.
  return field
    .filter((other) => isPlaced(other.position) && other.custId !== car.custId && other.carIdx !== car.carIdx)
    .filter((other) => normaliseTeamName(other.team) === team)
    .sort((a, b) => distance(a) - distance(b) || a.position - b.position)[0];
}

function isSame(a: SimCar, b: SimCar): boolean {
  return a.carIdx === b.carIdx;
}

/**
 * Negative, NaN and infinite intervals count as unknown.
 */
function time(sec: number | null): number | null {
  return sec !== null && Number.isFinite(sec) && sec >= 0 ? sec : null;
}
