// Keeps the result table of practice and qualifying current: the simulator writes its own rows late.
import type { SessionKind } from '#common/domain/enums.ts';
import type { ResultRow, SessionResult } from '#common/domain/live/raceRecords.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { classCounter } from '#common/race/classCounter.ts';
import { isNonRace } from '#common/race/raceStates.ts';
import { SAME_LAP_TIME_SEC } from './constants.ts';

const kindLabels: Partial<Record<SessionKind, string>> = { practice: 'PRACTICE', qualifying: 'QUALIFYING' };

/** The same blocks when nothing changed. */
export function liveSessionResults(
  blocks: SessionResult[] | null,
  cars: readonly SimCar[],
  session: {
    isLive: boolean;
    flagged: boolean;
    sessionKind: SessionKind;
    sessionNum: number;
    warmup?: boolean | undefined;
  },
): SessionResult[] | null {
  const { sessionKind: kind, sessionNum, warmup } = session;
  // Races, flagged sessions and those that aren't live get their blocks back as they came, null
  // included.
  if (!session.isLive || session.flagged || !isNonRace(kind)) return blocks;

  const merged = (blocks ?? []).map((block) => {
    // Finished blocks and those of races keep their rows. mergeRows hands back the same array when
    // nothing is new, which is what lets the next line keep the block itself.
    const rows = block.current && isNonRace(block.kind) ? mergeRows(block.rows, cars) : block.rows;
    return rows === block.rows ? block : { ...block, rows };
  });
  // A block with this session number rules out a second one even if it is no longer marked as
  // current.
  if (!merged.some((block) => block.current || block.sessionNum === sessionNum)) {
    const rows = mergeRows([], cars);
    // Without a single lap time there is no table yet: null stays null instead of becoming an
    // empty list.
    if (rows.length === 0) return blocks;
    const label = warmup ? 'WARMUP' : (kindLabels[kind] ?? 'SESSION');
    merged.push({ sessionNum, label, kind, ...(warmup && { warmup }), current: true, rows });
    return merged.sort((a, b) => a.sessionNum - b.sessionNum);
  }
  // The map above always makes a new array, so the blocks are compared one by one to return the
  // caller's own list when all are the same.
  return merged.some((block, i) => block !== blocks?.[i]) ? merged : blocks;
}

/** The same rows when no car brings anything new, else ranked by best lap. */
export function mergeRows(rows: ResultRow[], cars: readonly SimCar[]): ResultRow[] {
  const carsByIdx = new Map(cars.map((car) => [car.carIdx, car]));
  const merged = rows.map((row) => {
    const car = carsByIdx.get(row.carIdx);
    // What is left in the map after this pass are the cars without a row; without the delete they
    // would be listed twice.
    carsByIdx.delete(row.carIdx);
    return car ? mergeCar(row, car) : row;
  });
  // A car without a row needs a valid lap time to get one, while an existing row stays even if its
  // car is gone.
  const newcomers = [...carsByIdx.values()].filter((car) => isLapTime(car.bestLapTimeSec)).map(rowOf);
  if (newcomers.length === 0 && merged.every((row, i) => row === rows[i])) return rows;
  return rankByBestLap([...merged, ...newcomers]);
}

/**
 * Null, NaN, infinite, zero and negative values all mean that there is no lap time.
 */
function isLapTime(sec: number | null): sec is number {
  return sec !== null && Number.isFinite(sec) && sec > 0;
}

function mergeCar(row: ResultRow, car: SimCar): ResultRow {
  const best = car.bestLapTimeSec;
  const known = row.bestLapTimeSec;
  // The first valid time always counts, a later one only if it is faster by more than the
  // tolerance: 90.9998 s doesn't replace 91 s, 89 s does.
  const isBetter = isLapTime(best) && (!isLapTime(known) || best < known - SAME_LAP_TIME_SEC);
  // Laps only go up, so a car that reports fewer than its row leaves the count as it is.
  const hasMoreLaps = car.lapsCompleted > row.lapsComplete;
  // Only a row still without a class takes over the car's class and driver; a car number it
  // already has is kept.
  const gainsClass = row.classId === 0 && row.className === '' && car.className !== '';
  if (!isBetter && !hasMoreLaps && !gainsClass) return row;
  const { driverName, classId, className, classColor } = car;
  return {
    ...row,
    bestLapTimeSec: isBetter ? best : known,
    lapsComplete: hasMoreLaps ? car.lapsCompleted : row.lapsComplete,
    ...(gainsClass && {
      carNumber: row.carNumber || car.carNumber,
      driverName,
      classId,
      className,
      classColor,
    }),
  };
}

/**
 * Both places are 0 until rankByBestLap numbers the row, so a new row never passes for unchanged
 * there. A negative lap count becomes 0.
 */
function rowOf(car: SimCar): ResultRow {
  const { carIdx, custId, carNumber, driverName, classId, className, classColor } = car;
  return {
    position: 0,
    classPosition: 0,
    carIdx,
    ...(custId > 0 && { custId }),
    carNumber,
    driverName,
    classId,
    className,
    classColor,
    lapsComplete: Math.max(0, car.lapsCompleted),
    bestLapTimeSec: isLapTime(car.bestLapTimeSec) ? car.bestLapTimeSec : null,
    dsq: false,
    disconnected: false,
  };
}

function rankByBestLap(rows: ResultRow[]): ResultRow[] {
  // Two rows without a time differ by 0, and the stable sort keeps them in their previous order
  // behind those with one.
  const time = (row: ResultRow) => (isLapTime(row.bestLapTimeSec) ? row.bestLapTimeSec : Number.MAX_VALUE);
  const placeInClass = classCounter();
  return rows
    .toSorted((a, b) => Number(a.dsq) - Number(b.dsq) || time(a) - time(b))
    .map((row, i) => {
      // Has to run for unchanged rows too, in ranked order, or the cars behind them would get
      // wrong places in class.
      const classPosition = placeInClass(row.classId);
      const same = row.position === i + 1 && row.classPosition === classPosition;
      return same ? row : { ...row, position: i + 1, classPosition };
    });
}
