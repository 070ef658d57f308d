import { randomUUID } from 'node:crypto';
import { mkdir, open } from 'node:fs/promises';
import { dirname } from 'node:path';
import { removeFile } from './removeFile.ts';
import { renameFile } from './renameFile.ts';

/** Whole, or in pieces that are written one after another. */
export type FileData = string | Uint8Array | Iterable<string>;

/**
 * Writes a file so that every reader, also after a crash, finds the old content or the new one, whole.
 * Creates the folder. Throws when it fails, and leaves the old file as it was.
 * Give a fixed temporary path only when no two writes of the file can overlap.
 */
export async function writeFileAtomic(
  path: string,
  data: FileData,
  temporaryPath = `${path}.${randomUUID()}.tmp`,
): Promise<void> {
  const putInPlace = await writeBeside(path, data, temporaryPath);
  await putInPlace();
}

/** The first half of it: the new content is on disk, and takes the place of the old one with a call of what this answers. */
export async function writeBeside(
  path: string,
  data: FileData,
  temporaryPath: string,
): Promise<() => Promise<void>> {
  async function orClear(work: Promise<void>) {
    try {
      await work;
    } catch (error) {
      await removeFile(temporaryPath).catch(() => {});
      throw error;
    }
  }
  await mkdir(dirname(path), { recursive: true });
  await orClear(writeFlushed(temporaryPath, data));
  return () => orClear(renameFile(temporaryPath, path));
}

/** Writes a file and waits until the disk has it. `mode`: who may use one that is new. */
export async function writeFlushed(path: string, data: FileData, mode?: number): Promise<void> {
  const file = await open(path, 'w', mode);
  try {
    await file.writeFile(data);
    await file.sync();
  } finally {
    await file.close();
  }
}
