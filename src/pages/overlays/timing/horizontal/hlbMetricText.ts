import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { HorizontalLeaderboard } from '#common/domain/scene/horizontalLeaderboard.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { isNotRunning } from '#common/race/raceStates.ts';
import { inGapDecimals } from '#common/race/relativeGap.ts';
import { fieldListedAs, type RowGaps, rowGaps } from '#common/race/rowGaps.ts';
import { carInterval, notRunningText } from '../../../logic/race/gapText.ts';
import { gainText } from '../../../logic/race/positionText.ts';
import { firstWord } from '../../../logic/race/statusGapText.ts';

export type HlbMetric = HorizontalLeaderboard['metric'];

export interface HlbMetricContext {
  t: Translate;
  isNonRace: boolean;
  isQuali: boolean;
  /** Before the start of a race. */
  preGreen: boolean;
  gapDecimals: number;
  timeDecimals: number;
  towToDnfSec: number;
  /** Car index → places won since the start. */
  gained: ReadonlyMap<number, number>;
  /** All cars; gaps are measured among them. */
  field: readonly StandingsCar[];
}

/** The one figure that the strip shows of each car; empty where there is none. */
export function hlbMetricText(car: StandingsCar, metric: HlbMetric, context: HlbMetricContext): string {
  const { preGreen, gained } = context;
  const gapDecimals = inGapDecimals(context.isNonRace, context.gapDecimals);
  switch (metric) {
    case 'interval':
      if (preGreen) return '';
      return (
        outText(car, context) ??
        (car.position === 1 ? '' : carInterval(car, gapsOf(car, context).intSec, gapDecimals))
      );
    case 'gap':
      // Some simulators place cars before their first lap.
      if (preGreen || (context.isNonRace && !car.bestLapTimeSec)) return '';
      return outText(car, context) ?? gapText(car, context, gapDecimals);
    case 'last':
      return lapText(car.lastLapTimeSec, context);
    case 'best':
      return lapText(car.bestLapTimeSec, context);
    case 'avg':
      return lapText(car.avgLapTimeSec, context);
    case 'gained':
      return gainText(gained.get(car.carIdx));
    case 'none':
      return '';
  }
}

function gapText(car: StandingsCar, context: HlbMetricContext, decimals: number): string {
  const { leads, gapSec } = gapsOf(car, context);
  return leads ? firstWord(context.t, car, context.isQuali) : carInterval(car, gapSec, decimals);
}

function gapsOf(car: StandingsCar, { field, isNonRace }: HlbMetricContext): RowGaps {
  return rowGaps(car, field, fieldListedAs(isNonRace), isNonRace);
}

/** Null for a car that is in the race, or has finished it. */
function outText(car: StandingsCar, { t, isNonRace, towToDnfSec }: HlbMetricContext): string | null {
  const isOut = car.carFlag === 'dsq' || isNotRunning(car, isNonRace);
  return isOut ? notRunningText(car, t, towToDnfSec) : null;
}

function lapText(sec: number | null, { timeDecimals }: HlbMetricContext): string {
  return sec ? formatLapTime(sec, timeDecimals) : '';
}
