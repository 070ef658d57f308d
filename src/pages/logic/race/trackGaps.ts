import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatDelta } from '#common/lib/timeText.ts';
import { classGap, classOrders, raceLeader } from '#common/race/carTables.ts';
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
  const at = cars.indexOf(focus);
  const lapSec = usualLapSec(focus) ?? lapOfOthers(focus, field);
  for (const side of [cars.slice(0, at).reverse(), cars.slice(at + 1)]) {
    let nearest = 0;
    for (const car of side) {
      const sec = trackGap(car, focus, lapSec, isNonRace ? [] : field);
      // Two classes don't take the same time to the same place: the order on the road stands.
      if (sec !== null) nearest = Math.max(nearest, Math.abs(sec));
      const away = formatDelta(nearest, decimals);
      // Side by side, too, the sign says who is in front.
      texts.set(car.carIdx, sec === null ? '' : sec < 0 ? away.replace('+', '-') : away);
    }
  }
  return texts;
}

/** For a car that has none yet: the best known one of its class, or else of all. Some simulators tell but a few. */
function lapOfOthers({ classId }: StandingsCar, field: readonly StandingsCar[]): number | null {
  const timed = field
    .filter(({ bestLapTimeSec }) => bestLapTimeSec)
    .sort((a, b) => (a.bestLapTimeSec ?? 0) - (b.bestLapTimeSec ?? 0));
  return (timed.find((car) => car.classId === classId) ?? timed[0])?.bestLapTimeSec ?? null;
}

/**
 * In a race from the gaps that the tower shows. A share of the lap tells the time only roughly: between two cars it swings
 * with each slow corner.
 */
function trackGap(
  car: StandingsCar,
  focus: StandingsCar,
  lapSec: number | null,
  race: readonly StandingsCar[],
): number | null {
  if (car.lapDistPct < 0 || focus.lapDistPct < 0 || !lapSec) return null;
  const laps = focus.lapDistPct - car.lapDistPct;
  const byDistance = (laps - Math.round(laps)) * lapSec;

  const { sec, first } = timedGap(car, focus, race);
  const firstLapSec = first && usualLapSec(first);
  // Who is home keeps the gap that it had at the line.
  if (sec === null || !firstLapSec || isHome(car) || isHome(focus)) return byDistance;
  const lapsApart = Math.round((sec - byDistance) / firstLapSec);
  const byTiming = sec - lapsApart * firstLapSec;
  const isSameSide = byTiming * byDistance > 0;
  return isSameSide && Math.abs(byTiming - byDistance) < MOST_SWING * firstLapSec ? byTiming : byDistance;
}

/** Behind the followed car, whole laps too. Gaps to the leader are measured in his laps, those of a class in its own. */
function timedGap(car: StandingsCar, focus: StandingsCar, race: readonly StandingsCar[]) {
  const leader = raceLeader(race);
  if (leader && car.classId === focus.classId && leader.classId !== focus.classId)
    return { sec: classGap(race, focus, car), first: classOrders(race).get(focus.classId)?.[0] };
  const [gap, focusGap] = [gapToLeader(car), gapToLeader(focus)];
  return { sec: gap === null || focusGap === null ? null : gap - focusGap, first: leader };
}
