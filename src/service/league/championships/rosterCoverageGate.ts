import type { SheetPush } from '#common/domain/live/championshipSources.ts';

/** Of the finishers, who have to be in the sheet: guests may race along, another league's field may not. */
const COVERAGE = 0.5;

interface Refusal {
  /** For the log. */
  detail: string;
  reason: NonNullable<SheetPush['reason']>;
}

/** Null when a finish seems to belong to the championship of this roster. */
export function rosterCoverageGate(
  roster: readonly { custId: number }[],
  finishers: readonly { custId: number }[],
): Refusal | null {
  if (roster.length === 0 || finishers.length === 0) return null;
  const rosterDrivers = roster.length;
  const known = new Set(roster.map(({ custId }) => custId).filter((id) => id > 0));
  if (known.size === 0)
    return {
      detail: `the championship roster (${rosterDrivers} drivers) has no iRacing customer IDs, so the field can't be verified`,
      reason: { code: 'roster-no-custids', rosterDrivers },
    };
  const onRoster = finishers.filter(({ custId }) => known.has(custId)).length;
  if (onRoster >= finishers.length * COVERAGE) return null;
  return {
    detail: `only ${onRoster} of ${finishers.length} finishers are on the championship roster (${known.size} drivers with iRacing IDs)`,
    reason: {
      code: 'roster-coverage-low',
      onRoster,
      finishers: finishers.length,
      rosterDrivers: known.size,
    },
  };
}
