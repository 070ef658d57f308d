import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { isNotRunning } from '#common/race/raceStates.ts';
import { inGapDecimals } from '#common/race/relativeGap.ts';
import { distanceText } from '#common/race/rowGaps.ts';
import { notRunningText } from './gapText.ts';

interface Options {
  readonly t: Translate;
  /** The whole field. */
  readonly cars: readonly StandingsCar[];
  readonly isNonRace: boolean;
  readonly decimals: number;
  readonly towToDnfSec: number;
  /** Many drivers aren't in their cars yet. */
  readonly isBeforeStart: boolean;
}

/** How far a car is from the followed one in the running order. One that is out has no distance: it would only grow. */
export function orderGapText(car: StandingsCar, focus: StandingsCar, options: Options): string {
  const { t, cars, isNonRace, decimals, towToDnfSec, isBeforeStart } = options;
  const isAway = isNotRunning(car, isNonRace);
  if (car.carFlag === 'dsq' || (isAway && !isBeforeStart)) return notRunningText(car, t, towToDnfSec);
  if (isAway) return '';
  return distanceText(focus, car, cars, inGapDecimals(isNonRace, decimals));
}
