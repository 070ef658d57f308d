import type { ResultRow } from '#common/domain/live/raceRecords.ts';

/** The line of a result for this place: car 0 has won, car 1 is second. */
export function resultRow(position: number, patch: Partial<ResultRow> = {}): ResultRow {
  return {
    position,
    classPosition: position,
    carIdx: position - 1,
    custId: 99 + position,
    carNumber: String(position),
    driverName: `Driver ${position}`,
    classId: 1,
    className: '',
    classColor: '#ffffff',
    lapsComplete: 0,
    bestLapTimeSec: null,
    dsq: false,
    disconnected: false,
    ...patch,
  };
}
