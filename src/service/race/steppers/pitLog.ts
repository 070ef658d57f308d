// Logs every completed stop with the laps and times of its visit.
import type { PitLogEntry } from '#common/domain/live/raceRecords.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { MAX_PIT_LOG } from './constants.ts';
import type { PitMoves } from './pitRoad.ts';

/** A visit that may become a stop. */
export interface PendingVisit {
  /**
   * The car's own lap at pit entry, unlike the leader laps of the cycle.
   */
  lap: number;
  underCaution: boolean;
}

export interface PitLog {
  /** By car index. */
  pendingEntries: ReadonlyMap<number, PendingVisit>;
  /** Oldest first. */
  pitLog: PitLogEntry[];
}

/** The same log and visits when nothing changed; `logged` are the stops of this frame. */
export function stepPitLog(
  { pendingEntries, pitLog }: PitLog,
  cars: readonly SimCar[],
  { cameIn, stopped }: PitMoves,
  underCaution: boolean,
  cycleSeqOf: (carIdx: number) => number | null,
): PitLog & { logged: PitLogEntry[] } {
  // A stop is logged only for a pending visit, so with none waiting and none new there is nothing
  // to do.
  if (pendingEntries.size === 0 && cameIn.length === 0) return { pendingEntries, pitLog, logged: [] };
  const pending = new Map(pendingEntries);
  // Set before the stops are looked up, so that an entry and its stop in the same frame still
  // match.
  for (const { carIdx, lap } of cameIn) pending.set(carIdx, { lap, underCaution });
  // A stop whose entry was not seen gives no log entry.
  const logged = stopped.flatMap((car): PitLogEntry[] => {
    const visit = pending.get(car.carIdx);
    return visit ? [logEntry(car, visit, cycleSeqOf(car.carIdx))] : [];
  });
  // One visit gives one entry: a further stop count in the same visit finds nothing pending.
  for (const { carIdx } of logged) pending.delete(carIdx);
  for (const car of cars) if (hasDrivenThrough(car)) pending.delete(car.carIdx);
  // Without new entries the map can only shrink, so an equal size means equal content.
  const isSame = cameIn.length === 0 && pending.size === pendingEntries.size;
  return {
    pendingEntries: isSame ? pendingEntries : pending,
    pitLog: logged.length > 0 ? [...pitLog, ...logged].slice(-MAX_PIT_LOG) : pitLog,
    logged,
  };
}

/**
 * `green` tells the flag at pit entry, so a caution that comes out during the visit doesn't change
 * it.
 */
function logEntry(car: SimCar, visit: PendingVisit, cycleSeq: number | null): PitLogEntry {
  return {
    carIdx: car.carIdx,
    custId: car.custId,
    carNumber: car.carNumber,
    entryLap: visit.lap,
    exitLap: car.lap,
    laneSec: car.lastPitLaneSec,
    boxSec: car.lastPitBoxSec,
    green: !visit.underCaution,
    cycleSeq,
  };
}

function hasDrivenThrough({ onPitRoad, trackLoc, pitTimeSec }: SimCar): boolean {
  // A car that is out of the world keeps its visit pending.
  return !onPitRoad && trackLoc !== 'not-in-world' && pitTimeSec === null;
}
