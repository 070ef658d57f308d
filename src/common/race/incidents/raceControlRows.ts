import type { IncidentRow } from './raceLists.ts';

const rulings: ReadonlySet<string> = new Set(['penalty', 'meatball', 'dsq']);

export function isStandingRuling({ kind, isWithdrawn }: Pick<IncidentRow, 'kind' | 'isWithdrawn'>): boolean {
  return rulings.has(kind) && !isWithdrawn;
}

export function isOrBringsCaution({
  kind,
  causedCaution,
}: Pick<IncidentRow, 'kind' | 'causedCaution'>): boolean {
  return kind === 'caution' || causedCaution === true;
}

/** What race control did in that session and stands by; `rows`: the newest first, as they stay. */
export function raceControlRows(rows: readonly IncidentRow[], sessionKey: string | null): IncidentRow[] {
  return rows.filter(
    (row) => row.sessionKey === sessionKey && (isStandingRuling(row) || isOrBringsCaution(row)),
  );
}
