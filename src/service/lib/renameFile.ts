import { rename } from 'node:fs/promises';
import { setTimeout as wait } from 'node:timers/promises';

const RETRY_FOR_MS = 1000;
const RETRY_EVERY_MS = 50;
/** What Windows answers while a virus scanner or an indexer holds one of the two files. */
const HELD = new Set(['EPERM', 'EACCES', 'EBUSY']);

/** Moves a file over its target. On Windows a file in use by another program is tried again for a second. */
export async function renameFile(from: string, to: string): Promise<void> {
  const giveUpAt = Date.now() + RETRY_FOR_MS;
  for (;;) {
    try {
      return await rename(from, to);
    } catch (error) {
      const held = process.platform === 'win32' && HELD.has((error as NodeJS.ErrnoException).code ?? '');
      if (!held || Date.now() >= giveUpAt) throw error;
    }
    await wait(RETRY_EVERY_MS);
  }
}
