// Notes each car's completed laps as their times come in.
import type { SimCar } from '../../../common/domain/live/simState.ts';

export interface LapRow {
  lap: number;
  timeSec: number;
  sectors: (number | null)[];
}

export interface CarLaps {
  /** Oldest first. */
  rows: LapRow[];
  lastSeenLap: number;
  lastSeenLastLapSec: number | null;
}

/** By car index. */
export type LapRecorder = Map<number, CarLaps>;

export type CompletedLap = LapRow & { carIdx: number };

/** Changes the recorder and appends the laps completed since the last call to `completed`. */
export function recordLaps(
  _recorder: LapRecorder,
  _cars: readonly SimCar[],
  _completed: CompletedLap[] = [],
): void {}
