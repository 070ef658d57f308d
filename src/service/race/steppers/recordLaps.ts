// Notes each car's completed laps as their times come in.
import type { HistoryLap } from '#common/domain/live/payloads.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { MAX_LAP_ROWS } from './constants.ts';

export interface CarLaps {
  /** Oldest first. */
  rows: HistoryLap[];
  lastSeenLap: number;
  lastSeenLastLapSec: number | null;
}

/** By car index. */
export type LapsByCar = Map<number, CarLaps>;

export type CompletedLap = HistoryLap & { carIdx: number };

/**
 * Changes the recorder and appends the laps completed since the last call to `completed`. A lap counts once its time
 * is there: the simulator may give the new lap number first.
 */
export function recordLaps(
  recorder: LapsByCar,
  cars: readonly SimCar[],
  completed: CompletedLap[] = [],
): void {
  for (const { carIdx, lap, lapDistPct, lastLapTimeSec, sectorTimes, lastLapSectors } of cars) {
    const seen = recorder.get(carIdx);
    if (!seen) {
      recorder.set(carIdx, { rows: [], lastSeenLap: lap, lastSeenLastLapSec: lastLapTimeSec });
      continue;
    }
    if (lastLapTimeSec === seen.lastSeenLastLapSec || lastLapTimeSec === null || !(lastLapTimeSec > 0))
      continue;
    // Of a lap that ended before the car was seen: as the next lap's time it would shift all that follow.
    if (lap === seen.lastSeenLap && lapDistPct < 0.5) seen.lastSeenLastLapSec = lastLapTimeSec;
    if (lap <= seen.lastSeenLap) continue;
    const row = { lap: lap - 1, timeSec: lastLapTimeSec, sectors: [...(lastLapSectors ?? sectorTimes)] };
    seen.rows.push(row);
    if (seen.rows.length > MAX_LAP_ROWS) seen.rows.shift();
    seen.lastSeenLap = lap;
    seen.lastSeenLastLapSec = lastLapTimeSec;
    completed.push({ carIdx, ...row });
  }
}
