import type { ResultRow, SessionResult } from '#common/domain/live/raceRecords.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { lapTimesApart } from '#common/race/laps.ts';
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

/**
 * `isLost`: as viewers read it, by the index of the cars that are still there. The simulator's rows only know who has left
 * it, not who was given up in his box.
 */
export function resultRows(
  { rows, kind }: SessionResult,
  t: Translate,
  isLost: Readonly<Record<number, boolean>> = {},
): ShownResult[] {
  const isRanked = isNonRace(kind);
  const references = new Map(
    [...Map.groupBy(rows, (row) => row.classId)].map(([id, ofClass]) => [id, classReference(ofClass)]),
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
      behind: isRanked ? gapText(bestLapTimeSec, reference?.bestSec) : lapsText(row, reference?.laps),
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

function lapsText({ lapsComplete }: ResultRow, leaderLaps = 0): string {
  const down = leaderLaps - lapsComplete;
  return down > 0 ? `${lapsComplete} (−${down})` : String(lapsComplete);
}
