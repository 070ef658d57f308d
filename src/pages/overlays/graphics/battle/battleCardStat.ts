// The figures that the battle card can show of a car.
import type { BattleHeadlineStat, BattleLapStat } from '#common/domain/columns/surfaces.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatDelta, formatLapTime } from '#common/lib/timeText.ts';
import type { RowGaps } from '#common/race/rowGaps.ts';
import { formatSpeed } from '../../../core/texts/units.ts';
import { carInterval } from '../../../logic/race/gapText.ts';
import { gainText } from '../../../logic/race/positionText.ts';

export interface BattleStatContext {
  imperial: boolean;
  /** "km/h" in the viewers' language. */
  metricUnit: string;
  leaderText: string;
  timeDecimals: number;
  gapDecimals: number;
  /** To the first of those among whom its place counts. */
  gap: Pick<RowGaps, 'leads' | 'gapSec'>;
  /** See `intervalInList`. */
  intervalSec: number | null;
  /** See `placesGained`. */
  gained: ReadonlyMap<number, number>;
}

export const battleLapStatLabels: Readonly<Record<BattleLapStat, string>> = {
  splitsum: 'overlay.battle.lap',
  last: 'overlay.battle.last',
  avg: 'overlay.battle.avg',
  best: 'overlay.battle.best',
};

/** Empty when there is nothing to show. */
export function battleCardStat(
  stat: BattleHeadlineStat,
  car: StandingsCar,
  {
    imperial,
    metricUnit,
    leaderText,
    timeDecimals,
    gapDecimals,
    gap,
    intervalSec,
    gained,
  }: BattleStatContext,
): string {
  const time = (sec: number | null) => (sec && sec > 0 ? formatLapTime(sec, timeDecimals) : '');
  const speed = (kph: number | null) => {
    if (kph === null) return '';
    const { value, unit } = formatSpeed(kph, imperial, metricUnit);
    return `${value} ${unit}`;
  };
  switch (stat) {
    case 'speed':
      return speed(car.speedKph);
    case 'topspeed':
      return speed(car.topSpeedKph);
    case 'last':
      return time(car.lastLapTimeSec);
    case 'best':
      return time(car.bestLapTimeSec);
    case 'avg':
      return time(car.avgLapTimeSec);
    case 'splitsum':
      return time(splitSum(car.sectorTimes));
    case 'gained': {
      const net = gained.get(car.carIdx);
      return net === undefined ? '' : gainText(net, '—');
    }
    case 'gap':
      return gap.leads ? leaderText : carInterval(car, gap.gapSec, gapDecimals) || '—';
    case 'interval':
      return carInterval(car, intervalSec, gapDecimals);
    case 'none':
      return '';
  }
}

/** Null unless every sector has a time. */
export function splitSum(sectorTimes: StandingsCar['sectorTimes']): number | null {
  let sum = 0;
  for (const time of sectorTimes) {
    if (time === null || time <= 0) return null;
    sum += time;
  }
  return sum || null;
}

export interface SectorCell {
  text: string;
  /** Against the rival; null for the car's own time. */
  tone: 'fast' | 'slow' | null;
}

/** What the car lost to its rival in the sector, or won; its own time where one of the two is missing. */
export function battleSector(
  time: number | null | undefined,
  rival: number | null | undefined,
  decimals: number,
): SectorCell {
  if (!time || time <= 0 || !rival || rival <= 0) return { text: formatLapTime(time, decimals), tone: null };
  const text = formatDelta(time - rival, decimals);
  return { text: text.replace('-', '−'), tone: text.startsWith('-') ? 'fast' : 'slow' };
}

const MOST_SECTORS = 5;
const USUAL_SECTORS = 3;

export function battleSectorCount(cars: readonly StandingsCar[]): number {
  const count = Math.max(...cars.map(({ sectorTimes }) => sectorTimes.length));
  return count > 0 ? Math.min(MOST_SECTORS, count) : USUAL_SECTORS;
}
