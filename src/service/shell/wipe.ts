// Removes everything that this installation keeps. The files are in use until the service has ended, so the next start
// does it; one that was broken off goes on at the start after it.
import { existsSync } from 'node:fs';
import { readdir, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { deleteSecretKey } from './settings/secretBox.ts';

const MARK = 'wipe-at-start';

export async function wipeAtNextStart(userData: string): Promise<void> {
  await writeFile(join(userData, MARK), '');
}

/** Call it with the profile locked. Secrets that were copied elsewhere can't be opened any more either. */
export async function wipeIfAsked(userData: string, deleteKey = deleteSecretKey): Promise<void> {
  if (!existsSync(join(userData, MARK))) return;
  for (const entry of await readdir(userData, { withFileTypes: true })) {
    // A socket is the lock.
    if (entry.name === MARK || entry.isSocket()) continue;
    await rm(join(userData, entry.name), { recursive: true, force: true, maxRetries: 5 });
  }
  await deleteKey(userData);
  await rm(join(userData, MARK));
}
