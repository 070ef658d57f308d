// What the bar says about saving and publishing.
import type { SaveState } from '../state/saving.ts';

/** "changed": viewers don't have the last changes yet. */
export type PublishState = 'changed' | 'live' | null;

export interface SaveView {
  /** The key of a text; null: there is nothing to say. */
  readonly words: string | null;
  /** Why it failed. */
  readonly reason?: string;
  readonly canRetry?: boolean;
}

export function saveStateView(
  saving: SaveState,
  published: PublishState,
  /** Since it was published; null: nobody counts them. */
  changes: number | null,
  /** Nothing of it has been edited yet. */
  isPristine: boolean,
): SaveView {
  switch (saving.kind) {
    case 'error':
      return {
        words: 'control.studio.save.failed',
        reason: saveFailureKey(saving.error),
        // Trying again would only meet the other version again.
        canRetry: saving.error !== 'revision_conflict' && saving.error !== 'in_trash',
      };
    case 'saving':
    case 'unsaved':
      return { words: isPristine ? null : `control.studio.save.${saving.kind}` };
    case 'saved':
      return { words: isPristine ? null : `control.studio.save.${savedWord(published, changes ?? 0)}` };
  }
}

function savedWord(published: PublishState, changes: number): string {
  if (published === null) return 'saved';
  if (published === 'live') return 'published';
  if (changes === 1) return 'changesOne';
  return changes > 1 ? 'changesMany' : 'unpublished';
}

const diskFailure = /^(ENOSPC|EACCES|EPERM|EROFS|disk_full|disk_write_failed|write_failed)$/i;

/** The reason of a failed save, by the service's code. */
export function saveFailureKey(code: string | undefined): string {
  if (code === 'schema_too_new' || code === 'theme_schema_too_new')
    return 'control.builder.validate.schemaTooNew';
  if (code === 'network') return 'control.te.fail.connection';
  if (code === 'revision_conflict') return 'control.studio.conflict.reason';
  if (code === 'in_trash') return 'control.studio.trashed.reason';
  if (code === 'studio_read_only') return 'control.te.fail.readOnly';
  if (code === 'storage_full') return 'control.te.fail.storageFull';
  return code && diskFailure.test(code) ? 'control.te.fail.diskWrite' : 'control.te.fail.saveRejected';
}
