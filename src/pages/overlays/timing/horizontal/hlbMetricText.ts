import type { StandingsCar } from '../../../../common/domain/live/payloads.ts';
import type { HorizontalLeaderboard } from '../../../../common/domain/scene/horizontalLeaderboard.ts';
import { formatLapTime } from '../../../../common/lib/timeText.ts';
import { gainText } from '../../../core/lib/positionText.ts';
import { type StatusGapOptions, statusGapText } from '../../../core/lib/statusGapText.ts';

export type HlbMetric = HorizontalLeaderboard['metric'];

export interface HlbMetricContext extends Omit<StatusGapOptions, 'words'> {
  cars: readonly StandingsCar[];
  timeDecimals: number;
  /** Car index → places won since the start. */
  gained: ReadonlyMap<number, number>;
}

/** The one figure that the strip shows of each car; empty where there is none. */
export function hlbMetricText(car: StandingsCar, metric: HlbMetric, context: HlbMetricContext): string {
  switch (metric) {
    case 'interval':
      return statusGapText('raceInterval', car, context.cars, context);
    case 'gap':
      return statusGapText('raceGap', car, context.cars, context);
    case 'last':
      return lapText(car.lastLapTimeSec, context);
    case 'best':
      return lapText(car.bestLapTimeSec, context);
    case 'avg':
      return lapText(car.avgLapTimeSec, context);
    case 'gained':
      return gainText(context.gained.get(car.carIdx));
    case 'none':
      return '';
  }
}

function lapText(sec: number | null, { timeDecimals }: HlbMetricContext): string {
  return sec ? formatLapTime(sec, timeDecimals) : '';
}
