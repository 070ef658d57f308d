import { messageOf } from '#common/lib/messageOf.ts';
import { readWhenFree } from './readWhenFree.ts';
import { isHeld } from './whenFree.ts';

/** Its message is for the operator. */
export class HeldFile extends Error {
  constructor(path: string, reason: string) {
    super(`another program may hold ${path}, which can't be read now (${reason}). Start QOR-TV again.`);
  }
}

const codeOf = (error: unknown) => (error as NodeJS.ErrnoException).code;

/** Backups and thorough virus scanners take their time. */
const HELD_FOR_MS = 30_000;

/**
 * The text of a file that the operator has filled. Rejects with a `HeldFile` when it is there, but doesn't open: it isn't
 * damaged, and nothing may take its place.
 */
export async function readAtStart(path: string, read: typeof readWhenFree = readWhenFree): Promise<string> {
  try {
    return await read(path, HELD_FOR_MS);
  } catch (error) {
    // Elsewhere such an answer means that the file is somebody else's, and stays so.
    const isBusy = isHeld(error) && (process.platform === 'win32' || codeOf(error) === 'EBUSY');
    throw isBusy ? new HeldFile(path, messageOf(error)) : error;
  }
}
