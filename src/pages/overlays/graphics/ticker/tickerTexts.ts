import { isPlaced, UNCLASSIFIED } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { lapsDownBehind, lapsDownText } from '#common/race/lapsDown.ts';
import { isClassified, isNotRunning } from '#common/race/raceStates.ts';
import {
  finishGapText,
  finishStatusText,
  formatGap,
  formatInterval,
  notRunningText,
} from '../../../logic/race/gapText.ts';

export type ValueColumn = 'gap' | 'int' | 'last' | 'best';

export interface TickerContext {
  readonly t: Translate;
  readonly isNonRace: boolean;
  /** Before the start of a race: no gap means anything yet. */
  readonly preGreen: boolean;
  readonly gapDecimals: number;
  readonly timeDecimals: number;
  readonly towToDnfSec: number;
  /** Leaves out what each viewer sees from the place. */
  readonly isTerse: boolean;
}

/** "7", "DSQ", "DNF"; "—" while a car may still get a place. */
export function placeText(
  { carFlag, position }: Pick<StandingsCar, 'carFlag' | 'position'>,
  { isNonRace, preGreen }: Pick<TickerContext, 'isNonRace' | 'preGreen'>,
): string {
  if (carFlag === 'dsq') return 'DSQ';
  if (isPlaced(position)) return String(position);
  return position >= UNCLASSIFIED && !isNonRace && !preGreen ? 'DNF' : '—';
}

/** `ahead` is the car one place higher. */
export function valueText(
  column: ValueColumn,
  car: StandingsCar,
  leader: StandingsCar | null,
  ahead: StandingsCar | null,
  context: TickerContext,
): string {
  const { t, isNonRace, preGreen, gapDecimals: decimals, timeDecimals, towToDnfSec, isTerse } = context;
  if (column === 'last') return formatLapTime(car.lastLapTimeSec, timeDecimals);
  if (column === 'best') return formatLapTime(car.bestLapTimeSec, timeDecimals);

  const isGap = column === 'gap';
  const isLeader = car.position === 1;
  const reference = isGap ? leader : ahead;
  if (preGreen) return '';
  if (!isClassified(car) || (isLeader && !isGap)) return '—';
  if (isNonRace && !car.bestLapTimeSec) return t('overlay.noTime');
  if (isLeader) return isTerse ? '' : t('overlay.leader');
  if (!isNonRace) {
    if (car.finish) return (isGap ? finishGapText : finishStatusText)(car, reference, decimals);
    if (isNotRunning(car, false)) return notRunningText(car, t, towToDnfSec);
    const lapsDown = reference && lapsDownText(lapsDownBehind(reference, car));
    if (lapsDown) return lapsDown;
  }
  if (isGap) return formatGap(car.gapToLeaderSec, car.position, decimals);
  return formatInterval(car.intervalSec, decimals) || (isTerse ? '' : '—');
}
