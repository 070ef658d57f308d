// One change to the media library, from outside: refused with the first thing that is wrong with it.
import { randomUUID } from 'node:crypto';
import * as v from 'valibot';
import {
  type LibraryItem,
  mediaLibraryLimits as limits,
  type MediaLibrary,
  type MediaLibraryResult,
} from '#common/domain/mediaLibrary.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { isHugePicture } from '../images/isHugePicture.ts';
import { libraryBytes, mediaDetails, readPicture } from './checkMediaLibrary.ts';

/**
 * Applies one save or delete to a media library and answers the next state, or the error that
 * stopped it. `changeMediaLibrary` checks the action's form and revision, hands over to `saveItem`
 * or `deleteItem`, and then measures the result. The state passed in is not changed: a change
 * gives a new object whose revision is one higher, and storing it is left to the caller.
 */
const keys: Readonly<Record<string, readonly string[]>> = {
  save: ['type', 'expectedRevision', 'id', 'name', 'tags', 'dataUrl', 'origin', 'capturedAt'],
  delete: ['type', 'expectedRevision', 'id'],
};

const refuse = (error: string): MediaLibraryResult => ({ ok: false, error });

/** Answers the same state when the picture is in the library already. */
export async function changeMediaLibrary(
  state: MediaLibrary,
  action: unknown,
  now: Date,
): Promise<MediaLibraryResult> {
  // Checked first, so that the comparison with the state's revision below is between whole
  // numbers.
  if (!isRecord(action) || !Number.isSafeInteger(action.expectedRevision)) return refuse('action_invalid');
  const type = String(action.type);
  // `hasOwn` keeps a type such as "toString" from finding something on the object's prototype.
  const allowed = Object.hasOwn(keys, type) ? keys[type] : undefined;
  // Only surplus keys are refused here. Missing ones come to light later: a delete without an id
  // finds no item, and a save without a name fails `mediaDetails`.
  if (!allowed || Object.keys(action).some((key) => !allowed.includes(key))) return refuse('action_invalid');
  // The caller must have seen the latest state. With the library at revision 7, an action that
  // expects 6 is refused, so it can't overwrite a change it doesn't know of.
  if (action.expectedRevision !== state.revision) return refuse('revision_conflict');

  const result = type === 'save' ? await saveItem(state, action, now) : deleteItem(state, action.id);
  return result.ok && libraryBytes(result.state) > limits.bytes ? refuse('library_too_large') : result;
}

function deleteItem(state: MediaLibrary, id: unknown): MediaLibraryResult {
  const gone = state.items.find((item) => item.id === id);
  if (!gone) return refuse('item_missing');
  const items = state.items.filter((item) => item !== gone);
  return { ok: true, state: { ...state, revision: state.revision + 1, items }, itemId: gone.id };
}

async function saveItem(
  state: MediaLibrary,
  action: Readonly<Record<string, unknown>>,
  now: Date,
): Promise<MediaLibraryResult> {
  const details = v.safeParse(mediaDetails, action);
  if (!details.success) return refuse('metadata_invalid');
  const picture = readPicture(action.dataUrl);
  if (!picture.ok) return picture;
  // Runs after `readPicture`, since it needs the decoded bytes.
  if (await isHugePicture(picture.bytes, limits.side)) return refuse('image_invalid');

  // Only an item's latest picture counts. One that was replaced since can be added again as a new
  // item.
  const isSame = (item: LibraryItem) => item.revisions.at(-1)?.checksum === picture.checksum;
  // Without an id the picture itself is looked for; with one, the item to change.
  const known = state.items.find(action.id === undefined ? isSame : ({ id }) => id === action.id);
  if (action.id !== undefined && !known) return refuse('item_missing');
  // The name and tags sent along are dropped here, and the revision stays as it was.
  if (known && action.id === undefined) return { ok: true, state, itemId: known.id };
  if (!known && state.items.length >= limits.items) return refuse('library_full');

  const { name, tags, origin, capturedAt } = details.output;
  // A copy, so the known item stays untouched. Tags are trimmed before the set removes doubles: "
  // a" and "a" become one. `origin` and `capturedAt` are taken only for a new item, the time only
  // together with an origin; later saves can't change them.
  const item: LibraryItem = {
    ...(known ?? { id: `media-${randomUUID()}`, revisions: [] }),
    name: name.trim(),
    tags: [...new Set(tags.map((tag) => tag.trim()))],
    ...(!known && origin && { origin }),
    ...(!known && origin && capturedAt && { capturedAt: new Date(capturedAt).toISOString() }),
  };
  // A new item has no revisions yet, so it gets its first one here. A known item with the same
  // picture skips this and changes only its name and tags.
  if (!isSame(item)) {
    if (item.revisions.length >= limits.revisions) return refuse('revision_limit');
    // A new array instead of a push, because the copy still shares its list with the known item.
    // Numbers run on from 1, as `isMediaLibrary` demands: after two revisions comes 3.
    item.revisions = [
      ...item.revisions,
      {
        revision: item.revisions.length + 1,
        dataUrl: String(action.dataUrl),
        checksum: picture.checksum,
        createdAt: now.toISOString(),
      },
    ];
  }
  const items = known ? state.items.map((old) => (old === known ? item : old)) : [...state.items, item];
  return { ok: true, state: { ...state, revision: state.revision + 1, items }, itemId: item.id };
}
