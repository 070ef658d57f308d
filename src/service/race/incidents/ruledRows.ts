/*
 * Matches flagged rows with race control's decisions by session, car, flag and time, and returns
 * rows that carry the outcome. It keeps no state of its own: what was served or withdrawn stands
 * in the row and is read again at the next call. Unchanged rows and lists come back as the same
 * objects, which lets the caller see by identity whether there is news.
 */
import type { CarFlag } from '#common/domain/enums.ts';
import type { PenaltyRecord } from '#common/domain/live/raceRecords.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { flagOfPenalty, PENALTY_SHOWN_SEC } from '#common/race/openPenalties.ts';
import { CLOCK_SLACK_SEC } from '../control/constants.ts';

/**
 * Rows of a kind without an entry here are passed through untouched.
 */
const shownFlags: Partial<Record<IncidentRow['kind'], CarFlag>> = {
  penalty: 'black',
  warning: 'warning',
  dsq: 'dsq',
};

/**
 * Flags that cars were shown in that session, with what race control says of them: the lap, the kind of penalty, and whether
 * the decision was taken back. The same list when nothing is new.
 */
export function ruledRows(
  rows: readonly IncidentRow[],
  penalties: readonly PenaltyRecord[],
  { sessionKey, cars }: { sessionKey: string; cars: readonly Pick<SimCar, 'carIdx' | 'carFlag'>[] },
): readonly IncidentRow[] {
  if (penalties.length === 0) return rows;
  let isNew = false;
  const ruled = rows.map((row) => {
    const flag = row.sessionKey === sessionKey && shownFlags[row.kind];
    if (!flag) return row;
    // A decision may come before the flag by the time a penalty is shown, but after it only by the
    // slack between the clocks.
    const decisions = penalties.filter(
      (penalty) =>
        penalty.carIdx === row.carIdx &&
        flagOfPenalty(penalty) === flag &&
        penalty.sessionTime >= row.sessionTime - PENALTY_SHOWN_SEC &&
        penalty.sessionTime <= row.sessionTime + CLOCK_SLACK_SEC,
    );
    // The latest entry in the list gives the lap and the type, even when earlier ones match too.
    const last = decisions.at(-1);
    if (!last) return row;
    const lap = last.lap ?? row.lap;
    // One standing decision is enough to keep the row, and a served penalty can no longer be
    // withdrawn.
    const isWithdrawn = !row.isServed && decisions.every(({ cleared }) => cleared);
    const car = cars.find(({ carIdx }) => carIdx === row.carIdx);
    // The black flag is gone while the decision stands: served. A change to a disqualification is
    // no service, and a car that is absent proves nothing.
    const isDone =
      !isWithdrawn && flag === 'black' && car !== undefined && car.carFlag !== flag && car.carFlag !== 'dsq';
    const isServed = row.isServed || isDone;
    const penalty = row.kind === 'penalty' ? last.type : undefined;
    const isSame =
      lap === row.lap &&
      penalty === row.penalty &&
      isWithdrawn === (row.isWithdrawn ?? false) &&
      isServed === (row.isServed ?? false);
    if (isSame) return row;
    isNew = true;
    return { ...row, lap, isWithdrawn, isServed, ...(penalty && { penalty }) };
  });
  return isNew ? ruled : rows;
}
