// Cars also come home while a replay plays, while the simulator is started anew, or out of sight for a moment. Only
// the results tell then in which order.
import { isPlaced } from '#common/domain/enums.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { byPlace } from './byPlace.ts';
import type { FinishTracker, OfficialRow } from './finishLine.ts';
import { type Crossing, isTimeless } from './lineWatch.ts';

/** Less than between any two cars at the line; nobody is told of it. */
const JUST_SEC = 1e-6;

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
    tracker.winner = { ...tracker.winner, carIdx, laps: row.lapsComplete };
  }
  const { winner } = tracker;
  if (!winner) return false;

  const firstAt = winner.t - Math.max(0, rows.get(winner.carIdx)?.time ?? 0);
  let changed = false;
  for (const { carIdx, crossing: known, row } of home) {
    const last = tracker.lastCross.get(carIdx);
    const isLater = last && !last.isUnseen && last.t > (known.toldAt ?? known.t);
    // The lap that went unseen was the last but one: it has come home since.
    const isSeen = known.isUnseen && isLater && last.laps === row.lapsComplete;
    const crossing = isSeen ? last : known;
    if (isSeen) {
      tracker.finished.set(carIdx, crossing);
      changed = true;
    }
    const lapsBefore = tracker.snapshot.get(carIdx)?.lapsAtSnap ?? 0;
    const isTold = winner.isUnseen || (crossing.isUnseen && !isRowLate(row, crossing, lapsBefore));
    if (!isTold) continue;
    const laps = crossing.isUnseen ? row.lapsComplete : crossing.laps;
    const hasGap = laps === winner.laps && row.time !== null && row.time >= 0;
    const toldAt = crossing.toldAt ?? crossing.t;
    const t = hasGap ? firstAt + (row.time ?? 0) : toldAt;
    // The others are timed by the winner, who isn't timed by himself.
    const isTimed = carIdx === winner.carIdx ? crossing.isTimed === true : hasGap;
    const settled = { ...crossing, laps, t, toldAt, short: -row.position, isTimed };
    tracker.finished.set(carIdx, settled);
    if (laps === winner.laps && t < (tracker.winner?.t ?? t)) tracker.winner = { carIdx, ...settled };
    changed = true;
  }
  if (changed) placeLapped(tracker, home);
  return changed;
}

/** The results have no times of lapped cars, but their places: whoever stands ahead of a car that was seen came home before it. */
function placeLapped({ finished }: FinishTracker, home: readonly { carIdx: number }[]): void {
  const nextAt = new Map<number, number>();
  for (const { carIdx } of home.toReversed()) {
    const crossing = finished.get(carIdx);
    if (!crossing) continue;
    const next = nextAt.get(crossing.laps) ?? Number.POSITIVE_INFINITY;
    const isPlaced = isTimeless(crossing) && crossing.toldAt !== undefined && crossing.t >= next;
    const t = isPlaced ? next - JUST_SEC : crossing.t;
    if (isPlaced) finished.set(carIdx, { ...crossing, t });
    nextAt.set(crossing.laps, Math.min(t, next));
  }
  // Behind a car that was seen to come home later stands who did his last lap before the flag, and has left since.
  const lastAt = new Map<number, number>();
  for (const { carIdx } of home) {
    const crossing = finished.get(carIdx);
    if (!crossing) continue;
    const last = lastAt.get(crossing.laps) ?? Number.NEGATIVE_INFINITY;
    const isAhead = isTimeless(crossing) && crossing.toldAt !== undefined && crossing.t < last;
    const t = isAhead ? last + JUST_SEC : crossing.t;
    if (isAhead) finished.set(carIdx, { ...crossing, t });
    lastAt.set(crossing.laps, Math.max(t, last));
  }
}

/** Without results the simulator's own places tell the order, when the winner went unseen. Call it for each new finish. */
export function keepPlaces(tracker: FinishTracker, cars: readonly SimCar[]): void {
  const { finished, snapshot, winner } = tracker;
  if (!winner || !isTimeless(winner)) return;
  const placed = cars.filter(({ carIdx, position }) => isPlaced(position) && snapshot.has(carIdx));
  const order = byPlace(placed, ({ position }) => position).map(({ carIdx }) => carIdx);
  const [first = winner.carIdx] = order;
  tracker.winner = { ...winner, carIdx: first };
  tracker.order = order;
  // So that the order is the same after a restart.
  order.forEach((carIdx, i) => {
    const crossing = finished.get(carIdx);
    if (crossing && isTimeless(crossing)) finished.set(carIdx, { ...crossing, t: winner.t, short: -i });
  });
}

/** The results don't have the car's last lap yet. With more laps than they tell it has driven on after the flag. */
function isRowLate(row: OfficialRow, crossing: Crossing, lapsBefore: number): boolean {
  return row.lapsComplete < crossing.laps && row.lapsComplete <= lapsBefore;
}
