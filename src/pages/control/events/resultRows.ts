import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { ResultRow, SessionResult } from '#common/domain/live/raceRecords.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { classOrders } from '#common/race/carTables.ts';
import { lapTimesApart } from '#common/race/laps.ts';
import { lapsBehind } from '#common/race/lapsDown.ts';
import { gaveUpRace, isNonRace } from '#common/race/raceStates.ts';

export interface ShownResult {
  readonly carIdx: number;
  readonly place: string;
  /** "DSQ" or "DNF" in place of a number. */
  readonly isStatus: boolean;
  readonly carNumber: string;
  readonly driverName: string;
  readonly className: string;
  readonly classColour: string;
  readonly best: string;
  /** Behind the best of its class: in time, or after a race in laps. */
  readonly behind: string;
}

/** In the order of the tower. `places`: by car index. */
export function withLivePlaces(
  result: SessionResult,
  places: Readonly<Record<number, number>>,
): SessionResult {
  const rows = result.rows.map((row) => ({ ...row, position: places[row.carIdx] ?? row.position }));
  const orderOf = ({ position }: ResultRow) => position || Number.POSITIVE_INFINITY;
  return {
    ...result,
    rows: rows.toSorted((a, b) => (orderOf(a) < orderOf(b) ? -1 : Number(orderOf(a) > orderOf(b)))),
  };
}

/** Behind the first of the class: who follows him over the line is on the same lap. By car index, where the road tells. */
export function lapsDownOnRoad(cars: readonly StandingsCar[]): Readonly<Record<number, number>> {
  const orders = classOrders(cars);
  return Object.fromEntries(
    cars.flatMap((car) => {
      const first = orders.get(car.classId)?.[0];
      const laps = first ? lapsBehind(first, car, { isNonRace: false }) : null;
      return laps === null ? [] : [[car.carIdx, laps]];
    }),
  );
}

/**
 * `isLost`: as viewers read it, by the index of the cars that are still there. The simulator's rows only know who has left
 * it, not who was given up in his box. `lapsDown`: while the race runs.
 */
export function resultRows(
  { rows, kind }: SessionResult,
  t: Translate,
  isLost: Readonly<Record<number, boolean>> = {},
  lapsDown: Readonly<Record<number, number>> = {},
): ShownResult[] {
  const isRanked = isNonRace(kind);
  const references = new Map(
    [...Map.groupBy(rows, (row) => row.classId)].map(([id, ofClass]) => [
      id,
      // Nothing counts of who is disqualified.
      classReference(ofClass.filter(({ dsq }) => !dsq)),
    ]),
  );
  return rows.map((row) => {
    const { carIdx, position, carNumber, driverName, className, classColor, bestLapTimeSec, dsq } = row;
    const reference = references.get(row.classId);
    // Best times count, also of those who have left.
    const isOut = !isRanked && (isLost[carIdx] ?? gaveUpRace(row));
    const place = dsq ? 'DSQ' : isOut ? t('control.results.dnf') : String(position || '—');
    return {
      carIdx,
      carNumber,
      driverName,
      className,
      place,
      classColour: classColor,
      isStatus: dsq || isOut,
      best: formatLapTime(bestLapTimeSec),
      behind: isRanked
        ? gapText(bestLapTimeSec, reference?.bestSec)
        : lapsText(row, lapsDown[carIdx] ?? (reference?.laps ?? 0) - row.lapsComplete),
    };
  });
}

function classReference(ofClass: readonly ResultRow[]) {
  const times = ofClass.flatMap(({ bestLapTimeSec }) => (bestLapTimeSec ? [bestLapTimeSec] : []));
  return { bestSec: Math.min(...times), laps: Math.max(...ofClass.map(({ lapsComplete }) => lapsComplete)) };
}

function gapText(sec: number | null, bestSec = Number.NaN): string {
  const gap = sec ? lapTimesApart(sec, bestSec) : 0;
  return gap > 0 ? `+${gap.toFixed(3)}` : '—';
}

function lapsText({ lapsComplete }: ResultRow, down: number): string {
  return down > 0 ? `${lapsComplete} (−${down})` : String(lapsComplete);
}
