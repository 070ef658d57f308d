import type { CarFlag } from '#common/domain/enums.ts';
import type { PenaltyRecord } from '#common/domain/live/raceRecords.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { flagOfPenalty, PENALTY_SHOWN_SEC } from '#common/race/openPenalties.ts';
import { CLOCK_SLACK_SEC } from '../control/constants.ts';

const shownFlags: Partial<Record<IncidentRow['kind'], CarFlag>> = {
  penalty: 'black',
  warning: 'warning',
  dsq: 'dsq',
};

/**
 * Flags that cars were shown in that session, with what race control says of them: the lap, and whether the decision was
 * taken back. The same list when nothing is new.
 */
export function ruledRows(
  rows: readonly IncidentRow[],
  penalties: readonly PenaltyRecord[],
  sessionKey: string,
): readonly IncidentRow[] {
  if (penalties.length === 0) return rows;
  let isNew = false;
  const ruled = rows.map((row) => {
    const flag = row.sessionKey === sessionKey && shownFlags[row.kind];
    if (!flag) return row;
    const decisions = penalties.filter(
      ({ carIdx, type, sessionTime }) =>
        carIdx === row.carIdx &&
        flagOfPenalty[type] === flag &&
        sessionTime >= row.sessionTime - PENALTY_SHOWN_SEC &&
        sessionTime <= row.sessionTime + CLOCK_SLACK_SEC,
    );
    const last = decisions.at(-1);
    if (!last) return row;
    const lap = last.lap ?? row.lap;
    const isWithdrawn = decisions.every(({ cleared }) => cleared);
    if (lap === row.lap && isWithdrawn === (row.isWithdrawn ?? false)) return row;
    isNew = true;
    return { ...row, lap, isWithdrawn };
  });
  return isNew ? ruled : rows;
}
