import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { removeFile } from './removeFile.ts';

/** Deletes what a killed process left of the files that it was writing. Only for a time when nothing writes there. */
export async function deleteBrokenWrites(folder: string): Promise<void> {
  const names = await readdir(folder).catch(() => []);
  const broken = names.filter((name) => /[.-][\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}\.tmp$/.test(name));
  // One that can't be deleted now goes at the next start.
  await Promise.allSettled(broken.map((name) => removeFile(join(folder, name))));
}
