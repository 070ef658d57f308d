// Cars also come home while a replay plays, while the simulator is started anew, or out of sight for a moment. Only
// the results tell then in which order.
import type { FinishTracker, OfficialRow } from './finishLine.ts';
import type { Crossing } from './lineWatch.ts';

/** Takes laps, gaps and order of the finishes that nobody saw from the results, each time these change. */
export function settleUnseen(
  tracker: FinishTracker,
  rows: ReadonlyMap<number, OfficialRow> | undefined,
  isFinishNew: boolean,
): boolean {
  if (!rows || (rows === tracker.settledBy && !isFinishNew)) return false;
  tracker.settledBy = rows;
  const home = Array.from(tracker.finished, ([carIdx, crossing]) => ({
    carIdx,
    crossing,
    row: rows.get(carIdx),
  }))
    .flatMap(({ row, ...car }) => (row && row.position > 0 ? [{ ...car, row }] : []))
    .sort((a, b) => a.row.position - b.row.position);
  const [first] = home;
  if (first && tracker.winner?.isUnseen) {
    const { carIdx, row } = first;
    tracker.winner = { carIdx, t: tracker.winner.t, laps: row.lapsComplete, isUnseen: true };
  }
  const { winner } = tracker;
  if (!winner) return false;

  const firstAt = winner.t - Math.max(0, rows.get(winner.carIdx)?.time ?? 0);
  let changed = false;
  for (const { carIdx, crossing, row } of home) {
    const lapsBefore = tracker.snapshot.get(carIdx)?.lapsAtSnap ?? 0;
    const isTold = winner.isUnseen || (crossing.isUnseen && !isRowLate(row, crossing, lapsBefore));
    if (!isTold) continue;
    const laps = crossing.isUnseen ? row.lapsComplete : crossing.laps;
    const hasGap = laps === winner.laps && row.time !== null && row.time >= 0;
    const t = hasGap ? firstAt + (row.time ?? 0) : crossing.t;
    const settled = { ...crossing, laps, t, short: -row.position };
    tracker.finished.set(carIdx, settled);
    if (laps === winner.laps && t < (tracker.winner?.t ?? t)) tracker.winner = { carIdx, ...settled };
    changed = true;
  }
  return changed;
}

/** The results don't have the car's last lap yet. With more laps than they tell it has driven on after the flag. */
function isRowLate(row: OfficialRow, crossing: Crossing, lapsBefore: number): boolean {
  return row.lapsComplete < crossing.laps && row.lapsComplete <= lapsBefore;
}
