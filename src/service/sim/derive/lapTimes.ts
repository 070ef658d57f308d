// Last and best lap of a car from two sources: live timing, which can drop out, and the session's results.
import { SAME_LAP_TIME_SEC } from './constants.ts';

export interface LapTimeMemo {
  session: string;
  /**
   * Goes into the memo only for its own session; a memo of another session is ignored, not merged.
   */
  lastSec: number | null;
  /** Completed laps when `lastSec` last changed. */
  lastLapsDone: number;
  bestSec: number | null;
}

export interface LapTimeReading {
  lastSec: number | null;
  bestSec: number | null;
}

/** The car's own times in the session's results. */
export interface ResultTimes {
  lastSec: number | null;
  bestLapTimeSec: number | null;
  lapsComplete: number;
}

/** The same memo when the reading brings nothing new. */
export function rememberLapTimes(
  memo: LapTimeMemo | null,
  reading: LapTimeReading,
  lapsDone: number,
  session: string,
): LapTimeMemo | null {
  // An empty reading hands back even a memo of another session, which is harmless to the result
  // because resolveLapTimes compares the session itself.
  if (reading.lastSec === null && reading.bestSec === null) return memo;
  const known = memo?.session === session ? memo : null;
  const lastSec = reading.lastSec ?? known?.lastSec ?? null;
  const bestSec = reading.bestSec ?? known?.bestSec ?? null;
  // A missing last time is no new lap, so the lap count stays put. If 91 came at lap 5 and nothing
  // at lap 6, the count remains 5 and results for lap 6 can still replace the 91.
  const sameLap = reading.lastSec === null || reading.lastSec === known?.lastSec;
  const lastLapsDone = sameLap && known ? known.lastLapsDone : lapsDone;
  // Returning the same object lets a caller see by reference that nothing changed.
  if (known?.lastSec === lastSec && known.bestSec === bestSec && known.lastLapsDone === lastLapsDone) {
    return known;
  }
  return { session, lastSec, lastLapsDone, bestSec };
}

/**
 * Last and best are settled separately, so one can come from the reading while the other falls
 * back to the memo or the results.
 */
export function resolveLapTimes(
  memo: LapTimeMemo | null,
  reading: LapTimeReading,
  results: ResultTimes | null,
  session: string,
): { lastLapTimeSec: number | null; bestLapTimeSec: number | null } {
  const known = memo?.session === session ? memo : null;
  return {
    lastLapTimeSec: reading.lastSec ?? lastWithoutReading(known, results),
    bestLapTimeSec: reading.bestSec ?? bestWithoutReading(known, results),
  };
}

function lastWithoutReading(known: LapTimeMemo | null, results: ResultTimes | null): number | null {
  const own = results?.lastSec ?? null;
  if (!known || known.lastSec === null) return own;
  // Strictly more laps are needed: at an equal count both sources speak of the same lap and the
  // remembered live time stays.
  const isNewer = own !== null && (results?.lapsComplete ?? 0) > known.lastLapsDone;
  return isNewer ? own : known.lastSec;
}

function bestWithoutReading(known: LapTimeMemo | null, results: ResultTimes | null): number | null {
  const own = results?.bestLapTimeSec ?? null;
  if (!known || known.bestSec === null) return own;
  // Lap counts play no part here, since a best time can only fall. A gain within the tolerance
  // counts as the same time.
  const isBetter = own !== null && own < known.bestSec - SAME_LAP_TIME_SEC;
  return isBetter ? own : known.bestSec;
}
