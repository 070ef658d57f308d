// Places follow the road late: a car that lost time keeps its place until the next timing line. Its gap would stand
// between smaller ones, and the car behind it would be measured to one that it has passed.
import { isPlaced } from '#common/domain/enums.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { ALONGSIDE_SEC } from './constants.ts';

/** Lets the gaps of a race rise from place to place; a car that is far from its place has none. Changes the cars. */
export function orderGaps(cars: readonly SimCar[]): void {
  const byPlace = cars.filter((car) => isPlaced(car.position)).sort((a, b) => a.position - b.position);
  const kept = risingGaps(byPlace);
  if (byPlace.every((car) => car.gapToLeaderSec === null || kept.has(car))) return;
  dropIntervalsToPassed(byPlace);

  const keptBehind = new Map<SimCar, number>();
  let behind = Number.POSITIVE_INFINITY;
  for (const car of byPlace.toReversed()) {
    if (kept.has(car)) behind = car.gapToLeaderSec ?? behind;
    keptBehind.set(car, behind);
  }
  let ahead = 0;
  for (const car of byPlace) {
    const gap = car.gapToLeaderSec;
    if (gap === null) continue;
    const fitting = Math.min(Math.max(gap, ahead), keptBehind.get(car) ?? gap);
    const isAlongside = Math.abs(fitting - gap) <= ALONGSIDE_SEC;
    car.gapToLeaderSec = isAlongside ? fitting : null;
    if (isAlongside) ahead = fitting;
  }
}

/** Nobody is behind a car that is behind him. */
function dropIntervalsToPassed(byPlace: readonly SimCar[]): void {
  const inClass = new Map<number, SimCar>();
  let ahead: SimCar | undefined;
  for (const car of byPlace) {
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

/** The most cars that can be picked so that no gap is smaller than the one before. */
function risingGaps(byPlace: readonly SimCar[]): Set<SimCar> {
  const chains: Chain[] = [];
  let longest: Chain | null = null;
  for (const car of byPlace) {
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
  const kept = new Set<SimCar>();
  for (let chain = longest; chain; chain = chain.before) kept.add(chain.car);
  return kept;
}
