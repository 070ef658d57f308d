import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { isNotRunning } from '#common/race/raceStates.ts';
import { type GapHistory, gapTrend, pairGapSeries } from '../../../logic/race/gapHistory.ts';

export interface Neighbour {
  /** The second of the two. */
  readonly chaser: StandingsCar;
  readonly gapSec: number;
  /** Seconds a lap, below 0 while the gap shrinks; null until it is known. */
  readonly trend: number | null;
}

export interface ClassNeighbours {
  readonly ahead: Neighbour | null;
  readonly behind: Neighbour | null;
}

/** How far the cars before and behind it in its class are away in a race, and whether they come closer. */
export function classNeighbours(
  car: StandingsCar,
  field: readonly StandingsCar[],
  history: GapHistory | undefined,
): ClassNeighbours {
  if (!isPlaced(car.classPosition)) return { ahead: null, behind: null };
  const at = (place: number) =>
    field.find(
      ({ classId, classPosition, carIdx }) =>
        classId === car.classId && classPosition === place && carIdx !== car.carIdx,
    );
  const trendOf = (first: number | undefined, second: number | undefined) =>
    history && first !== undefined && second !== undefined
      ? gapTrend(pairGapSeries(history, first, second))
      : null;
  const [before, next] = [at(car.classPosition - 1), at(car.classPosition + 1)];
  // The gap to a car that is out, and its own, would grow until the end.
  const between = (first: StandingsCar | undefined, second: StandingsCar | undefined) =>
    first && second?.classIntervalSec && !isNotRunning(first, false) && !isNotRunning(second, false)
      ? {
          chaser: second,
          gapSec: second.classIntervalSec,
          trend: trendOf(first.carIdx, second.carIdx),
        }
      : null;
  return { ahead: between(before, car), behind: between(car, next) };
}
