import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatDelta } from '#common/lib/timeText.ts';
import { raceLeader } from '#common/race/carTables.ts';
import { usualLapSec } from '#common/race/laps.ts';
import { isHome } from '#common/race/raceStates.ts';
import { gapToLeader } from '#common/race/relativeGap.ts';
import type { RelativeWindow } from './relativeWindow.ts';

interface Options {
  readonly isNonRace: boolean;
  readonly decimals: number;
}

/** Of a lap: no slow corner changes a distance by more. */
const MOST_SWING = 0.05;

/**
 * Car index → how far each car of the window is from the followed one on the road, whatever the laps: minus ahead, plus
 * behind. `field`: the cars that the race is measured in.
 */
export function trackGapTexts(
  { cars, focus }: RelativeWindow,
  field: readonly StandingsCar[],
  { isNonRace, decimals }: Options,
): ReadonlyMap<number, string> {
  const texts = new Map<number, string>();
  if (!focus) return texts;
  const leader = isNonRace ? null : raceLeader(field);
  const at = cars.indexOf(focus);
  for (const side of [cars.slice(0, at).reverse(), cars.slice(at + 1)]) {
    let nearest = 0;
    for (const car of side) {
      const sec = trackGap(car, focus, leader);
      // Two classes don't take the same time to the same place: the order on the road stands.
      if (sec !== null) nearest = Math.max(nearest, Math.abs(sec));
      const away = formatDelta(nearest, decimals);
      // Side by side, too, the sign says who is in front.
      texts.set(car.carIdx, sec === null ? '' : sec < 0 ? away.replace('+', '-') : away);
    }
  }
  return texts;
}

/**
 * In a race from the gaps that the tower shows. A share of the lap tells the time only roughly: between two cars it swings
 * with each slow corner.
 */
function trackGap(car: StandingsCar, focus: StandingsCar, leader: StandingsCar | null): number | null {
  const lapSec = usualLapSec(focus);
  if (car.lapDistPct < 0 || focus.lapDistPct < 0 || !lapSec) return null;
  const laps = focus.lapDistPct - car.lapDistPct;
  const byDistance = (laps - Math.round(laps)) * lapSec;

  const [gap, focusGap] = [gapToLeader(car), gapToLeader(focus)];
  const leaderLapSec = leader && usualLapSec(leader);
  // Who is home keeps the gap that it had at the line.
  if (gap === null || focusGap === null || !leaderLapSec || isHome(car) || isHome(focus)) return byDistance;
  const lapsApart = Math.round((gap - focusGap - byDistance) / leaderLapSec);
  const byTiming = gap - focusGap - lapsApart * leaderLapSec;
  const isSameSide = byTiming * byDistance > 0;
  return isSameSide && Math.abs(byTiming - byDistance) < MOST_SWING * leaderLapSec ? byTiming : byDistance;
}
