// Results of a finished session in the form of the live standings, so that boards draw both alike.
import { isPlaced, UNCLASSIFIED } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { ResultRow } from '#common/domain/live/raceRecords.ts';
import type { FinishRecord } from '#common/domain/live/simState.ts';
import { unknownCar } from '#common/domain/live/unknownCar.ts';
import { gaveUpRace } from '#common/race/raceStates.ts';

export function resultRowsAsStandings(rows: readonly ResultRow[]): StandingsCar[] {
  const finishes = officialFinishes(rows);
  return rows.map((row) => {
    const finish = finishes.get(row);
    return {
      ...unknownCar,
      lapDistPct: 0,
      rosterUnmatched: false,
      carIdx: row.carIdx,
      carNumber: row.carNumber,
      driverName: row.driverName,
      custId: row.custId ?? 0,
      classId: row.classId,
      className: row.className,
      classColor: row.classColor,
      ...(row.iracingClassId !== undefined && { iracingClassId: row.iracingClassId }),
      classPosition: row.dsq ? UNCLASSIFIED : row.classPosition,
      position: row.dsq ? UNCLASSIFIED : row.position,
      lap: row.lapsComplete,
      lapsCompleted: row.lapsComplete,
      ...(finish && { finish }),
      gapToLeaderSec: finish?.gapToWinnerSec ?? null,
      intervalSec: finish?.intervalSec ?? null,
      classIntervalSec: finish?.classIntervalSec ?? null,
      lastLapTimeSec: row.lastLapTimeSec && row.lastLapTimeSec > 0 ? row.lastLapTimeSec : null,
      ...(row.lastLapDeleted && { lastLapDeleted: true }),
      bestLapTimeSec: row.bestLapTimeSec,
      carFlag: row.dsq ? 'dsq' : 'none',
      country: row.country ?? null,
    };
  });
}

/** How each car of a race finished. Other sessions tell no laps down, so their cars have no such record. */
export function officialFinishes(rows: readonly ResultRow[]): Map<ResultRow, FinishRecord> {
  const finishes = new Map<ResultRow, FinishRecord>();
  const lastOfClass = new Map<number, ResultRow>();
  let ahead: ResultRow | undefined;
  for (const row of rows.toSorted((a, b) => placeOf(a) - placeOf(b))) {
    const { lapsDown, classId } = row;
    if (lapsDown !== undefined && Number.isFinite(lapsDown)) {
      finishes.set(row, {
        status: gaveUpRace(row) ? 'retired' : 'finished',
        lapsDown,
        gapToWinnerSec: gapOf(row),
        intervalSec: intervalTo(ahead, row),
        classIntervalSec: intervalTo(lastOfClass.get(classId), row),
        source: 'official',
      });
    }
    ahead = row;
    lastOfClass.set(classId, row);
  }
  return finishes;
}

function placeOf({ position }: ResultRow): number {
  return isPlaced(position) ? position : Number.MAX_SAFE_INTEGER;
}

function gapOf({ gapToWinnerSec }: ResultRow): number | null {
  return typeof gapToWinnerSec === 'number' && Number.isFinite(gapToWinnerSec) ? gapToWinnerSec : null;
}

/** Null across a lap: the gaps then count from different laps of the winner. */
function intervalTo(ahead: ResultRow | undefined, row: ResultRow): number | null {
  if (ahead?.lapsDown !== row.lapsDown) return null;
  const gap = gapOf(row);
  const gapAhead = ahead && gapOf(ahead);
  if (gap !== null && typeof gapAhead === 'number') return Math.max(0, gap - gapAhead);
  // Lapped cars have no gap to the winner. Who was ahead at the line and is behind now had a penalty.
  const [at, aheadAt] = [row.homeAtSec ?? Number.NaN, ahead?.homeAtSec ?? Number.NaN];
  return at >= aheadAt ? at - aheadAt : null;
}
