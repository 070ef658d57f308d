/*
 * Stores each clip in a file of its own and lists them all in an index, whose records are also
 * held in memory. The id of a clip is made from the hash of its bytes, so equal bytes are one
 * clip, and a changed file no longer matches its id. Adding and removing go through one queue and
 * replace the records only once the index is written; the reading methods use the current records
 * without waiting for that queue.
 */
import * as v from 'valibot';
import { clipLimits as limits } from '#common/domain/clipLimits.ts';
import { type ClipRecord, isClipId } from '#common/domain/clips.ts';
import { createFileQueue } from '../../lib/fileQueue.ts';
import { hashFile } from '../../lib/hashFile.ts';
import type { Log } from '../../lib/log.ts';
import { parseWebmClip } from '../probes/parseWebmClip.ts';
import { Refusal, refusalOf } from '../probes/refusal.ts';
import { type ClipStorage, clipIdOf, INDEX_MAX_BYTES, indexText } from './clipFiles.ts';
import type { ClipLibrary } from './contracts.ts';

/** A library whose index can't be read stays as it is, and closed until the next start. */
export async function openClipLibrary(
  storage: ClipStorage,
  log: Pick<Log, 'warn'>,
  now = () => new Date(),
): Promise<ClipLibrary> {
  // Null means that the index can't be used; an empty list is a library without clips.
  let records = await loadIndex(storage, log);
  const inTurn = createFileQueue(log, 'clips');
  const writeFailed = { ok: false, error: 'write_failed' } as const;

  // `add` and `remove` ask here first, so an index that could not be read is never written over.
  function readable(): readonly ClipRecord[] {
    if (!records) throw new Refusal('clip_store_unreadable');
    return records;
  }

  // Hashes the whole file on every call. An unknown id, a failed read and bytes that don't match
  // the id all end as null.
  async function read(id: string): Promise<Buffer | null> {
    const known = records?.some((record) => record.id === id);
    const bytes = known ? await storage.readBytes(id).catch(() => null) : null;
    return bytes && clipIdOf(bytes) === id ? bytes : null;
  }

  /** By clip: whether its file is whole. */
  const checks = new Map<string, Promise<boolean>>();
  async function fileOf(id: string): Promise<string | null> {
    if (!records?.some((record) => record.id === id)) return null;
    const path = storage.pathOf(id);
    const check =
      checks.get(id) ??
      hashFile(path).then(
        (hash) => id === `clip-${hash}`,
        () => false,
      );
    // Stored before it is awaited, so pages that ask at the same time share one hashing of the
    // file.
    checks.set(id, check);
    if (await check) return path;
    // The file may be mended.
    checks.delete(id);
    return null;
  }

  // Must run in the queue: it builds the next index on the records it saw at the start and awaits
  // several times before it replaces them, so a change in between would be lost.
  async function add(bytes: Buffer, name: string): Promise<ClipRecord> {
    const known = readable();
    if (bytes.length === 0 || bytes.length > limits.bytes) throw new Refusal('clip_size');
    if (!isClipName(name)) throw new Refusal('clip_name');
    const metadata = await parseWebmClip(bytes);
    const id = clipIdOf(bytes);
    const same = known.find((record) => record.id === id);
    // A record alone is not enough: its file must still match, or the caller would be told that a
    // damaged clip is stored.
    if (same) {
      if (!(await read(id))) throw new Refusal('clip_missing');
      return same;
    }
    const record: ClipRecord = {
      id,
      name: name.trim(),
      bytes: bytes.length,
      checksum: id.slice('clip-'.length),
      createdAt: now().toISOString(),
      ...metadata,
    };
    const next = [...known, record];
    // Counted with the new clip included. `loadIndex` checks the number and the total bytes again,
    // so an index beyond them would close the library at the next start.
    const fits =
      next.length <= limits.libraryItems &&
      totalBytes(next) <= limits.libraryBytes &&
      Buffer.byteLength(indexText(next)) <= INDEX_MAX_BYTES;
    if (!fits) throw new Refusal('clip_library_full');

    // The file comes before the index. A kill between the two leaves a file without a record, but
    // no record without its file.
    const isNew = await storage.writeBytes(id, bytes);
    try {
      await storage.writeIndex(next);
    } catch (error) {
      // Takes back only a file that this call has created; one that was there before stays.
      if (isNew) await storage.removeBytes(id).catch(() => {});
      throw error;
    }
    records = next;
    return record;
  }

  async function remove(id: string, inUse: ReadonlySet<string>): Promise<void> {
    const known = readable();
    if (!known.some((record) => record.id === id)) throw new Refusal('clip_missing');
    if (inUse.has(id)) throw new Refusal('clip_in_use');
    const next = known.filter((record) => record.id !== id);
    // The other way round than in `add`: the record goes first, so that a failed index write
    // leaves the clip complete.
    await storage.writeIndex(next);
    records = next;
    // Without its record the file is nothing to anybody; one that is playing may stay.
    await storage.removeBytes(id).catch(() => {});
  }

  return {
    list: () => (records ? { ok: true, records } : { ok: false, error: 'clip_store_unreadable' }),
    add: (bytes, name) =>
      inTurn(() => refusalOf(async () => ({ record: await add(bytes, name) })), writeFailed),
    read,
    fileOf,
    remove: (id, inUse) =>
      inTurn(
        () =>
          refusalOf(async () => {
            await remove(id, inUse);
            return {};
          }),
        writeFailed,
      ),
  };
}

/**
 * The length counts the blanks around the name too. `add` stores it trimmed, so what passes here
 * also passes when the index is loaded.
 */
export function isClipName(name: unknown): name is string {
  return typeof name === 'string' && name.trim() !== '' && name.length <= limits.name;
}

function totalBytes(records: readonly ClipRecord[]): number {
  return records.reduce((sum, { bytes }) => sum + bytes, 0);
}

const count = (most: number) => v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(most));
const measure = (most: number) => v.pipe(v.number(), v.gtValue(0), v.maxValue(most));
/**
 * One bad record makes the whole index unusable, as `v.parse` throws. Each id must agree with its
 * checksum, and no id may come twice.
 */
const indexSchema = v.object({
  schemaVersion: v.literal(1),
  records: v.pipe(
    v.array(
      v.pipe(
        v.object({
          id: v.custom<string>(isClipId),
          name: v.custom<string>(isClipName),
          bytes: count(limits.bytes),
          checksum: v.string(),
          createdAt: v.pipe(v.string(), v.isoTimestamp()),
          width: count(limits.width),
          height: count(limits.height),
          durationMs: measure(limits.durationMs),
          fps: measure(limits.fps + 0.01),
          alpha: v.boolean(),
        }),
        v.check(({ id, checksum }) => id === `clip-${checksum}`),
      ),
    ),
    v.maxLength(limits.libraryItems),
    v.check((records) => new Set(records.map(({ id }) => id)).size === records.length),
    v.check((records) => totalBytes(records) <= limits.libraryBytes),
  ),
});

async function loadIndex(
  storage: ClipStorage,
  log: Pick<Log, 'warn'>,
): Promise<readonly ClipRecord[] | null> {
  try {
    const index = await storage.readIndex();
    return index === undefined ? [] : v.parse(indexSchema, index).records;
  } catch (error) {
    log.warn('[clips] the index can not be used', { error: String(error) });
    return null;
  }
}
