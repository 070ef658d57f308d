import { readWhenFree } from '../lib/readWhenFree.ts';
import { removeFile } from '../lib/removeFile.ts';
import { writeFileAtomic } from '../lib/writeFileAtomic.ts';
import type { SecretBox } from './secretBox.ts';

export interface SecretFile {
  read(): Promise<string | null>;
  /** Null forgets it. Throws when the file can't be written. */
  write(secret: string | null): Promise<void>;
}

/** One secret in a file of its own; without a key store it lives as long as the service. */
export function secretFile(path: string, box: SecretBox): SecretFile {
  let inMemory: string | null = null;
  return {
    async read() {
      if (!box.available()) return inMemory;
      const sealed = await readWhenFree(path).catch(() => null);
      return sealed === null ? null : box.decrypt(sealed);
    },
    async write(secret) {
      inMemory = secret;
      const sealed = secret === null ? null : box.encrypt(secret);
      if (sealed !== null) await writeFileAtomic(path, sealed);
      else if (secret === null) await removeFile(path);
    },
  };
}
