import { existsSync } from 'node:fs';
import { extname, join } from 'node:path';
import { hashFile } from '../../lib/hashFile.ts';
import { renameFile } from '../../lib/renameFile.ts';
import { fileSize } from './files.ts';
import { deleteFile, type Upload, UploadError } from './uploadToFile.ts';

const MAX_NUMBER = 99;

/** Names that uploads of this moment are about to take. */
const claimed = new Set<string>();

/**
 * Gives an upload its name, or a numbered one when that belongs to another file: what adverts show, now or later,
 * never changes under them. The same file once more takes no more room. Throws an `UploadError` when all are taken.
 */
export async function moveUploadIntoPlace(
  upload: Upload,
  folder: string,
  name: string,
): Promise<{ name: string; inUse: boolean }> {
  for (const candidate of candidates(name)) {
    const path = join(folder, candidate);
    const placed = { name: candidate, inUse: candidate !== name };
    // No wait between question and claim: two uploads at once never get one name.
    if (!claimed.has(path) && !existsSync(path)) {
      claimed.add(path);
      try {
        await renameFile(upload.tmp, path);
        return placed;
      } finally {
        claimed.delete(path);
      }
    }
    if (await isSameFile(path, upload)) {
      await deleteFile(upload.tmp);
      return placed;
    }
  }
  throw new UploadError(409, 'in_use');
}

function* candidates(name: string): Generator<string> {
  yield name;
  const ending = extname(name);
  const start = name.slice(0, name.length - ending.length);
  for (let number = 2; number <= MAX_NUMBER; number++) yield `${start}-${number}${ending}`;
}

async function isSameFile(path: string, { bytes, sha256 }: Upload): Promise<boolean> {
  if ((await fileSize(path)) !== bytes) return false;
  return hashFile(path).then(
    (hash) => hash === sha256,
    () => false,
  );
}
