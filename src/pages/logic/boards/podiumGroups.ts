// The best of each class, for podium and results boards.
import { UNCLASSIFIED } from '#common/domain/enums.ts';
import type { ResultsPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { SessionResult } from '#common/domain/live/raceRecords.ts';
import { fastestCar } from '#common/race/carTables.ts';
import { classCounter } from '#common/race/classCounter.ts';
import { lapTimesApart } from '#common/race/laps.ts';
import { isClassified } from '#common/race/raceStates.ts';
import { formatGap } from '../race/gapText.ts';
import type { BehindFirst } from './boardRules.ts';

const STEPS = 3;

export interface PodiumGroup {
  classId: number;
  className: string;
  classColor: string;
  /** Up to three, the winner first. */
  cars: StandingsCar[];
}

/** For the hook of the "results" topic. */
export function sessionResultsOf({ sessionResults }: ResultsPayload): SessionResult[] {
  return sessionResults;
}

/** One group a class, without the cars that are out; the class of the overall winner comes first. */
export function podiumGroups(
  cars: readonly StandingsCar[],
  isOut: (car: StandingsCar) => boolean = () => false,
): PodiumGroup[] {
  const placed = cars.filter((car) => isClassified(car) && !isOut(car));
  const classes = Map.groupBy(placed, (car) => car.classId);
  return [...classes.values()]
    .map((field) => field.sort((a, b) => a.classPosition - b.classPosition).slice(0, STEPS))
    .sort((a, b) => (a[0]?.position ?? 0) - (b[0]?.position ?? 0))
    .flatMap((best) => {
      const [winner] = best;
      if (!winner) return [];
      const { classId, className, classColor } = winner;
      return { classId, className, classColor, cars: best };
    });
}

/** Outside of races the best lap decides; cars without one have no place. */
export function orderByBestLap(cars: readonly StandingsCar[], isRace: boolean): StandingsCar[] {
  if (isRace) return [...cars];
  const placeInClass = classCounter();
  return cars
    .toSorted((a, b) => bestLapOf(a) - bestLapOf(b) || 0)
    .map((car, index) => {
      if (!Number.isFinite(bestLapOf(car)))
        return { ...car, position: UNCLASSIFIED, classPosition: UNCLASSIFIED };
      return { ...car, position: index + 1, classPosition: placeInClass(car.classId) };
    });
}

export function fastestPlacedCar(cars: readonly StandingsCar[]): StandingsCar | null {
  return fastestCar(cars.filter(isClassified));
}

export interface PodiumResultWords {
  decimals: number;
  winner: string;
  lapsDown: (laps: number) => string;
}

/** What stands under a car of a race; `index` is its place in the group. */
export function podiumResultText(
  { lapsDown, sec }: BehindFirst,
  index: number,
  words: PodiumResultWords,
): string {
  if (index === 0) return words.winner;
  return lapsDown >= 1 ? words.lapsDown(lapsDown) : formatGap(sec, index + 1, words.decimals);
}

/** The same for a session that the best lap decides; `best` is the first car of the group. */
export function podiumLapText(
  car: StandingsCar,
  index: number,
  best: StandingsCar | undefined,
  decimals: number,
  winner: string,
): string {
  if (index === 0) return winner;
  const behindSec = best ? lapTimesApart(bestLapOf(car), bestLapOf(best)) : Number.NaN;
  return Number.isFinite(behindSec) ? formatGap(behindSec, index + 1, decimals) : '';
}

/** Infinite without a lap. */
export function bestLapOf(car: StandingsCar): number {
  const sec = car.bestLapTimeSec;
  return sec !== null && sec > 0 ? sec : Number.POSITIVE_INFINITY;
}
