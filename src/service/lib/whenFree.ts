import { setTimeout as wait } from 'node:timers/promises';

const RETRY_FOR_MS = 1000;
const RETRY_EVERY_MS = 50;
/** What Windows answers while a virus scanner, an indexer or a copying program holds a file. */
const HELD = new Set(['EPERM', 'EACCES', 'EBUSY']);

/** Uses files. On Windows those that another program holds are tried again for a second. */
export async function whenFree<T>(use: () => Promise<T>): Promise<T> {
  const giveUpAt = Date.now() + RETRY_FOR_MS;
  for (;;) {
    try {
      return await use();
    } catch (error) {
      const held = process.platform === 'win32' && HELD.has((error as NodeJS.ErrnoException).code ?? '');
      if (!held || Date.now() >= giveUpAt) throw error;
    }
    await wait(RETRY_EVERY_MS);
  }
}
