import type { WatchStat } from '#common/domain/columns/surfaces.ts';
import { isPlaced } from '#common/domain/enums.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import type { WatchPick } from '../../../logic/boards/onesToWatchPicks.ts';
import { formatGap, formatInterval } from '../../../logic/race/gapText.ts';

export interface StatDecimals {
  lapTime: number;
  gap: number;
}

export type StatReader = (stat: WatchStat, pick: WatchPick) => string | null;

/** One figure of a driver; null where he has none. */
export function statValue(
  stat: WatchStat,
  { car, net }: WatchPick,
  decimals: StatDecimals,
  leaderText = 'LEADER',
): string | null {
  switch (stat) {
    case 'start':
      return placeText(car.startPosition);
    case 'pos':
      return placeText(car.position);
    case 'classPos':
      return placeText(car.classPosition);
    case 'net':
      return netText(net) || null;
    case 'best':
      return lapText(car.bestLapTimeSec, decimals);
    case 'last':
      return lapText(car.lastLapTimeSec, decimals);
    case 'gap':
      return car.position === 1 || car.gapToLeaderSec !== null
        ? formatGap(car.gapToLeaderSec, car.position, decimals.gap, leaderText)
        : null;
    case 'interval':
      return formatInterval(car.classIntervalSec, decimals.gap) || null;
    case 'laps':
      return car.lapsCompleted >= 0 ? String(car.lapsCompleted) : null;
    case 'stops':
      return String(car.pitStopCount);
    case 'irating':
      return car.iRating && car.iRating > 0 ? String(car.iRating) : null;
    case 'licence':
      return car.licString?.trim() || null;
    case 'incidents':
      return car.incidentCount === null ? null : `${car.incidentCount}x`;
  }
}

/** "+3", "-2"; empty for a car that stands where it began. */
export function netText(net: number | null): string {
  if (!net) return '';
  return net > 0 ? `+${net}` : String(net);
}

export function placeText(place: number | null): string | null {
  return isPlaced(place) ? `P${place}` : null;
}

function lapText(sec: number | null, { lapTime }: StatDecimals): string | null {
  return sec && sec > 0 ? formatLapTime(sec, lapTime) : null;
}
