import { setTimeout as wait } from 'node:timers/promises';

const RETRY_FOR_MS = 1000;
const RETRY_EVERY_MS = 50;
/** What Windows answers while a virus scanner, an indexer or a copying program holds a file. */
const HELD = new Set(['EPERM', 'EACCES', 'EBUSY']);

/** Nobody knows what is in the file: it is there, but doesn't open. */
export function isHeld(error: unknown): boolean {
  return HELD.has((error as NodeJS.ErrnoException).code ?? '');
}

/** Uses files. On Windows those that another program holds are tried again, usually for a second. */
export async function whenFree<T>(use: () => Promise<T>, forMs = RETRY_FOR_MS): Promise<T> {
  const giveUpAt = Date.now() + forMs;
  for (;;) {
    try {
      return await use();
    } catch (error) {
      const isWorthIt = process.platform === 'win32' && isHeld(error);
      if (!isWorthIt || Date.now() >= giveUpAt) throw error;
    }
    await wait(RETRY_EVERY_MS);
  }
}
