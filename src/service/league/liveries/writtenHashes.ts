import { join } from 'node:path';
import { isRecord } from '#common/lib/isRecord.ts';
import { jsonFileStorage } from '../../lib/jsonFileStorage.ts';

/**
 * Every content that was ever written under a name of one car's folder, so that our files are known even when their
 * records are lost. A name counts: the operator may have the same content under another.
 */
export interface WrittenHashes {
  has(name: string, hash: string | null): boolean;
  add(name: string, hash: string): Promise<void>;
  remove(name: string, hash: string): Promise<void>;
}

const FOLDER = '_written';

/** Rejects for a damaged file: taken for empty, it would make the operator's files out of ours. */
export async function readWrittenHashes(backupRoot: string, carPath: string): Promise<WrittenHashes> {
  const path = join(backupRoot, FOLDER, `${carPath}.json`);
  const storage = jsonFileStorage(path);
  const stored = (await storage.read()) ?? { files: [] };
  const files = isRecord(stored) ? stored.files : undefined;
  if (!Array.isArray(files)) throw new Error(`${path} is damaged`);
  const known = new Set(files.map(String));
  const keyOf = (name: string, hash: string) => `${hash} ${name.toLowerCase()}`;
  const save = () => storage.write({ carPath, files: [...known] });
  return {
    has: (name, hash) => hash !== null && known.has(keyOf(name, hash)),
    async add(name, hash) {
      if (known.has(keyOf(name, hash))) return;
      known.add(keyOf(name, hash));
      await save();
    },
    async remove(name, hash) {
      if (known.delete(keyOf(name, hash))) await save();
    },
  };
}
