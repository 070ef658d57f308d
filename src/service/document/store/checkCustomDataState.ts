// Whether a file, or a change, holds tables that the show can go on with.

import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import type { CustomDataState } from '#common/document/data/customDataState.ts';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { type CollectionsFault, validateCollections } from '#common/document/data/validateCollections.ts';
import { isDeeper, MAX_DOCUMENT_DEPTH } from '#common/document/isDeeper.ts';
import { validateAssetDataUrl } from '#common/document/validateAssetDataUrl.ts';
import { hasOnly } from '#common/lib/hasOnly.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';

const stateKeys = ['schemaVersion', 'revision', 'draft', 'live', 'previous'];
/** Earlier versions held the same, with fewer kinds of fields. */
const olderVersions: readonly unknown[] = [1, 2, 3];

/** What the file of a league holds. Throws when that can't be used. */
export function readCustomDataState(document: unknown): CustomDataState {
  const state =
    isRecord(document) && olderVersions.includes(document.schemaVersion)
      ? { ...document, schemaVersion: 4 }
      : document;
  const fault = validateCustomDataState(state);
  if (fault) throw new Error(`${fault.error} at "${fault.path}"`);
  const valid = state as CustomDataState;
  for (const tables of [valid.draft, valid.live.collections, valid.previous?.collections ?? []])
    if (!customImagesValid(tables)) throw new Error('image_invalid');
  return valid;
}

/** The first fault; null for a valid state. */
export function validateCustomDataState(state: unknown): CollectionsFault | null {
  if (
    !isRecord(state) ||
    state.schemaVersion !== 4 ||
    !isRevision(state.revision) ||
    !hasOnly(state, stateKeys)
  )
    return { error: 'state_invalid', path: '' };
  const { revision, draft, live, previous } = state;
  return (
    validateCollections(draft, false) ??
    snapshotFault('live', live, revision) ??
    (previous === null ? null : snapshotFault('previous', previous, revision)) ??
    sizeFault(state as unknown as CustomDataState)
  );
}

function snapshotFault(path: string, snapshot: unknown, newest: number): CollectionsFault | null {
  if (
    !isRecord(snapshot) ||
    !hasOnly(snapshot, ['revision', 'collections']) ||
    !isRevision(snapshot.revision) ||
    snapshot.revision > newest
  )
    return { error: 'snapshot_invalid', path };
  const fault = validateCollections(snapshot.collections, false);
  return fault && { ...fault, path: `${path}.${fault.path}` };
}

/** Tables that the file or the pages could not take. Their own check has passed. */
export function sizeFault({ draft, live, previous, ...rest }: CustomDataState): CollectionsFault | null {
  const fields = [...draft, ...live.collections, ...(previous?.collections ?? [])].flatMap(
    (collection) => collection.fields,
  );
  // A formula of a newer version may hold anything, but messages to pages can't nest without end.
  if (fields.some(({ calculation }) => isDeeper(calculation, MAX_DOCUMENT_DEPTH)))
    return { error: 'collections_invalid', path: '' };
  const bytes = Buffer.byteLength(JSON.stringify({ ...rest, draft, live, previous }));
  return bytes > customDataLimits.storeBytes ? { error: 'data_too_large', path: '' } : null;
}

export function isRevision(value: unknown): value is number {
  return isWholeWithin(value, 0);
}

/** The tables' own check knows the form of a picture's text; this one looks at the picture. */
export function customImagesValid(collections: readonly CustomDataCollection[]): boolean {
  return collections.every(({ fields, rows }) =>
    fields
      .filter(({ type }) => type === 'image')
      .every(({ id, defaultValue }) =>
        [defaultValue, ...Object.values(rows).map((row) => row[id])].every(
          (image) => (image ?? null) === null || validateAssetDataUrl(image).ok,
        ),
      ),
  );
}
