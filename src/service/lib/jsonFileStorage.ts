// One JSON file that a store reads at its start and replaces whole with every change.
import { existsSync } from 'node:fs';
import { stat } from 'node:fs/promises';
import { readWhenFree } from './readWhenFree.ts';
import { setAside } from './setAside.ts';
import { writeFileAtomic } from './writeFileAtomic.ts';

export interface JsonStorage {
  /** Undefined without a file. Rejects when there is one that can't be read, with a `SyntaxError` when it is damaged. */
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
        return JSON.parse(await readWhenFree(path));
      } catch (error) {
        if ((error as NodeJS.ErrnoException).code === 'ENOENT') return undefined;
        throw error;
      }
    },
    write: (document) => writeFileAtomic(path, jsonPieces(document)),
    setAside: async () => (await setAside(path)) !== null || !existsSync(path),
  };
}

/** The document's JSON, the items of its lists one by one: made in one go, a large one would hold up the running show. */
export function* jsonPieces(document: object): Generator<string> {
  let before = '{';
  for (const [key, value] of Object.entries(document)) {
    if (value === undefined) continue;
    yield `${before}${JSON.stringify(key)}:`;
    before = ',';
    if (Array.isArray(value)) {
      yield '[';
      for (const [index, item] of value.entries()) yield (index > 0 ? ',' : '') + JSON.stringify(item);
      yield ']';
    } else {
      yield JSON.stringify(value);
    }
  }
  yield before === '{' ? '{}' : '}';
}
