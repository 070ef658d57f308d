// The files of one folder, told apart by their names: "report-12-2.json", "laps-12-2.ndjson".
import { mkdir, readdir, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { readWhenFree } from '../../lib/readWhenFree.ts';
import { setAside } from '../../lib/setAside.ts';

/** Creates the folder and deletes what a write that was broken off left behind. */
export async function prepareFolder(folder: string, prefix: string): Promise<void> {
  await mkdir(folder, { recursive: true });
  for (const name of await readdir(folder)) {
    if (name.startsWith(prefix) && name.endsWith('.tmp')) await rm(join(folder, name), { force: true });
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
  for (const pattern of [new RegExp(`^${prefix}.*\\.json$`), new RegExp(`^${prefix}.*\\.bad$`)]) {
    const old = (await newestFirst(folder, pattern)).slice(keep);
    for (const path of old) await rm(path, { force: true });
  }
}

/**
 * What a JSON file holds; null without one. A damaged file, or one that fails the check, becomes "<path>.bad", so that
 * the next write does not destroy it.
 */
export async function readChecked<T>(
  path: string,
  isValid: (value: unknown) => value is T,
): Promise<T | null> {
  const text = await readWhenFree(path).catch((error: NodeJS.ErrnoException) => {
    if (error.code === 'ENOENT') return null;
    throw error;
  });
  if (text === null) return null;
  const value = parse(text);
  if (isValid(value)) return value;
  if ((await setAside(path, '.bad')) === null)
    throw new Error(`the damaged file ${path} can't be moved away`);
  return null;
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
