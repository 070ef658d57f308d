// What a row shows in the statistic that pops out beside the tower.
import type { PopoutStat } from '#common/domain/columns/surfaces.ts';
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { FuelStrategy } from '#common/domain/scene/strategy.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { lapsSincePit } from '#common/race/laps.ts';
import { lapsDownText } from '#common/race/lapsDown.ts';
import { gapToLeader } from '#common/race/relativeGap.ts';
import type { RowGaps } from '#common/race/rowGaps.ts';
import { stopCount } from '#common/race/stopCount.ts';
import { carInterval } from '../race/gapText.ts';
import { pitDeltas } from '../race/places.ts';
import { gainText } from '../race/positionText.ts';
import { fuelBand, fuelPercent } from './fuel.ts';
import { type FuelCell, pitRoadText } from './towerCell.ts';

export interface PopoutCellContext {
  isNonRace: boolean;
  /** Places are those in the class. */
  inClass: boolean;
  /** As the rows beside it tell them. */
  gapsOf: (car: StandingsCar) => RowGaps;
  gapDecimals: number;
  /** Car index → places won since the start. */
  gained: ReadonlyMap<number, number>;
  fuel: Pick<FuelStrategy, 'warnPct' | 'criticalPct'> & { lapsPerTank: number | null; showPct?: boolean };
}

export function popoutCellText(car: StandingsCar, stat: PopoutStat, context: PopoutCellContext): string {
  switch (stat) {
    case 'gained':
      return gainText(context.gained.get(car.carIdx));
    case 'last':
      return formatLapTime(car.lastLapTimeSec);
    case 'best':
      return formatLapTime(car.bestLapTimeSec);
    case 'avg':
      return formatLapTime(car.avgLapTimeSec);
    case 'gap':
    case 'int':
      return gapText(car, stat, context);
    case 'stops':
      return String(stopCount(car, context.isNonRace) || '');
    case 'stintLaps': {
      const laps = lapsSincePit(car);
      return laps === null ? '' : `L${laps}`;
    }
    case 'compound':
      return car.tyreCompound ?? '';
    case 'fuel': {
      const percent = fuelLeft(car, context);
      return percent === null ? '' : `${percent}%`;
    }
    case 'pitRoad':
      return pitRoadText(pitDeltas(car, context.inClass).road);
  }
}

const isKnownOf: Readonly<Partial<Record<PopoutStat, (car: StandingsCar, inClass: boolean) => boolean>>> = {
  best: (car) => (car.bestLapTimeSec ?? 0) > 0,
  last: (car) => (car.lastLapTimeSec ?? 0) > 0,
  avg: (car) => (car.avgLapTimeSec ?? 0) > 0,
  gap: (car) => car.position !== 1 && gapToLeader(car) !== null,
  int: (car) => car.position !== 1 && gapToLeader(car) !== null,
  gained: (car) => isPlaced(car.startPosition),
  stops: (car) => Boolean(stopCount(car, false)),
  stintLaps: (car) => lapsSincePit(car) !== null,
  compound: (car) => Boolean(car.tyreCompound),
  pitRoad: (car, inClass) => pitDeltas(car, inClass).road !== null,
};

/** Nobody has them in practice and qualifying. */
export const raceStats: readonly PopoutStat[] = ['gained', 'stops', 'fuel', 'pitRoad'];

export interface PopoutMoment {
  isNonRace: boolean;
  isRaceLive: boolean;
  /** Places are those in the class. */
  inClass: boolean;
  /** See `lapsPerTank`. */
  tankLaps: number | null;
}

/**
 * Whether the statistic is known of any of these cars: before the start, until the first stop, or in a class that has no lap
 * yet, its column would hold nothing but dashes.
 */
export function hasValuesIn(
  stat: PopoutStat,
  cars: readonly StandingsCar[],
  { isNonRace, isRaceLive, inClass, tankLaps }: PopoutMoment,
): boolean {
  if (isNonRace && raceStats.includes(stat)) return false;
  if (stat === 'gained' && !isRaceLive) return false;
  if (stat === 'fuel') return cars.some(({ stintLap }) => fuelPercent(stintLap, tankLaps) !== null);
  const isKnown = isKnownOf[stat];
  return !isKnown || cars.some((car) => isKnown(car, inClass));
}

/** Null where the text is to be shown: for every other statistic, and while the fuel isn't known. */
export function popoutFuelCell(
  car: StandingsCar,
  stat: PopoutStat,
  context: PopoutCellContext,
): (FuelCell & { pct: number }) | null {
  const { fuel } = context;
  const pct = stat === 'fuel' ? fuelLeft(car, context) : null;
  return pct === null ? null : { pct, band: fuelBand(pct, fuel), showPct: fuel.showPct ?? false };
}

/** Outside races nobody knows how much fuel a car left with. */
function fuelLeft({ stintLap }: StandingsCar, { isNonRace, fuel }: PopoutCellContext): number | null {
  return isNonRace ? null : fuelPercent(stintLap, fuel.lapsPerTank);
}

function gapText(car: StandingsCar, stat: 'gap' | 'int', { gapsOf, gapDecimals }: PopoutCellContext): string {
  const gaps = gapsOf(car);
  const isGap = stat === 'gap';
  if (!isPlaced(car.position) || gaps.notRunning || (isGap ? gaps.leads : gaps.isFirst)) return '';
  const laps = lapsDownText(isGap ? gaps.gapLapsDown : gaps.intLapsDown);
  return laps || carInterval(car, isGap ? gaps.gapSec : gaps.intSec, gapDecimals) || '—';
}
