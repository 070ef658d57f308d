import { rm } from 'node:fs/promises';
import { whenFree } from './whenFree.ts';

/** Deletes a file, if there is one. */
export function removeFile(path: string): Promise<void> {
  return whenFree(() => rm(path, { force: true }));
}
