// One change to a league's tables, from outside: refused with the first thing that is wrong with it.

import type {
  CustomDataAction,
  CustomDataResult,
  CustomDataState,
} from '#common/document/data/customDataState.ts';
import { customFieldRefs } from '#common/document/data/customFieldRefs.ts';
import { isFieldLost } from '#common/document/data/isFieldLost.ts';
import { validateCollections } from '#common/document/data/validateCollections.ts';
import { customFieldKey } from '#common/domain/data/customFields.ts';
import { hasOnly } from '#common/lib/hasOnly.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { customImagesValid, isRevision, sizeFault } from './checkCustomDataState.ts';

/** `documents`: the graphics whose fields must stay as they are. The state given is valid. */
export function applyCustomDataAction(
  state: CustomDataState,
  action: unknown,
  documents: unknown,
): CustomDataResult {
  const refuse = (error: string) => ({ ok: false, error }) as const;
  if (!isCustomDataAction(action)) return refuse('action_invalid');
  if (action.expectedRevision !== state.revision) return refuse('revision_conflict');
  if (state.revision === Number.MAX_SAFE_INTEGER) return refuse('revision_exhausted');
  if (action.type === 'restore' && !state.previous) return refuse('no_previous_revision');

  // Committed and restored tables were checked when they were staged.
  const fault = action.type === 'stage' ? validateCollections(action.collections, false) : null;
  if (fault) return { ok: false, ...fault };
  const next = nextState(state, action);
  const tooLarge = sizeFault(next);
  if (tooLarge) return { ok: false, ...tooLarge };

  const shown = action.type === 'stage' ? next.draft : next.live.collections;
  const before = [state.draft, state.live.collections];
  const isLost = customFieldRefs(documents).some((ref) =>
    isFieldLost({ scope: ref.scope, field: customFieldKey(ref) }, before, shown),
  );
  if (isLost) return refuse('field_in_use');
  if (action.type === 'stage' && !customImagesValid(next.draft)) return refuse('image_invalid');
  return { ok: true, state: next };
}

function nextState(state: CustomDataState, action: CustomDataAction): CustomDataState {
  const revision = state.revision + 1;
  if (action.type === 'stage') return { ...state, revision, draft: action.collections };
  // The draft stays: a restore takes back what is on air, and a second one brings it again.
  const shown = action.type === 'commit' ? state.draft : (state.previous?.collections ?? []);
  return { ...state, revision, live: { revision, collections: [...shown] }, previous: state.live };
}

function isCustomDataAction(value: unknown): value is CustomDataAction {
  if (!isRecord(value) || !isRevision(value.expectedRevision)) return false;
  const { type } = value;
  if (type === 'stage') return hasOnly(value, ['type', 'expectedRevision', 'collections']);
  return (type === 'commit' || type === 'restore') && hasOnly(value, ['type', 'expectedRevision']);
}
