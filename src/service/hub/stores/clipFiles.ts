// The clip folder: one file a clip, named after its content, and an index of them.
import { hash } from 'node:crypto';
import { readdir, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { clipLimits } from '#common/domain/clipLimits.ts';
import { type ClipRecord, isClipId } from '#common/domain/clips.ts';
import { readBytesWhenFree } from '../../lib/readWhenFree.ts';
import { removeFile } from '../../lib/removeFile.ts';
import { writeFileAtomic } from '../../lib/writeFileAtomic.ts';
import { Refusal } from '../probes/refusal.ts';

/**
 * Reads and writes clips and their index in one folder, with paths made from ids that passed
 * `isClipId`. Reads go through `readBounded`, which looks at the size first and tells a missing
 * file from other failures. `writeBytes` doesn't compare new bytes with their id, so the caller
 * must pass the one that `clipIdOf` gives for them. Clips and index are written separately;
 * keeping the two in step is up to the caller.
 */
export interface ClipStorage {
  /** Throws for what is no clip id. */
  pathOf(id: string): string;
  /** Undefined without one. */
  readIndex(): Promise<unknown>;
  writeIndex(records: readonly ClipRecord[]): Promise<void>;
  /** Null without such a file. */
  readBytes(id: string): Promise<Buffer | null>;
  /** False when the same clip is there already. */
  writeBytes(id: string, bytes: Buffer): Promise<boolean>;
  removeBytes(id: string): Promise<void>;
}

/** A larger index is not read. */
export const INDEX_MAX_BYTES = 65_536;

/**
 * The very text that `writeIndex` stores, so its length in bytes can be held against
 * `INDEX_MAX_BYTES` beforehand.
 */
export function indexText(records: readonly ClipRecord[]): string {
  return JSON.stringify({ schemaVersion: 1, records });
}

/**
 * Equal bytes give equal ids, which is how a clip is found to be there already and how damage to
 * its file shows.
 */
export function clipIdOf(bytes: Buffer): string {
  return `clip-${hash('sha256', bytes)}`;
}

/** Failures are a `Refusal` or the file system's own. */
export function clipFileStorage(folder: string): ClipStorage {
  const index = join(folder, 'index.json');

  function pathOf(id: string): string {
    // Tested before the id becomes part of a path.
    if (!isClipId(id)) throw new Refusal('clip_id');
    return join(folder, `${id}.webm`);
  }

  return {
    pathOf,
    async readIndex() {
      const bytes = await readBounded(index, INDEX_MAX_BYTES);
      // Even an empty buffer is truthy, so only a missing file gives undefined. Text that isn't
      // JSON makes this throw.
      return bytes ? JSON.parse(bytes.toString('utf8')) : undefined;
    },
    writeIndex: (records) => writeFileAtomic(index, indexText(records)),
    // `async` turns the throw of `pathOf` into a rejected promise.
    readBytes: async (id) => readBounded(pathOf(id), clipLimits.bytes),
    async writeBytes(id, bytes) {
      const path = pathOf(id);
      // Null means that there is no file yet. Any other failure, such as a file over the limit,
      // becomes an empty buffer, whose hash doesn't fit the id: the answer is then `clip_corrupt`
      // and the file isn't overwritten.
      const known = await readBounded(path, clipLimits.bytes).catch(() => Buffer.alloc(0));
      if (known) {
        if (clipIdOf(known) !== id) throw new Refusal('clip_corrupt');
        return false;
      }
      // Filling the folder exactly to the limit is allowed.
      if ((await storedBytes(folder)) + bytes.length > clipLimits.libraryBytes) {
        throw new Refusal('clip_library_full');
      }
      await writeFileAtomic(path, bytes);
      return true;
    },
    removeBytes: async (id) => removeFile(pathOf(id)),
  };
}

async function readBounded(path: string, maxBytes: number): Promise<Buffer | null> {
  try {
    // The size is asked for first, so that a file over the limit is never loaded.
    if ((await stat(path)).size > maxBytes) throw new Refusal('clip_size');
    return await readBytesWhenFree(path);
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return null;
    throw error;
  }
}

async function storedBytes(folder: string): Promise<number> {
  // A folder that can't be listed, for instance because it doesn't exist yet, counts as empty.
  const names = await readdir(folder).catch(() => []);
  // The index and other files don't count. Clips do even when no record names them, as they take
  // up room all the same.
  const clips = names.filter((name) => name.endsWith('.webm') && isClipId(name.slice(0, -'.webm'.length)));
  const files = await Promise.all(clips.map((name) => stat(join(folder, name))));
  return files.reduce((sum, { size }) => sum + size, 0);
}
