// A roster tab that is made up, for trying out the export without a spreadsheet.
import type { RosterSheetRow } from '#common/league/points/rosterSheetPlan.ts';
import type { SheetClient } from '../../document/sheets/sheetClient.ts';

/**
 * Rows and version live in the closure: a write shows in the next read, and each new roster begins
 * with the same two rows.
 */
export function createMockSheetRoster(): Pick<SheetClient, 'fetchSheetRoster' | 'postSheetRosterUpsert'> {
  let version = 1;
  let rows: RosterSheetRow[] = [
    { row: 2, custId: 100001, car: '07', driver: 'Demo Driver 1', team: 'Sample Racing' },
    { row: 3, custId: 999001, car: '55', driver: 'Sheet Only Driver', team: '' },
  ];
  const fingerprint = () => `mock-${version}`;
  return {
    async fetchSheetRoster() {
      const columns = { custId: 'A', car: 'B', driver: 'C', team: 'D' };
      return { ok: true, read: { tab: 'Roster', columns, rows, fingerprint: fingerprint() } };
    },
    async postSheetRosterUpsert(_address, _token, plan) {
      // A plan has to carry the fingerprint of the latest state. After one effective write that is
      // mock-2, and a plan made on mock-1 is refused.
      if (plan.fingerprint !== fingerprint()) return { ok: false, error: 'stale' };
      let updated = 0;
      rows = rows.map((row) => {
        // Row number and custId must both match, and an empty or equal value neither changes a
        // cell nor counts as updated.
        const changes = plan.updates.filter(
          ({ row: line, custId, field, after }) =>
            line === row.row && custId === row.custId && after && after !== row[field],
        );
        updated += changes.length;
        return { ...row, ...Object.fromEntries(changes.map(({ field, after }) => [field, after])) };
      });
      const added = plan.adds.filter(({ custId }) => !rows.some((row) => row.custId === custId));
      // New drivers go below the last row: with rows 2 and 3 taken, the first gets 4.
      const next = Math.max(1, ...rows.map(({ row }) => row)) + 1;
      rows = [...rows, ...added.map((line, index) => ({ row: next + index, ...line }))];
      // A write that changed nothing leaves earlier plans valid.
      if (updated + added.length > 0) version += 1;
      return { ok: true, added: added.length, updated };
    },
  };
}
