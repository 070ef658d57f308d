/*
 * Reads files through `whenFree`, handing it `forMs` as given; the text is the same bytes decoded
 * as UTF-8.
 */
import { readFile } from 'node:fs/promises';
import { whenFree } from './whenFree.ts';

/** The file's text. */
export async function readWhenFree(path: string, forMs?: number): Promise<string> {
  return (await readBytesWhenFree(path, forMs)).toString('utf8');
}

export function readBytesWhenFree(path: string, forMs?: number): Promise<Buffer> {
  return whenFree(() => readFile(path), forMs);
}
