/*
 * Tries the media library on real files in temporary folders: saving, deleting, refusals, a
 * failing write, damaged files and the choice of pictures for a bundle. `openLibrary` gives a
 * store with two helpers, one that reads the state and one that saves a picture at the current
 * revision. Opening the path of an earlier store again stands for the next start of the service.
 */
import { writeFileSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { type LibraryItem, mediaLibraryLimits } from '#common/domain/mediaLibrary.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { jsonFileStorage } from '../../lib/jsonFileStorage.ts';
import { mediaItemsForOverlays } from './checkMediaLibrary.ts';
import { openMediaLibrary } from './openMediaLibrary.ts';

const log = { warn: () => {} };

/**
 * Gives a PNG of one colour as a data URL. Another red means other bytes, and so another picture
 * for the library; the same red gives the one it already has.
 */
async function picture(red: number, width = 2): Promise<string> {
  const background = { r: red, g: 0, b: 0 };
  const bytes = await sharp({ create: { width, height: 2, channels: 3, background } })
    .png()
    .toBuffer();
  return `data:image/png;base64,${bytes.toString('base64')}`;
}
const [red, black] = await Promise.all([picture(255), picture(0)]);

async function openLibrary(path = join(tempFolder(), 'media-library.json')) {
  const storage = jsonFileStorage(path, { maxBytes: mediaLibraryLimits.bytes });
  const store = await openMediaLibrary(storage, log);
  const state = () => {
    const answer = store.get();
    if (!answer.ok) throw new Error(answer.error);
    return answer.state;
  };
  // The patch comes last, so a test can replace any field, `expectedRevision` too. The revision is
  // read at the moment of the call: two saves started without waiting carry the same one.
  const save = (patch: object = {}) =>
    store.apply({
      type: 'save',
      expectedRevision: state().revision,
      name: 'Car',
      tags: [],
      dataUrl: red,
      ...patch,
    });
  return { path, storage, store, state, save };
}

test('keeps each picture once, with its history, and finds all of it at the next start', async () => {
  const { path, state, save, store } = await openLibrary();
  const capturedAt = '2026-05-01T10:00:00+02:00';
  const shot = await save({ name: ' Grid ', tags: ['a', ' a ', 'b'], origin: 'simShot', capturedAt });
  const id = shot.ok ? shot.itemId : '';
  // The same bytes under another name lead to the item that is there, and the library stays at
  // revision 1.
  expect(await save({ name: 'Again' })).toMatchObject({ ok: true, itemId: id, state: { revision: 1 } });
  await save({ id, dataUrl: black });
  // A new name with the same picture raises the library to revision 3, but the item's own history
  // stays at two pictures.
  await save({ id, dataUrl: black, name: 'Renamed' });

  const [item] = state().items;
  expect(state().revision).toBe(3);
  // The tags are empty because the later saves sent an empty list, while origin and time stay, as
  // those saves left them out. 10:00 at +02:00 is kept as 08:00 in UTC.
  expect(item).toMatchObject({
    name: 'Renamed',
    tags: [],
    origin: 'simShot',
    capturedAt: '2026-05-01T08:00:00.000Z',
  });
  expect(item?.revisions.map(({ revision, dataUrl }) => [revision, dataUrl])).toEqual([
    [1, red],
    [2, black],
  ]);

  expect((await openLibrary(path)).state()).toEqual(state());
  expect(await store.apply({ type: 'delete', expectedRevision: 3, id })).toMatchObject({
    ok: true,
    itemId: id,
  });
  // A delete counts as a change: the empty library goes on at revision 4 and doesn't start again
  // at 0.
  expect((await openLibrary(path)).state()).toEqual({ schemaVersion: 1, revision: 4, items: [] });
});

// Some rows hold two mistakes, which fixes the order of the checks. An old revision with a blank
// name is a conflict, so the revision comes before the metadata; a blank tag with an empty picture
// is a metadata error; false PNG bytes are noticed before the unknown item.
test.each([
  ['a foreign key', { revisions: [] }, 'action_invalid'],
  ['another type', { type: 'toString' }, 'action_invalid'],
  ['no revision', { expectedRevision: '1' }, 'action_invalid'],
  ['an old revision', { expectedRevision: 0, name: '' }, 'revision_conflict'],
  ['a blank tag', { tags: ['a', ' '], dataUrl: '' }, 'metadata_invalid'],
  ['a blank name', { name: ' ' }, 'metadata_invalid'],
  ['an unknown origin', { origin: 'web' }, 'metadata_invalid'],
  ['an address', { dataUrl: 'https://example.org/a.png' }, 'image_invalid'],
  [
    'a text that says PNG',
    { dataUrl: 'data:image/png;base64,aGVsbG8gd29ybGQ=', id: 'media-x' },
    'asset_magic_mismatch',
  ],
  ['an unknown item', { id: 'media-x' }, 'item_missing'],
])('refuses %s with the first thing that is wrong, and changes nothing', async (_name, patch, error) => {
  const { save, state } = await openLibrary();
  // Brings the library to revision 1, so that `expectedRevision: 0` is an old one.
  await save();
  const before = state();
  expect(await save(patch)).toEqual({ ok: false, error });
  // `toBe` asks for the very same object: a refused action must not even put an equal copy in its
  // place.
  expect(state()).toBe(before);
});

test('refuses a small file that holds a picture of 60,000 pixels', async () => {
  const { save } = await openLibrary();
  const bytes = Buffer.from(red.split(',')[1] ?? '', 'base64');
  // A PNG keeps its width at byte 16 and its height at byte 20, each as four bytes with the
  // highest first. The file stays as small as before but now announces 60,000 by 60,000 pixels.
  bytes.writeUInt32BE(60_000, 16);
  bytes.writeUInt32BE(60_000, 20);
  const dataUrl = `data:image/png;base64,${bytes.toString('base64')}`;
  expect(await save({ dataUrl })).toEqual({ ok: false, error: 'image_invalid' });
});

test('two that change the library at once do not undo each other', async () => {
  const { save, state } = await openLibrary();
  // Both saves are built at revision 0. They are applied in turn, so the first makes revision 1
  // and the second no longer fits.
  const results = await Promise.all([save(), save({ dataUrl: black })]);
  expect(results[1]).toEqual({ ok: false, error: 'revision_conflict' });
  expect(state().items).toHaveLength(1);
});

test('a full disk costs the change, not the library', async () => {
  const { path, storage, save } = await openLibrary();
  await save();
  const full = { ...storage, write: () => Promise.reject(new Error('ENOSPC')) };
  const store = await openMediaLibrary(full, log);
  const action = { type: 'save', expectedRevision: 1, name: 'B', tags: [], dataUrl: black };
  expect(await store.apply(action)).toEqual({ ok: false, error: 'write_failed' });
  // The new state takes over only after it has been written, so a failed write leaves revision 1
  // in memory as well as on disk.
  expect(store.get()).toMatchObject({ ok: true, state: { revision: 1 } });
  expect((await openLibrary(path)).state().items).toHaveLength(1);
});

test.each([
  ['is no JSON', () => '{"schemaVersion":1,'],
  ['skips a revision', (text: string) => text.replace('"revision":2,"dataUrl"', '"revision":3,"dataUrl"')],
  ['holds a changed picture', (text: string) => text.replace(/"checksum":"./, '"checksum":"x')],
  ['is too large', (text: string) => text.padEnd(mediaLibraryLimits.bytes + 1)],
])('leaves a file alone that %s', async (_name, damage) => {
  const { path, save, state } = await openLibrary();
  await save();
  // Gives the item a second picture, so its history reads 1, 2; one of the damages turns that into
  // 1, 3.
  await save({ id: state().items[0]?.id, dataUrl: black });
  const damaged = damage(await readFile(path, 'utf8'));
  writeFileSync(path, damaged);
  const store = await openMediaLibrary(jsonFileStorage(path, { maxBytes: mediaLibraryLimits.bytes }), log);
  expect(store.get()).toEqual({ ok: false, error: 'store_unreadable' });
  // Even an action that makes no sense gets this answer, because a closed library doesn't look at
  // the action.
  expect(await store.apply({})).toEqual({ ok: false, error: 'store_unreadable' });
  expect((await readFile(path, 'utf8')) === damaged).toBe(true);
});

test('gives a bundle the pictures that its graphics use', async () => {
  const { save, state } = await openLibrary();
  await save();
  await save({ dataUrl: black });
  const [first, second] = state().items as [LibraryItem, LibraryItem];
  // Has the id of `first` but another name, and stands later in the list.
  const delivered = { ...first, name: 'Delivered' };
  const overlays = [{ assets: [{ id: 'a', dataUrl: red }] }, {}];
  // Only the red picture is used, so `second` is left out. Of two items with the same id the later
  // one is taken, and an overlay without assets does no harm.
  expect(mediaItemsForOverlays(overlays, [first, second, delivered])).toEqual({
    ok: true,
    items: [delivered],
  });
  const broken = { ...first, name: '' };
  expect(mediaItemsForOverlays(overlays, [broken])).toEqual({ ok: false, error: 'media_library_invalid' });
});
