import { open } from 'node:fs/promises';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';

export const MOST_FILE_BYTES = 16_777_216;

/** The whole file. Rejects one that is empty, too large or no plain file, or that somebody writes meanwhile. */
export async function readStableFile(path: string, mostBytes: number): Promise<Uint8Array> {
  if (!isWholeWithin(mostBytes, 1, MOST_FILE_BYTES)) throw new Error('Invalid Rally file limit');
  const bytes = await readUnchanged(path, mostBytes).catch(() => null);
  if (!bytes) throw new Error('Choose a stable, nonempty regular file within the Rally file size limit');
  return bytes;
}

async function readUnchanged(path: string, mostBytes: number): Promise<Uint8Array | null> {
  await using file = await open(path, 'r');
  const before = await file.stat({ bigint: true });
  const size = Number(before.size);
  if (!before.isFile() || !isWholeWithin(size, 1, mostBytes)) return null;
  // One byte more shows that it has grown.
  const buffer = Buffer.alloc(size + 1);
  let length = 0;
  while (length < buffer.length) {
    const { bytesRead } = await file.read(buffer, length, buffer.length - length, length);
    if (bytesRead === 0) break;
    length += bytesRead;
  }
  const after = await file.stat({ bigint: true });
  const isSame =
    length === size &&
    after.size === before.size &&
    after.mtimeNs === before.mtimeNs &&
    after.ctimeNs === before.ctimeNs;
  return isSame ? buffer.subarray(0, size) : null;
}
