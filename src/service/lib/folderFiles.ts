// The files of one folder, told apart by their names: "report-12-2.json", "laps-12-2.ndjson".
import { mkdir, readdir, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { readBytesWhenFree } from './readWhenFree.ts';
import { removeFile } from './removeFile.ts';
import { setAside } from './setAside.ts';

/** Creates the folder and deletes what a write that was broken off left behind. */
export async function prepareFolder(folder: string, prefix: string): Promise<void> {
  await mkdir(folder, { recursive: true });
  for (const name of await readdir(folder)) {
    if (name.startsWith(prefix) && name.endsWith('.tmp')) await removeFile(join(folder, name));
  }
}

/** Paths, the last written first. */
export async function newestFirst(folder: string, pattern: RegExp): Promise<string[]> {
  const names = (await readdir(folder)).filter((name) => pattern.test(name));
  const files = await Promise.all(
    names.map(async (name) => {
      const path = join(folder, name);
      return { path, writtenAt: (await stat(path)).mtimeMs };
    }),
  );
  return files.sort((a, b) => b.writtenAt - a.writtenAt).map((file) => file.path);
}

/** Deletes the oldest files of a kind, and the oldest of its damaged ones. */
export async function pruneFiles(folder: string, prefix: string, keep: number): Promise<void> {
  for (const pattern of [new RegExp(`^${prefix}[^.]*\\.\\w+$`), new RegExp(`^${prefix}.*\\.bad$`)]) {
    const old = (await newestFirst(folder, pattern)).slice(keep);
    for (const path of old) await removeFile(path);
  }
}

/**
 * What a file holds, by default as JSON; null without one. A damaged file, or one that fails the check, becomes
 * "<path>.bad", so that the next write does not destroy it.
 */
export async function readChecked<T>(
  path: string,
  isValid: (value: unknown) => value is T,
  decode: (bytes: Buffer) => unknown = parseJson,
): Promise<T | null> {
  const bytes = await readOrSetAside(path);
  if (bytes === null) return null;
  const value = decodeOrNothing(bytes, decode);
  if (isValid(value)) return value;
  await setBadAside(path);
  return null;
}

/** What will not be better with the next try: a file of another user, a folder in the place of the file. */
const LASTING = new Set(['EACCES', 'EPERM', 'EISDIR']);

/** Null without the file. One that can never be read becomes "<path>.bad" too: nothing could be kept in its place. */
export async function readOrSetAside(path: string): Promise<Buffer | null> {
  try {
    return await readBytesWhenFree(path);
  } catch (error) {
    const { code = '' } = error as NodeJS.ErrnoException;
    if (code === 'ENOENT') return null;
    if (!LASTING.has(code)) throw error;
    await setBadAside(path);
    return null;
  }
}

async function setBadAside(path: string): Promise<void> {
  if ((await setAside(path, '.bad')) === null) throw new Error(`the bad file ${path} can't be moved away`);
}

function decodeOrNothing(bytes: Buffer, decode: (bytes: Buffer) => unknown): unknown {
  try {
    return decode(bytes);
  } catch {
    return undefined;
  }
}

function parseJson(bytes: Buffer): unknown {
  return JSON.parse(bytes.toString('utf8'));
}
