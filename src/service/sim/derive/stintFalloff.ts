// How much pace a car has lost since its stint began.

import { mean } from '#common/lib/mean.ts';
import { FALLOFF_WINDOW, OUTLIER_FACTOR, PACE_LAP_COUNT, STINT_LAP_CAP } from './constants.ts';

export interface StintLap {
  lap: number;
  timeSec: number;
  /** Run at least partly under caution. */
  caution: boolean;
}

export interface StintPace {
  lastSeenLap: number;
  cautionThisLap: boolean;
  pitThisLap: boolean;
  laps: readonly StintLap[];
  awaitingOutLap: boolean;
  /** Above 0: the car became slower. */
  stintFalloffSec: number | null;
  stintCleanLaps: number;
  /** Newest clean lap times; they outlive the stint. */
  paceLaps: readonly number[];
  /** Their average. */
  paceSec: number | null;
}

const emptyStint = { laps: [], stintFalloffSec: null, stintCleanLaps: 0 };

/** `referenceLapSec` is a normal lap of the car's class; without one no lap is an outlier. */
export function stepStintFalloff(
  state: StintPace | undefined,
  lap: number,
  lastLapSec: number | null,
  referenceLapSec: number | null,
  cautionNow: boolean,
  newStint: boolean,
  inPitsNow = false,
): StintPace {
  if (!state) {
    const fresh = { lastSeenLap: lap, cautionThisLap: cautionNow, pitThisLap: inPitsNow };
    return { ...fresh, ...emptyStint, awaitingOutLap: false, paceLaps: [], paceSec: null };
  }
  const stint = newStint ? { ...state, ...emptyStint, awaitingOutLap: true } : state;
  const cautionThisLap = stint.cautionThisLap || cautionNow;
  const pitThisLap = stint.pitThisLap || inPitsNow;
  if (lap <= stint.lastSeenLap || lastLapSec === null || !(lastLapSec > 0)) {
    const same = cautionThisLap === stint.cautionThisLap && pitThisLap === stint.pitThisLap;
    return same ? stint : { ...stint, cautionThisLap, pitThisLap };
  }
  const fresh = { lastSeenLap: lap, cautionThisLap: cautionNow, pitThisLap: inPitsNow };
  if (stint.awaitingOutLap) return { ...stint, ...fresh, awaitingOutLap: false };
  if (referenceLapSec && lastLapSec > referenceLapSec * OUTLIER_FACTOR) return { ...stint, ...fresh };

  const isPaceLap = !cautionThisLap && !pitThisLap && lap > 2;
  const paceLaps = isPaceLap ? [...stint.paceLaps, lastLapSec].slice(-PACE_LAP_COUNT) : stint.paceLaps;
  const paceSec = isPaceLap ? mean(paceLaps) : stint.paceSec;
  const laps = [...stint.laps, { lap, timeSec: lastLapSec, caution: cautionThisLap }].slice(-STINT_LAP_CAP);
  return { ...stint, ...fresh, laps, paceLaps, paceSec, ...falloffOf(laps) };
}

/** The newest clean laps against the first ones, up to three at each end. */
function falloffOf(laps: readonly StintLap[]): Pick<StintPace, 'stintFalloffSec' | 'stintCleanLaps'> {
  const clean = laps.filter((lap) => !lap.caution).map((lap) => lap.timeSec);
  const window = Math.min(FALLOFF_WINDOW, Math.floor(clean.length / 2));
  if (window < 2) return { stintFalloffSec: null, stintCleanLaps: clean.length };
  const falloff = mean(clean.slice(-window)) - mean(clean.slice(0, window));
  return { stintFalloffSec: Math.round(falloff * 1000) / 1000, stintCleanLaps: clean.length };
}
