import type { SessionKind } from '#common/domain/enums.ts';
import type { AccuracyRow, IncidentRow } from '#common/race/incidents/raceLists.ts';

/** What was found in a session that is over, for the log: "incidents of the race: 3 contact, 1 spin; 2 of 3 cars right". */
export function sessionSummary(
  kind: SessionKind,
  rows: readonly IncidentRow[],
  accuracy: readonly AccuracyRow[],
): string {
  const kinds = [...Map.groupBy(rows, (row) => row.kind)].map(([name, ofKind]) => `${ofKind.length} ${name}`);
  const right = accuracy.filter(({ status }) => status === 'ok').length;
  const counted = accuracy.length > 0 ? `; ${right} of ${accuracy.length} cars as the simulator counts` : '';
  return `incidents of the ${kind}: ${kinds.join(', ') || 'none'}${counted}`;
}
