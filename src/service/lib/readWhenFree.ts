import { readFile } from 'node:fs/promises';
import { whenFree } from './whenFree.ts';

/** The file's text. */
export async function readWhenFree(path: string): Promise<string> {
  return (await readBytesWhenFree(path)).toString('utf8');
}

export function readBytesWhenFree(path: string): Promise<Buffer> {
  return whenFree(() => readFile(path));
}
