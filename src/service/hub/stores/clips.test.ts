/*
 * Tests the clip library, its folder and the packs for bundles together, on real files in
 * temporary folders. The media files are made in memory by `webm`, each with the one property that
 * a test is about. Opening a second library on the same folder plays the part of a restart, and
 * replacing single storage methods that of a failing disk.
 */
import { readdirSync, rmSync, writeFileSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { clipLimits } from '#common/domain/clipLimits.ts';
import type { ClipRecord } from '#common/domain/clips.ts';
import { element, soundTrack, webm } from '../../../../tests/lib/mediaFiles.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { type ClipStorage, clipFileStorage, clipIdOf } from './clipFiles.ts';
import { buildClipPack, validateClipPack } from './clipPack.ts';
import { openClipLibrary } from './openClipLibrary.ts';

const log = { warn: () => {} };
/**
 * These two differ in their bytes and therefore in their ids; both are valid clips.
 */
const clip = webm({ alpha: 1 });
const other = webm();
const none = new Set<string>();

/**
 * `patch` replaces single methods of the storage, while the others go on working on the real
 * folder.
 */
async function openLibrary(folder = tempFolder(), patch: Partial<ClipStorage> = {}) {
  return { folder, library: await openClipLibrary({ ...clipFileStorage(folder), ...patch }, log) };
}

async function added(
  library: Awaited<ReturnType<typeof openClipLibrary>>,
  bytes: Buffer,
): Promise<ClipRecord> {
  const result = await library.add(bytes, 'Clip');
  // Throws instead of expecting, which also narrows the type so that `record` can be returned.
  if (!result.ok) throw new Error(result.error);
  return result.record;
}

test('stores a clip once, whatever it is called, and finds it at the next start', async () => {
  const { folder, library } = await openLibrary();
  const record = await added(library, clip);
  expect(record).toMatchObject({
    name: 'Clip',
    width: 640,
    height: 360,
    durationMs: 2000,
    fps: 50,
    alpha: true,
  });
  // The first record comes back unchanged, so the clip is still called "Clip".
  expect(await library.add(clip, 'Another name')).toEqual({ ok: true, record });
  await added(library, other);

  const { library: reopened } = await openLibrary(folder);
  // The second library knows the clips only from the folder, so this shows that the index was
  // written and reads back the same.
  expect(reopened.list()).toEqual(library.list());
  expect(await reopened.read(record.id)).toEqual(clip);
  // The set holds the ids in use. Being in it is what stops the removal; the next call, with an
  // empty set, goes through.
  expect(await reopened.remove(record.id, new Set([record.id]))).toEqual({ ok: false, error: 'clip_in_use' });
  expect(await reopened.remove(record.id, none)).toEqual({ ok: true });
  expect(await reopened.remove(record.id, none)).toEqual({ ok: false, error: 'clip_missing' });
  // The removed clip's file is gone, while the other clip and the index stay.
  expect(readdirSync(folder).sort()).toEqual([`${clipIdOf(other)}.webm`, 'index.json']);
});

// Each row gives a name, the bytes and the error expected. Limits are passed by as little as
// possible where they are known, such as one byte or one millisecond.
test.each([
  ['nothing', Buffer.alloc(0), 'clip_size'],
  ['a file one byte too large', Buffer.alloc(clipLimits.bytes + 1), 'clip_size'],
  ['a text', Buffer.from('<svg/>'), 'clip_container'],
  ['Matroska', webm({ docType: 'matroska' }), 'clip_container'],
  [
    'a live recording',
    webm({
      segment: (...parts) => Buffer.concat([Buffer.from('18538067ff', 'hex'), ...(parts as Buffer[])]),
    }),
    'clip_streaming',
  ],
  [
    'countless tiny parts',
    webm({ tracks: Array.from({ length: 9000 }, () => element(0xec)) }),
    'clip_container',
  ],
  ['a clip without pictures', webm({ pictures: [] }), 'clip_empty'],
  ['a clip without a length', webm({ duration: null }), 'clip_metadata'],
  ['a clip with sound', webm({ tracks: soundTrack, codec: 'V_VP8' }), 'clip_silent_video_only'],
  ['VP8', webm({ codec: 'V_VP8' }), 'clip_vp9_only'],
  ['a clip of 60,000 pixels', webm({ width: 60_000, duration: 99_000 }), 'clip_dimensions'],
  ['a long clip', webm({ duration: clipLimits.durationMs + 1, frame: 1 }), 'clip_duration'],
  ['a clip of no time', webm({ duration: 0.4 }), 'clip_duration'],
  ['too many pictures a second', webm({ frame: 16_000_000 }), 'clip_frame_rate'],
])('refuses %s', async (_name, bytes, error) => {
  const { folder, library } = await openLibrary();
  expect(await library.add(bytes, 'Clip')).toEqual({ ok: false, error });
  // A refused clip must leave nothing behind, not even an index.
  expect(readdirSync(folder)).toEqual([]);
});

test('takes the 60 pictures a second that whole nanoseconds give', async () => {
  const { library } = await openLibrary();
  // 1,000,000,000 / 16,666,666 is about 60.0000024, a trace above 60. A strict comparison with 60
  // would refuse it, while the 62.5 that 16,000,000 gives must be refused.
  expect(await library.add(webm({ frame: 16_666_666 }), 'Clip')).toMatchObject({
    ok: true,
    record: { fps: 60 },
  });
  // The clip itself is valid, so the blank name is the only reason left.
  expect(await library.add(other, ' ')).toEqual({ ok: false, error: 'clip_name' });
});

test('a full disk leaves no clip without a record, and no record without its clip', async () => {
  const { folder, library } = await openLibrary();
  const record = await added(library, clip);
  const before = readdirSync(folder);
  // Only the index fails to be written; clip files can still be stored and removed. That is the
  // case in which the two could come apart.
  const writeIndex = () => Promise.reject(new Error('ENOSPC'));
  const { library: full } = await openLibrary(folder, { writeIndex });
  expect(await full.add(other, 'Other')).toEqual({ ok: false, error: 'write_failed' });
  expect(await full.remove(record.id, none)).toEqual({ ok: false, error: 'write_failed' });
  // The failed add left no file of the other clip, and the failed removal didn't cost the first
  // one its file.
  expect(readdirSync(folder)).toEqual(before);
  // What the library holds in memory must not run ahead of the index either.
  expect(full.list()).toEqual(library.list());
  expect(await full.read(record.id)).toEqual(clip);
});

test('lets pages play a clip only from a whole file', async () => {
  const { folder, library } = await openLibrary();
  const { id } = await added(library, clip);
  const file = join(folder, `${id}.webm`);
  // The file is there under the right name but lacks its first byte, so its content no longer fits
  // its id.
  writeFileSync(file, clip.subarray(1));
  expect([await library.fileOf(id), await library.fileOf(clipIdOf(other))]).toEqual([null, null]);
  // With the bytes back the clip plays again: the earlier refusal must not be remembered. Two
  // requests at once both get the path.
  writeFileSync(file, clip);
  expect(await Promise.all([library.fileOf(id), library.fileOf(id)])).toEqual([file, file]);
});

test('never writes an index that it could not read again', async () => {
  const { folder, library } = await openLibrary();
  // Each of these characters takes six bytes.
  const name = `a${'\u0001'.repeat(clipLimits.name - 2)}b`;
  let result = await library.add(clip, name);
  // Each width gives different bytes and so a new clip, until the first refusal ends the loop.
  // Long names make the index grow quickly.
  for (let width = 1; result.ok; width++) result = await library.add(webm({ width }), name);
  expect(result).toEqual({ ok: false, error: 'clip_library_full' });
  // The point of the test: after the refusal, the index on disk can still be read and names the
  // same clips.
  expect((await openLibrary(folder)).library.list()).toEqual(library.list());
});

test('closes when its index is damaged, and leaves it as it is', async () => {
  const { folder, library } = await openLibrary();
  const { id } = await added(library, clip);
  const index = join(folder, 'index.json');
  // The text stays valid JSON; only a value in it is impossible. So this tests the check of the
  // records, not that of the syntax.
  const damaged = (await readFile(index, 'utf8')).replace('"width":640', '"width":0');
  writeFileSync(index, damaged);
  const { library: closed } = await openLibrary(folder);
  const unreadable = { ok: false, error: 'clip_store_unreadable' };
  expect([closed.list(), await closed.add(other, 'B'), await closed.remove(id, none)]).toEqual([
    unreadable,
    unreadable,
    unreadable,
  ]);
  // Reading has no error to give, so a closed library answers null.
  expect(await closed.read(id)).toBeNull();
  // The damaged index must not be replaced by a new one, which would lose the records that are
  // still in it.
  expect(await readFile(index, 'utf8')).toBe(damaged);
});

test('packs the clips that graphics play, and takes only whole packs', async () => {
  const { folder, library } = await openLibrary();
  const { id } = await added(library, clip);
  const play = (clipId: string) => ({ type: 'image', animation: { id: clipId, playback: 'loop' } });
  // The clip sits inside a stack, so it is found only if nested elements are searched as well.
  const overlays = [{ elements: [{ type: 'stack', children: [play(id)] }] }];
  const pack = await buildClipPack(overlays, library, []);
  if (!pack.ok) throw new Error(pack.error);
  const [entry] = pack.clips;
  // Five characters, "clip-", stand before the checksum in an id.
  expect(entry).toEqual({ id, name: 'Clip', checksum: id.slice(5), dataBase64: clip.toString('base64') });
  expect(await validateClipPack(pack.clips, overlays)).toEqual(pack);
  expect(await validateClipPack(undefined, [])).toEqual({ ok: true, clips: [] });

  const checksum = clipIdOf(other).slice(5);
  // Each case breaks one rule. In the first the checksum no longer fits the id. The space in the
  // second decodes to the same bytes but doesn't come back when they are encoded. In the third, id
  // and checksum fit each other but belong to the other clip's bytes.
  const broken: [unknown, string][] = [
    [[{ ...entry, checksum }], 'clip_pack_invalid'],
    [[{ ...entry, dataBase64: `${entry?.dataBase64} ` }], 'clip_pack_invalid'],
    [[{ ...entry, id: `clip-${checksum}`, checksum }], 'clip_checksum'],
    [[entry, entry], 'clip_duplicate'],
    [[], 'clip_missing'],
  ];
  for (const [clips, error] of broken) {
    expect(await validateClipPack(clips, overlays)).toEqual({ ok: false, error });
  }

  // The record stays in the library while its file is gone. Without delivered clips the pack
  // fails; with them, the same pack comes out as before.
  rmSync(join(folder, `${id}.webm`));
  expect(await buildClipPack(overlays, library, [])).toEqual({ ok: false, error: 'clip_missing' });
  expect(await buildClipPack(overlays, library, pack.clips)).toEqual(pack);
});
