/*
 * Pins the words for each mix of saving and publishing, then the reasons for failures and whether
 * a retry is offered.
 */
import { expect, test } from 'vitest';
import type { SaveState } from '../state/saving.ts';
import { saveFailureKey, saveStateView } from './saveStateView.ts';

const saved: SaveState = { kind: 'saved', at: 0 };

// "live" wins over a count of 3. An uncounted "changed" is taken as 0, hence "unpublished".
// Pristine work silences saving and saved, but not a failure.
test.each<[SaveState, Parameters<typeof saveStateView>[1], number | null, boolean, string | null]>([
  [saved, null, null, false, 'saved'],
  [saved, 'live', 3, false, 'published'],
  [saved, 'changed', 1, false, 'changesOne'],
  [saved, 'changed', 4, false, 'changesMany'],
  [saved, 'changed', null, false, 'unpublished'],
  [{ kind: 'saving' }, 'changed', 2, false, 'saving'],
  [{ kind: 'saving' }, null, null, true, null],
  [saved, 'live', null, true, null],
  [{ kind: 'error', error: 'network' }, null, null, true, 'failed'],
])('%o, published %s, %s changes, pristine %s: %s', (saving, published, changes, pristine, word) =>
  expect(saveStateView(saving, published, changes, pristine).words).toBe(
    word && `control.studio.save.${word}`,
  ),
);

test('a failure says why, and a conflict is not tried again', () => {
  const failed = (error: string) => saveStateView({ kind: 'error', error }, null, null, false);
  expect(failed('enospc')).toMatchObject({ reason: 'control.te.fail.diskWrite', canRetry: true });
  expect(failed('revision_conflict').canRetry).toBe(false);
  // The pattern for disk failures ignores case but must match the whole code, so "enospc" passes
  // and this longer one doesn't.
  expect(saveFailureKey('ENOSPC_quota')).toBe('control.te.fail.saveRejected');
});
