import { readFile } from 'node:fs/promises';
import { setTimeout as wait } from 'node:timers/promises';

/** How long a virus scanner may hold a file. */
const LOCKED_FOR_MS = 1000;
const RETRY_EVERY_MS = 100;

/** The file's text. One that another program holds is tried again for a second. */
export async function readWhenFree(path: string): Promise<string> {
  return (await readBytesWhenFree(path)).toString('utf8');
}

export async function readBytesWhenFree(path: string): Promise<Buffer> {
  const giveUpAt = Date.now() + LOCKED_FOR_MS;
  for (;;) {
    try {
      return await readFile(path);
    } catch (error) {
      const code = (error as NodeJS.ErrnoException).code ?? '';
      if (!['EBUSY', 'EPERM', 'EACCES'].includes(code) || Date.now() >= giveUpAt) throw error;
    }
    await wait(RETRY_EVERY_MS);
  }
}
