// Places follow the road late: a car that lost time keeps its place until the next timing line. Its gap would stand
// between smaller ones, and the car behind it would be measured to one that it has passed.
import type { SimCar } from '#common/domain/live/simState.ts';
import { byPlace } from './byPlace.ts';
import { ALONGSIDE_SEC, PIT_LANE_SEC } from './constants.ts';

type Gaps = readonly (number | null)[];

/** Lets the gaps of a race rise from place to place; a car that is far from its place has none. Changes the cars. */
export function orderGaps(cars: readonly SimCar[]): void {
  const ordered = byPlace(cars, (car) => car.position);
  const gaps = risingGaps(ordered);
  // As if the other classes weren't there: who passes a car of theirs comes no nearer to his own rivals.
  for (const ofClass of Map.groupBy(ordered, ({ classId }) => classId).values())
    fitIntervals(ofClass, 'classIntervalSec', ofClass.length < ordered.length ? risingGaps(ofClass) : gaps);
  fitIntervals(ordered, 'intervalSec', gaps);
  ordered.forEach((car, i) => {
    car.gapToLeaderSec = gaps[i] ?? null;
  });
  // He would be 6.5 s behind the leader in one column and 7.4 s in the other.
  const second = ordered.slice(1).find(({ classId }) => classId === ordered[0]?.classId);
  if (second && second.classIntervalSec !== null)
    second.classIntervalSec = second.gapToLeaderSec ?? second.classIntervalSec;
}

function risingGaps(ordered: readonly SimCar[]): Gaps {
  const gaps = ordered.map(({ gapToLeaderSec }) => gapToLeaderSec);
  if (isRising(gaps)) return gaps;
  exchangeGaps(ordered, gaps);

  // For each place the next gap at or behind it that stays.
  const keptBehind = new Array<Chain | null>(ordered.length);
  let kept = lastOfRising(ordered, gaps);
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
    const gap = gaps[i] ?? null;
    if (gap === null) return;
    if (!car.onPitRoad && gap < ahead && ahead - gap <= ALONGSIDE_SEC && lowerPitting(ordered, gaps, i, gap))
      ahead = gap;
    const next = keptBehind[i];
    const fitting = Math.min(Math.max(gap, ahead), next?.gap ?? Number.POSITIVE_INFINITY);
    // Whose box is further along hasn't passed those who stand in theirs.
    const reach = car.onPitRoad && next?.car.onPitRoad ? PIT_LANE_SEC : ALONGSIDE_SEC;
    const isAlongside = Math.abs(fitting - gap) <= reach;
    gaps[i] = isAlongside ? fitting : null;
    if (isAlongside) ahead = fitting;
  });
  return gaps;
}

/**
 * Cars that have just passed each other have the gaps of their places until the timing line, where only their names change.
 * Level with each other they'd read "+0.000" for half a lap. One that has left the world is no rival any more.
 */
function exchangeGaps(ordered: readonly SimCar[], gaps: (number | null)[]): void {
  const races = ordered.map(({ onPitRoad, trackLoc }) => !onPitRoad && trackLoc !== 'not-in-world');
  ordered.forEach((_, from) => {
    for (let i = from; i > 0 && races[i] && races[i - 1]; i--) {
      const [gap, gapAhead] = [gaps[i] ?? null, gaps[i - 1] ?? null];
      if (gap === null || gapAhead === null || gap >= gapAhead || gapAhead - gap > ALONGSIDE_SEC) return;
      gaps[i] = gapAhead;
      gaps[i - 1] = gap;
    }
  });
}

/** However many leaders dive into the pits: the gap of whoever stays out is the true one. False if others are ahead, too. */
function lowerPitting(
  ordered: readonly SimCar[],
  gaps: (number | null)[],
  place: number,
  gap: number,
): boolean {
  const beyond = [...ordered.keys()].slice(0, place).filter((i) => (gaps[i] ?? 0) > gap);
  if (!beyond.every((i) => ordered[i]?.onPitRoad)) return false;
  for (const i of beyond) gaps[i] = gap;
  return true;
}

/** As much shorter or longer as the gaps have become. */
function fitIntervals(
  ordered: readonly SimCar[],
  which: 'intervalSec' | 'classIntervalSec',
  gaps: Gaps,
): void {
  const isMeasured = ordered.every(({ gapToLeaderSec }, i) => gapToLeaderSec === gaps[i]);
  ordered.forEach((car, i) => {
    const ahead = ordered[i - 1];
    if (!ahead) return;
    const [gap, gapAhead] = [car.gapToLeaderSec, ahead.gapToLeaderSec];
    const [now, nowAhead] = [gaps[i] ?? null, gaps[i - 1] ?? null];
    // Nobody is behind a car that is behind him.
    if (gap !== null && gapAhead !== null && gapAhead - gap > ALONGSIDE_SEC) car[which] = null;
    // Cars stand in the pits: when the one ahead passed this place tells how long it has stood since, not what lies
    // between the two.
    const areAtPits = isAtPits(car) || isAtPits(ahead);
    if (areAtPits && (gap === null || gapAhead === null)) car[which] = null;
    const interval = car[which];
    if (interval === null || now === null || nowAhead === null) return;
    const apart = Math.max(0, now - nowAhead);
    if (areAtPits) car[which] = apart;
    if (areAtPits || isMeasured || gap === null || gapAhead === null) return;
    const fitting = interval + now - gap - (nowAhead - gapAhead);
    car[which] = gap < gapAhead || fitting <= 0 ? apart : fitting;
  });
}

const isAtPits = ({ onPitRoad, trackLoc }: SimCar) => onPitRoad || trackLoc === 'approaching-pits';

function isRising(gaps: Gaps): boolean {
  let ahead = 0;
  for (const gap of gaps) {
    if (gap === null) continue;
    if (gap < ahead) return false;
    ahead = gap;
  }
  return true;
}

interface Chain {
  car: SimCar;
  gap: number;
  length: number;
  before: Chain | null;
}

/** The most cars that can be picked so that no gap is smaller than the one before: the last of them. */
function lastOfRising(ordered: readonly SimCar[], gaps: Gaps): Chain | null {
  const chains: Chain[] = [];
  let longest: Chain | null = null;
  for (const [i, car] of ordered.entries()) {
    const gap = gaps[i] ?? null;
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
