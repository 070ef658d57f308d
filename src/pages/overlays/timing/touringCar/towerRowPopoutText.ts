import { type PopoutStat, repeaterPopoutKeys } from '#common/domain/columns/surfaces.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { isClassified } from '#common/race/raceStates.ts';
import { gainText } from '../../../logic/race/positionText.ts';
import { type GapRow, gapText, intervalText } from '../../../logic/race/statusGapText.ts';
import { type PopoutCellContext, popoutCellText } from '../../../logic/tower/popoutCell.ts';

export interface PopoutRow extends GapRow {
  timeDecimals: number;
  /** Places won since the start; null while that isn't known. */
  gained: number | null;
}

/** Fuel and places won on pit road have no words here. */
export const isToldInRow = (stat: PopoutStat): boolean => repeaterPopoutKeys.includes(stat);

/** What pops out beside the row of a car; empty where there is nothing to tell. */
export function towerRowPopoutText(
  car: StandingsCar,
  stat: PopoutStat,
  row: PopoutRow,
  context: PopoutCellContext,
): string {
  const lapTime = (sec: number | null) => (sec && sec > 0 ? formatLapTime(sec, row.timeDecimals) : '');
  switch (stat) {
    case 'gained':
      return gainText(row.gained, row.gained === 0 ? '—' : '');
    case 'last':
      return lapTime(car.lastLapTimeSec);
    case 'best':
      return lapTime(car.bestLapTimeSec);
    case 'avg':
      return lapTime(car.avgLapTimeSec);
    case 'gap':
    case 'int': {
      const isGap = stat === 'gap';
      if ((isGap ? row.leads : row.isFirst) || row.notRunning || !isClassified(car)) return '';
      const text = isGap ? gapText(car, row) : intervalText(car, row);
      return text === '—' ? '' : text;
    }
    case 'stops':
    case 'stintLaps':
    case 'compound':
      return popoutCellText(car, stat, context);
    default:
      return '';
  }
}
