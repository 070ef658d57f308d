/*
 * Turns a car into the short texts of its entry: `placeText` for the place, `valueText` for a gap,
 * an interval or a lap time. Both only read their arguments, and the context carries what depends
 * on the session and the settings. In both the order of the checks decides, as several can hold
 * for the same car.
 */
import { isPlaced, UNCLASSIFIED } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { lapsDownText } from '#common/race/lapsDown.ts';
import { isClassified, isNotRunning } from '#common/race/raceStates.ts';
import { placeBesideGap, type RowGaps } from '#common/race/rowGaps.ts';
import { carInterval, notRunningText } from '../../../logic/race/gapText.ts';
import { firstWord } from '../../../logic/race/statusGapText.ts';

export type ValueColumn = 'gap' | 'int' | 'last' | 'best';

export interface TickerContext {
  readonly t: Translate;
  readonly isNonRace: boolean;
  readonly isQuali: boolean;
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
  car: Pick<StandingsCar, 'carFlag' | 'position' | 'classPosition' | 'finish' | 'trackLoc'>,
  { isNonRace, preGreen }: Pick<TickerContext, 'isNonRace' | 'preGreen'>,
): string {
  const { carFlag, position } = car;
  // Comes before the place, since a disqualified car can still hold one: third with this flag
  // reads "DSQ".
  if (carFlag === 'dsq') return 'DSQ';
  if (isPlaced(position)) return String(placeBesideGap(car, isNonRace));
  // Joined in the middle of a race, some simulators place nobody before the next lap.
  const isOut = position >= UNCLASSIFIED && isNotRunning(car, isNonRace);
  return isOut && !preGreen ? 'DNF' : '—';
}

export function valueText(
  column: ValueColumn,
  car: StandingsCar,
  gaps: RowGaps,
  context: TickerContext,
): string {
  const {
    t,
    isNonRace,
    isQuali,
    preGreen,
    gapDecimals: decimals,
    timeDecimals,
    towToDnfSec,
    isTerse,
  } = context;
  // Lap times are settled before the check for the start, so they show on the grid too.
  if (column === 'last') return formatLapTime(car.lastLapTimeSec, timeDecimals);
  if (column === 'best') return formatLapTime(car.bestLapTimeSec, timeDecimals);

  const isGap = column === 'gap';
  if (preGreen) return '';
  // The first car has no interval, unless it isn't running: then it goes on to say so, as a towed
  // leader does in both columns.
  if (!isClassified(car) || (gaps.isFirst && !isGap && !gaps.notRunning)) return '—';
  if (isNonRace && !car.bestLapTimeSec) return t('overlay.noTime');
  // Has to stand before the leader's word, or a towed leader would still read as leading.
  if (gaps.notRunning) return notRunningText(car, t, towToDnfSec);
  if (isGap && gaps.leads) return isTerse ? '' : firstWord(t, car, isQuali);
  // Whole laps win over seconds: two laps down with a gap of 4.21 s gives "+2L". An empty text
  // falls through to the next choice.
  const laps = lapsDownText(isGap ? gaps.gapLapsDown : gaps.intLapsDown);
  return (
    laps || carInterval(car, isGap ? gaps.gapSec : gaps.intSec, decimals) || (isTerse && !isGap ? '' : '—')
  );
}
