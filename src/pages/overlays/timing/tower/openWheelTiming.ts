// What the timing cell of an open-wheel row says.

import type { PopoutStat } from '#common/domain/columns/surfaces.ts';
import type { RacePhase } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { isDeletedLap, lapsSincePit } from '#common/race/laps.ts';
import { isBeforeStart, isHome, isNotRunning, pitTimingLive } from '#common/race/raceStates.ts';
import type { RowGaps } from '#common/race/rowGaps.ts';
import { stopCount } from '#common/race/stopCount.ts';
import { translateIn } from '../../../core/texts/translate.ts';
import { carInterval, formatInterval, lapsBehindText } from '../../../logic/race/gapText.ts';
import { gainText } from '../../../logic/race/positionText.ts';
import './towerTexts.ts';

export interface OpenWheelTiming {
  kind: 'out' | 'pit' | 'time' | 'leader' | 'laps';
  text: string;
  /** A lap that was deleted. */
  isStruck?: boolean;
}

export interface OpenWheelTimingOptions {
  /** English when absent. */
  t?: Translate;
  isRace: boolean;
  racePhase: RacePhase;
  /** False: being on pit road means nothing yet. */
  pitLive?: boolean;
  decimals: number;
  gaps: RowGaps;
  swapGapInt: boolean;
  /** Places won by this car. */
  gained?: number | null;
}

/** The statistics that the timing cell can give its place to. */
export const openWheelPopoutColumns: readonly PopoutStat[] = [
  'gained',
  'last',
  'best',
  'avg',
  'gap',
  'int',
  'stops',
  'stintLaps',
  'compound',
];

const english: Translate = (key, vars) => translateIn('en', key, vars);

/** `phase`: of a race. In other sessions a parked car keeps its time, and one without a place has none yet. */
export function isOpenWheelOut(
  car: Pick<StandingsCar, 'trackLoc' | 'liveRoad' | 'finish' | 'carFlag'>,
  phase: RacePhase | null,
): boolean {
  if (phase === null) return false;
  return car.carFlag === 'dsq' || (!isBeforeStart('race', phase) && isNotRunning(car, false));
}

export function openWheelTiming(car: StandingsCar, options: OpenWheelTimingOptions): OpenWheelTiming {
  const { t = english, isRace, racePhase, decimals, gaps, swapGapInt } = options;
  const time = (text: string): OpenWheelTiming => ({ kind: 'time', text });
  if (isOut(car, options))
    return { kind: 'out', text: car.carFlag === 'dsq' ? 'DSQ' : t('overlay.openWheel.out') };
  if (isInPits(car, options)) return { kind: 'pit', text: t('overlay.leaderboard.pit') };
  if (isRace && !pitTimingLive('race', racePhase)) return time('');
  if (!isRace) {
    if (!isTime(car.bestLapTimeSec)) return time(t('overlay.openWheel.noTime'));
    return { kind: car.position === 1 ? 'leader' : 'time', text: lapText(car.bestLapTimeSec, decimals) };
  }
  if (car.position === 1)
    return { kind: 'leader', text: t(isHome(car) ? 'overlay.openWheel.winner' : 'overlay.openWheel.leader') };
  const lapsDown = gaps.gapLapsDown;
  if (lapsDown >= 1) return { kind: 'laps', text: lapsBehindText(lapsDown, t) };
  const sec = swapGapInt ? gaps.gapSec : gaps.intSec;
  // A best lap in its place would be read as a gap.
  return time(sec !== null && Number.isFinite(sec) && sec >= 0 ? carInterval(car, sec, decimals) : '—');
}

export function openWheelPopoutTiming(
  car: StandingsCar,
  stat: PopoutStat | null,
  options: OpenWheelTimingOptions,
): OpenWheelTiming {
  if (!stat || !isOpenWheelPopped(car, stat, options)) return openWheelTiming(car, options);
  if (stat === 'gap' || stat === 'int') {
    const sec = stat === 'gap' ? options.gaps.gapSec : options.gaps.intSec;
    // Outside races the cell has lap times, which the heading of the column doesn't mean.
    if (!options.isRace && car.position !== 1 && isTime(car.bestLapTimeSec) && sec !== null)
      return { kind: 'time', text: formatInterval(sec, Math.max(options.decimals, 3)) };
    return { ...openWheelTiming(car, { ...options, swapGapInt: stat === 'gap' }), kind: 'time' };
  }
  const isStruck = isDeletedLap(stat, car);
  return { kind: 'time', text: popoutText(car, stat, options), isStruck };
}

/** Whether the row shows the statistic: a car that is out or in the pits goes on saying so. */
export function isOpenWheelPopped(
  car: StandingsCar,
  stat: PopoutStat | null,
  options: Pick<OpenWheelTimingOptions, 'isRace' | 'racePhase' | 'pitLive'>,
): boolean {
  return (
    stat !== null && openWheelPopoutColumns.includes(stat) && !isOut(car, options) && !isInPits(car, options)
  );
}

function popoutText(
  car: StandingsCar,
  stat: PopoutStat,
  { t = english, isRace, decimals, gained }: OpenWheelTimingOptions,
): string {
  const lap = (sec: number | null) => (isTime(sec) ? lapText(sec, decimals) : t('overlay.openWheel.noTime'));
  switch (stat) {
    case 'last':
      return lap(car.lastLapTimeSec);
    case 'best':
      return lap(car.bestLapTimeSec);
    case 'avg':
      return lap(car.avgLapTimeSec);
    case 'stops': {
      const stops = stopCount(car, !isRace) ?? '—';
      return stops === 1 ? t('overlay.openWheel.stop') : t('overlay.openWheel.stops', { n: stops });
    }
    case 'stintLaps': {
      const laps = lapsSincePit(car);
      return laps === null ? '—' : `L${laps}`;
    }
    case 'compound':
      return car.tyreCompound?.toUpperCase() || '—';
    default:
      return gainText(gained, '—');
  }
}

type Moment = Pick<OpenWheelTimingOptions, 'isRace' | 'racePhase' | 'pitLive'>;

function isOut(car: StandingsCar, { isRace, racePhase }: Moment): boolean {
  return isOpenWheelOut(car, isRace ? racePhase : null);
}

function isInPits(car: StandingsCar, { pitLive = true }: Moment): boolean {
  return car.onPitRoad && pitLive;
}

function isTime(sec: number | null): sec is number {
  return sec !== null && sec > 0;
}

function lapText(sec: number, decimals: number): string {
  return formatLapTime(sec, Math.max(decimals, 3));
}
