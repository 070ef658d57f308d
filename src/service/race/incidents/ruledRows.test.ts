/*
 * Checks how decisions of race control change the rows of flagged cars. Most of the cases vary one
 * disqualification and one decision that fits it, and the served penalties are played through
 * moment by moment, feeding each result into the next call. Identity counts as well as content,
 * since callers take the same array for no news.
 */
import { expect, test } from 'vitest';
import type { CarFlag } from '#common/domain/enums.ts';
import type { PenaltyRecord } from '#common/domain/live/raceRecords.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { ruledRows } from './ruledRows.ts';

const flagged = { kind: 'dsq', carIdx: 3, lap: 4, sessionTime: 100, sessionKey: '1:0' } as IncidentRow;
/**
 * Dated two seconds before the flag and one lap later, so it belongs to the row and the lap shows
 * whose word was taken.
 */
const decision = {
  type: 'disqualified',
  carIdx: 3,
  lap: 5,
  sessionTime: 98,
  cleared: false,
} as PenaltyRecord;

const session = { sessionKey: '1:0', cars: [] };

// The changes to the decision, one entry per decision, and what the row must say afterwards.
test.each<[string, Partial<PenaltyRecord>[], Partial<IncidentRow>]>([
  ['is told in the lap of the decision', [{}], { lap: 5, isWithdrawn: false }],
  ['is withdrawn with it', [{ cleared: true }], { lap: 5, isWithdrawn: true }],
  ['stands while one of two decisions does', [{ cleared: true }, {}], { lap: 5, isWithdrawn: false }],
  ['is none of another car', [{ carIdx: 4, cleared: true }], { lap: 4 }],
  ['is none of a later decision', [{ sessionTime: 180, cleared: true }], { lap: 4 }],
])('a flag for a car %s', (_, decisions, said) => {
  const penalties = decisions.map((changes) => ({ ...decision, ...changes }));
  const rows = ruledRows([flagged], penalties, session);
  expect(rows).toMatchObject([{ ...flagged, ...said }]);
  // A second pass with the same decisions finds nothing new and must return the very same array.
  expect(ruledRows(rows, penalties, session)).toBe(rows);
});

// The car's flag at each moment; the decision is cleared at the last one. It takes a moment
// without the flag before that for the penalty to count as served.
test.each<[string, CarFlag[], boolean]>([
  ['that is still out is withdrawn', ['black', 'black'], true],
  ['whose flag goes in that moment is withdrawn', ['black', 'none'], true],
  ['that was served stands', ['black', 'none', 'none'], false],
  ['that became a disqualification is withdrawn with it', ['black', 'dsq', 'none'], true],
])('when penalties are cleared, one %s', (_, flags, isWithdrawn) => {
  // Carried from moment to moment, because having been served is remembered in the row itself.
  let rows: readonly IncidentRow[] = [{ ...flagged, kind: 'penalty' } as IncidentRow];
  for (const [moment, carFlag] of flags.entries()) {
    const cleared = moment === flags.length - 1;
    const cars = [{ carIdx: 3, carFlag }];
    rows = ruledRows(rows, [{ ...decision, type: 'stopGo', cleared }], { sessionKey: '1:0', cars });
  }
  expect(rows[0]).toMatchObject({ isWithdrawn, penalty: 'stopGo' });
});

test('a black flag that race control calls a warning is told as one', () => {
  const row = { ...flagged, kind: 'penalty', penalty: 'driveThrough' } as IncidentRow;
  // The row still matches by its black flag; only the name of the penalty changes, and the kind
  // stays.
  const renamed: PenaltyRecord = { ...decision, type: 'warning', givenAs: 'driveThrough' };
  expect(ruledRows([row], [renamed], session)).toMatchObject([{ kind: 'penalty', penalty: 'warning' }]);
});
