/*
 * Turns one figure of a watched driver into the text for its column. statValue picks the source by
 * column name and passes it to a small writer for places, laps, gaps or nets. Null is the common
 * sign for "no figure", so callers can tell it from a real zero.
 */
import type { WatchStat } from '#common/domain/columns/surfaces.ts';
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { isNotRunning } from '#common/race/raceStates.ts';
import { intervalInList, rowGaps } from '#common/race/rowGaps.ts';
import { stopCount } from '#common/race/stopCount.ts';
import { formatLicence } from '../../../core/texts/locale.ts';
import type { WatchPick } from '../../../logic/boards/onesToWatchPicks.ts';
import { carInterval } from '../../../logic/race/gapText.ts';
import { racePlaces } from '../../../logic/race/places.ts';

/**
 * What the figures depend on besides the driver himself: the field around him and how numbers are
 * written.
 */
export interface StatFacts {
  /** "de-DE". */
  locale: string;
  cars: readonly StandingsCar[];
  lapTimeDecimals: number;
  gapDecimals: number;
  isNonRace: boolean;
  /** See `classGridRanks`. */
  gridRanks: ReadonlyMap<number, number>;
  /** Places are those of the class. */
  inClass: boolean;
}

export type StatReader = (stat: WatchStat, pick: WatchPick) => string | null;

/** One figure of a driver; null where he has none. */
export function statValue(
  stat: WatchStat,
  { car, net }: WatchPick,
  facts: StatFacts,
  leaderText = 'LEADER',
): string | null {
  const isOut = isNotRunning(car, facts.isNonRace);
  switch (stat) {
    case 'start':
      return placeText(racePlaces(car, facts.gridRanks, facts.inClass).start);
    case 'pos':
      return placeText(racePlaces(car, facts.gridRanks, facts.inClass).now);
    case 'classPos':
      return placeText(car.classPosition);
    case 'net':
      // netText gives an empty string for no change, which becomes null here like other missing
      // figures.
      return netText(net) || null;
    case 'best':
      return lapText(car.bestLapTimeSec, facts);
    case 'last':
      return lapText(car.lastLapTimeSec, facts);
    case 'gap':
      return gapText(car, facts, leaderText);
    case 'interval':
      // A car that isn't running has no interval; `false` and an empty text both end as null.
      return (
        (!isOut && carInterval(car, intervalInList(car, facts.cars, 'classes'), facts.gapDecimals)) || null
      );
    case 'laps':
      // 0 laps are written as "0"; a negative count means none.
      return car.lapsCompleted >= 0 ? String(car.lapsCompleted) : null;
    case 'stops':
      // Tests for null and not for zero, so a car without a stop yet shows "0".
      return stopCount(car, facts.isNonRace)?.toString() ?? null;
    case 'irating':
      return car.iRating && car.iRating > 0 ? String(car.iRating) : null;
    case 'licence':
      return formatLicence(facts.locale, car.licString) || null;
    case 'incidents':
      return car.incidentCount === null ? null : `${car.incidentCount}x`;
  }
}

function gapText(
  car: StandingsCar,
  { cars, isNonRace, gapDecimals, inClass }: StatFacts,
  leaderText: string,
) {
  // Some simulators place cars before their first lap.
  if (isNonRace && !car.bestLapTimeSec) return null;
  // Beside P5 the best of a slower class is on no pole.
  const { leads, notRunning, gapSec } = rowGaps(car, cars, inClass ? 'class' : 'field', isNonRace);
  // A leader who has stopped running doesn't get the leader's word but goes through carInterval
  // like the others.
  return leads && !notRunning ? leaderText : carInterval(car, gapSec, gapDecimals) || null;
}

/** "+3", "-2"; empty for a car that stands where it began. */
export function netText(net: number | null): string {
  // Covers null and 0 alike. A minus sign comes with the number, the plus has to be added.
  if (!net) return '';
  return net > 0 ? `+${net}` : String(net);
}

/**
 * Place 3 becomes "P3"; what isPlaced turns down becomes null.
 */
export function placeText(place: number | null): string | null {
  return isPlaced(place) ? `P${place}` : null;
}

function lapText(sec: number | null, { lapTimeDecimals }: StatFacts): string | null {
  // Null, 0 and negative times count as no lap time.
  return sec && sec > 0 ? formatLapTime(sec, lapTimeDecimals) : null;
}
