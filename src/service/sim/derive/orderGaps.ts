// Places follow the road late: a car that lost time keeps its place until the next timing line. Its gap would stand
// between smaller ones, and the car behind it would be measured to one that it has passed.
import type { SimCar } from '#common/domain/live/simState.ts';
import { byPlace } from './byPlace.ts';
import { ALONGSIDE_SEC, PIT_LANE_SEC } from './constants.ts';

/** Lets the gaps of a race rise from place to place; a car that is far from its place has none. Changes the cars. */
export function orderGaps(cars: readonly SimCar[]): void {
  const ordered = byPlace(cars, (car) => car.position);
  if (!isRising(ordered)) letRise(ordered);
  fitPitIntervals(ordered);
}

function letRise(ordered: readonly SimCar[]): void {
  dropIntervalsToPassed(ordered);
  const measured = ordered.map(({ gapToLeaderSec }) => gapToLeaderSec);
  exchangeGaps(ordered);

  // For each place the next gap at or behind it that stays.
  const keptBehind = new Array<Chain | null>(ordered.length);
  let kept = lastOfRising(ordered);
  let behind: Chain | null = null;
  for (let i = ordered.length - 1; i >= 0; i--) {
    if (kept && kept.car === ordered[i]) {
      behind = kept;
      kept = kept.before;
    }
    keptBehind[i] = behind;
  }
  let ahead = 0;
  ordered.forEach((car, i) => {
    const gap = car.gapToLeaderSec;
    if (gap === null) return;
    if (!car.onPitRoad && gap < ahead && ahead - gap <= ALONGSIDE_SEC && lowerPitting(ordered, i, gap))
      ahead = gap;
    const next = keptBehind[i];
    const fitting = Math.min(Math.max(gap, ahead), next?.gap ?? Number.POSITIVE_INFINITY);
    // Whose box is further along hasn't passed those who stand in theirs.
    const reach = car.onPitRoad && next?.car.onPitRoad ? PIT_LANE_SEC : ALONGSIDE_SEC;
    const isAlongside = Math.abs(fitting - gap) <= reach;
    car.gapToLeaderSec = isAlongside ? fitting : null;
    if (isAlongside) ahead = fitting;
  });
  fitIntervals(ordered, measured);
}

/**
 * Cars that have just passed each other have the gaps of their places until the timing line, where only their names change.
 * Level with each other they'd read "+0.000" for half a lap.
 */
function exchangeGaps(ordered: readonly SimCar[]): void {
  ordered.forEach((_, from) => {
    for (let i = from; i > 0; i--) {
      const [ahead, car] = [ordered[i - 1], ordered[i]];
      if (!ahead || !car || ahead.onPitRoad || car.onPitRoad) return;
      const [gap, gapAhead] = [car.gapToLeaderSec, ahead.gapToLeaderSec];
      if (gap === null || gapAhead === null || gap >= gapAhead || gapAhead - gap > ALONGSIDE_SEC) return;
      car.gapToLeaderSec = gapAhead;
      ahead.gapToLeaderSec = gap;
    }
  });
}

/** However many leaders dive into the pits: the gap of whoever stays out is the true one. False if others are ahead, too. */
function lowerPitting(ordered: readonly SimCar[], place: number, gap: number): boolean {
  const beyond = ordered.slice(0, place).filter(({ gapToLeaderSec }) => (gapToLeaderSec ?? 0) > gap);
  if (!beyond.every(({ onPitRoad }) => onPitRoad)) return false;
  for (const car of beyond) car.gapToLeaderSec = gap;
  return true;
}

/**
 * As much shorter or longer as the gaps have become: who follows the leader would be 6.5 s behind him in one column and
 * 7.4 s in the other.
 */
