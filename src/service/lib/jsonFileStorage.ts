// One JSON file that a store reads at its start and replaces whole with every change.
import { existsSync } from 'node:fs';
import { stat } from 'node:fs/promises';
import { jsonPieces } from '#common/lib/jsonPieces.ts';
import { readAtStart } from './readAtStart.ts';
import { setAside } from './setAside.ts';
import { writeFileAtomic } from './writeFileAtomic.ts';

export interface JsonStorage {
  /**
   * Undefined without a file. Rejects when there is one that can't be read: with a `SyntaxError` when it is damaged, with a
   * `HeldFile` when another program holds it.
   */
  read(): Promise<unknown>;
  /** Rejects when it fails; the old file stays as it was. */
  write(document: object): Promise<void>;
  /** Moves what lies there out of the way of the next write. False: it is still there. */
  setAside(): Promise<boolean>;
}

/** `read` refuses a file above `maxBytes`. */
export function jsonFileStorage(path: string, { maxBytes = Number.POSITIVE_INFINITY } = {}): JsonStorage {
  return {
    async read() {
      try {
        if ((await stat(path)).size > maxBytes) throw new Error('the file is too large');
        return JSON.parse(await readAtStart(path));
      } catch (error) {
        if ((error as NodeJS.ErrnoException).code === 'ENOENT') return undefined;
        throw error;
      }
    },
    write: (document) => writeFileAtomic(path, jsonPieces(document)),
    setAside: async () => (await setAside(path)) !== null || !existsSync(path),
  };
}
