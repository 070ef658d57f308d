import { rename } from 'node:fs/promises';
import { whenFree } from './whenFree.ts';

/** Moves a file over its target. */
export function renameFile(from: string, to: string): Promise<void> {
  return whenFree(() => rename(from, to));
}
