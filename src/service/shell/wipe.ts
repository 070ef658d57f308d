// Removes what this installation keeps. The files are in use until the service has ended, so the next start does it; one
// that was broken off goes on at the start after it.
import { readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Folders } from '../lib/folders.ts';
import { deleteSecretKey } from '../settings/secretBox.ts';

/** "settings" leaves what the operator has made: graphics, races, pictures. */
export type WipeScope = 'settings' | 'everything';

const MARK = 'wipe-at-start';

export async function wipeAtNextStart({ userData }: Folders, scope: WipeScope): Promise<void> {
  await writeFile(join(userData, MARK), scope);
}

/** Call it with the profile locked. */
export async function wipeIfAsked(folders: Folders, deleteKey = deleteSecretKey): Promise<void> {
  const { userData, settings, session } = folders;
  const mark = join(userData, MARK);
  const scope = await readFile(mark, 'utf8').catch(() => null);
  if (scope === null) return;
  if (scope === 'settings') {
    const machineId = await readMachineId(settings);
    // The pages keep their layouts in the browser's profile.
    await removeAll([settings, `${settings}.bak`, `${settings}.tmp`, session]);
    // A copy of the settings names the cameras of this PC by it.
    if (machineId) await writeFile(settings, JSON.stringify({ machineId }), { mode: 0o600 });
  } else {
    const entries = await readdir(userData, { withFileTypes: true });
    // A socket is the lock.
    const wiped = entries.filter((entry) => entry.name !== MARK && !entry.isSocket());
    await removeAll(wiped.map(({ name }) => join(userData, name)));
    // Secrets that were copied elsewhere can't be opened any more either.
    await deleteKey(userData);
  }
  await rm(mark);
}

async function readMachineId(settings: string): Promise<unknown> {
  try {
    return JSON.parse(await readFile(settings, 'utf8')).machineId;
  } catch {
    return null;
  }
}

async function removeAll(paths: readonly string[]): Promise<void> {
  for (const path of paths) await rm(path, { recursive: true, force: true, maxRetries: 10 });
}