function fitIntervals(ordered: readonly SimCar[], measured: readonly (number | null)[]): void {
  const inClass = new Map<number, number>();
  const fitted = (interval: number | null, i: number, ahead: number | undefined) => {
    const [gap, gapAhead] = [measured[i], measured[ahead ?? -1]];
    const [now, nowAhead] = [ordered[i]?.gapToLeaderSec, ordered[ahead ?? -1]?.gapToLeaderSec];
    if (interval === null || gap == null || gapAhead == null || now == null || nowAhead == null)
      return interval;
    const fitting = interval + now - gap - (nowAhead - gapAhead);
    return gap < gapAhead || fitting <= 0 ? Math.max(0, now - nowAhead) : fitting;
  };
  ordered.forEach((car, i) => {
    car.intervalSec = fitted(car.intervalSec, i, i - 1);
    car.classIntervalSec = fitted(car.classIntervalSec, i, inClass.get(car.classId));
    inClass.set(car.classId, i);
  });
}

/**
 * Cars stand in the pits: when the one ahead passed this place tells how long it has stood since, not what lies between
 * the two. There an interval is the difference of the gaps.
 */
function fitPitIntervals(ordered: readonly SimCar[]): void {
  const inClass = new Map<number, SimCar>();
  const fitted = (interval: number | null, car: SimCar, ahead: SimCar | undefined) => {
    if (interval === null || !ahead || !(isAtPits(car) || isAtPits(ahead))) return interval;
    const [gap, gapAhead] = [car.gapToLeaderSec, ahead.gapToLeaderSec];
    return gap === null || gapAhead === null ? interval : Math.max(0, gap - gapAhead);
  };
  let ahead: SimCar | undefined;
  for (const car of ordered) {
    car.intervalSec = fitted(car.intervalSec, car, ahead);
    car.classIntervalSec = fitted(car.classIntervalSec, car, inClass.get(car.classId));
    ahead = car;
    inClass.set(car.classId, car);
  }
}

const isAtPits = ({ onPitRoad, trackLoc }: SimCar) => onPitRoad || trackLoc === 'approaching-pits';

function isRising(ordered: readonly SimCar[]): boolean {
  let ahead = 0;
  for (const { gapToLeaderSec } of ordered) {
    if (gapToLeaderSec === null) continue;
    if (gapToLeaderSec < ahead) return false;
    ahead = gapToLeaderSec;
  }
  return true;
}

/** Nobody is behind a car that is behind him. */
function dropIntervalsToPassed(ordered: readonly SimCar[]): void {
  const inClass = new Map<number, SimCar>();
  let ahead: SimCar | undefined;
  for (const car of ordered) {
    if (hasPassed(car, ahead)) car.intervalSec = null;
    if (hasPassed(car, inClass.get(car.classId))) car.classIntervalSec = null;
    ahead = car;
    inClass.set(car.classId, car);
  }
}

function hasPassed(car: SimCar, ahead: SimCar | undefined): boolean {
  const [gap, gapAhead] = [car.gapToLeaderSec, ahead?.gapToLeaderSec ?? null];
  return gap !== null && gapAhead !== null && gapAhead - gap > ALONGSIDE_SEC;
}

interface Chain {
  car: SimCar;
  gap: number;
  length: number;
  before: Chain | null;
}

/** The most cars that can be picked so that no gap is smaller than the one before: the last of them. */
function lastOfRising(ordered: readonly SimCar[]): Chain | null {
  const chains: Chain[] = [];
  let longest: Chain | null = null;
  for (const car of ordered) {
    const gap = car.gapToLeaderSec;
    if (gap === null || car.trackLoc === 'not-in-world') continue;
    // Nearly always the longest so far goes on.
    let before: Chain | null = longest && longest.gap <= gap ? longest : null;
    if (!before) {
      for (const chain of chains) {
        if (chain.gap <= gap && chain.length >= (before?.length ?? 0)) before = chain;
      }
    }
    const chain: Chain = { car, gap, length: (before?.length ?? 0) + 1, before };
    chains.push(chain);
    // Of two that are as long, the one without the slower car.
    if (chain.length >= (longest?.length ?? 0)) longest = chain;
  }
  return longest;
}
