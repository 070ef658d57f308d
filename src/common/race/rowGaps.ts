// What every list of cars says of the distances between them, in laps and in seconds.
import { isPlaced } from '../domain/enums.ts';
import type { StandingsCar } from '../domain/live/payloads.ts';
import { formatDelta } from '../lib/timeText.ts';
import { carAhead, classGap, classOrders, distanceBetween, raceLeader, runningOrder } from './carTables.ts';
import { usualLapSec } from './laps.ts';
import { lapsBehind } from './lapsDown.ts';
import { isHome, isNotRunning } from './raceStates.ts';
import { gapToLeader, inGapDecimals } from './relativeGap.ts';

/**
 * How the cars are listed. "field": in one running order; "classes": by their places in class, with one leader for all;
 * "class": one class alone, as if the others weren't there.
 */
export type ListedAs = 'field' | 'classes' | 'class';

/** A list of the whole field. Outside races each class has a pole of its own there, too. */
export const fieldListedAs = (isNonRace: boolean): ListedAs => (isNonRace ? 'classes' : 'field');

/** The place that goes with such gaps: "P10" would be no pole. */
export function placeBesideGap(
  { position, classPosition }: Pick<StandingsCar, 'position' | 'classPosition'>,
  isNonRace: boolean,
): number {
  return isNonRace && isPlaced(position) && isPlaced(classPosition) ? classPosition : position;
}

export interface RowGaps {
  /** Gaps are measured to this car. */
  leads: boolean;
  /** The first of the list, or of its class there. */
  isFirst: boolean;
  /** Behind the leader. A car that is out has no seconds: they would grow until the end. */
  gapLapsDown: number;
  gapSec: number | null;
  /** Behind the car ahead in the list. */
  intLapsDown: number;
  intSec: number | null;
  /** Towed or retired. */
  notRunning: boolean;
}

/** Outside races each class has its own pole, so cars listed by class are measured to it. */
export function rowGaps(
  car: StandingsCar,
  cars: readonly StandingsCar[],
  listedAs: ListedAs,
  isNonRace: boolean,
): RowGaps {
  const ofClass = classOrders(cars).get(car.classId) ?? [];
  const toClass = listedAs === 'class' || (listedAs === 'classes' && isNonRace);
  // One that is out keeps its place for a while, but the others drive away from it.
  const leader = toClass
    ? (ofClass.find((one) => !isNotRunning(one, isNonRace)) ?? ofClass[0] ?? null)
    : raceLeader(cars);
  const order = listOf(car, cars, listedAs);
  const ahead = carAhead(order, car);
  const notRunning = isNotRunning(car, isNonRace);
  const gapSec = toClass ? leader && classGap(cars, leader, car) : gapToLeader(car);
  const intSec = intervalInList(car, cars, listedAs);
  const lapsTo = (other: StandingsCar | null, sec: number | null) =>
    isNonRace ? 0 : ((other && lapsBehind(other, car, { isNonRace })) ?? lapsInGap(sec, leader));
  const gap = { lapsDown: lapsTo(leader, gapSec), sec: gapSec };
  const behindLeader = toClass ? order : runningOrder(cars);
  const gapLapsDown = leader ? lapsInPlace(gap, leader, car, behindLeader) : gap.lapsDown;
  const intLapsDown = lapsTo(ahead, intSec);
  return {
    leads: leader?.carIdx === car.carIdx,
    isFirst: order[0]?.carIdx === car.carIdx,
    gapLapsDown,
    gapSec: notRunning ? null : gapSec,
    intLapsDown: gapLapsDown < gap.lapsDown ? Math.min(intLapsDown, gapLapsDown) : intLapsDown,
    intSec: notRunning ? null : intSec,
    notRunning,
  };
}

/** Seconds behind the car ahead in the list; who names that car beside them asks for its measured interval. */
export function intervalInList(
  car: StandingsCar,
  cars: readonly StandingsCar[],
  listedAs: ListedAs,
): number | null {
  const measured = listedAs === 'field' ? car.intervalSec : car.classIntervalSec;
  return measured ?? behindNext(car, listOf(car, cars, listedAs));
}

/** From the followed car to another one: minus ahead of it, plus behind it; empty while that isn't known. */
export function distanceText(
  followed: StandingsCar,
  car: StandingsCar,
  cars: readonly StandingsCar[],
  decimals: number,
): string {
  const sec = distanceBetween(cars, followed, car);
  return sec === null ? '' : formatDelta(sec, inGapDecimals(isHome(car) && isHome(followed), decimals));
}

function listOf({ classId }: StandingsCar, cars: readonly StandingsCar[], listedAs: ListedAs) {
  return listedAs === 'field' ? runningOrder(cars) : (classOrders(cars).get(classId) ?? []);
}

/**
 * Behind the next car that is still ahead on the road: the one placed there may have lost time, and keeps its place until
 * the next timing line.
 */
function behindNext(car: StandingsCar, order: readonly StandingsCar[]): number | null {
  const gap = gapToLeader(car);
  if (gap === null || isHome(car)) return null;
  const place = order.findIndex(({ carIdx }) => carIdx === car.carIdx);
  const gapsAhead = order.slice(0, Math.max(0, place)).map(gapToLeader);
  const next = gapsAhead.findLast((ahead) => ahead !== null && ahead <= gap) ?? null;
  return next === null ? null : gap - next;
}

/**
 * The laps that a running order tells of a car: one that lost time keeps its place until the next timing line, and is no
 * more laps behind than those after it.
 */
export function lapsInPlace(
  { lapsDown, sec }: { lapsDown: number; sec: number | null },
  first: StandingsCar,
  car: StandingsCar,
  order: readonly StandingsCar[],
): number {
  if (lapsDown === 0 || car.finish) return lapsDown;
  const fewest = order.reduce((laps, other) => {
    if (other.position <= car.position || gapToLeader(other) === null) return laps;
    return Math.min(laps, lapsBehind(first, other, { isNonRace: false }) ?? laps);
  }, lapsDown);
  return fewest < lapsDown && sec === null ? 0 : fewest;
}

/** While one of two cars isn't on the road. */
function lapsInGap(gapSec: number | null, leader: StandingsCar | null): number {
  const lapSec = leader && usualLapSec(leader);
  return gapSec !== null && gapSec > 0 && lapSec ? Math.floor(gapSec / lapSec) : 0;
}
