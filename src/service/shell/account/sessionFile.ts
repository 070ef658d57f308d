// Keeps the operator signed in from one start to the next.
import { isRecord } from '#common/lib/isRecord.ts';
import { createFileQueue } from '../../lib/fileQueue.ts';
import type { Log } from '../../lib/log.ts';
import { readWhenFree } from '../../lib/readWhenFree.ts';
import { removeFile } from '../../lib/removeFile.ts';
import { writeFileAtomic } from '../../lib/writeFileAtomic.ts';
import type { SecretBox } from '../../settings/secretBox.ts';
import type { AuthSession } from './authClient.ts';

/** A session is good for the backend that gave it, and is shown to no other. */
export interface StoredSession extends AuthSession {
  baseUrl: string;
}

export interface SessionFile {
  read(): Promise<StoredSession | null>;
  /** False when it will be gone after the next start. Null forgets what is stored. */
  write(session: StoredSession | null): Promise<boolean>;
}

export function sessionFile(path: string, secretBox: SecretBox, log: Log): SessionFile {
  const inTurn = createFileQueue(log, 'account');
  return {
    async read() {
      const sealed = await readWhenFree(path).catch(() => '');
      const text = sealed && secretBox.decrypt(sealed);
      return text ? parseSession(text) : null;
    },
    write: (session) =>
      inTurn(async () => {
        const sealed = session && secretBox.encrypt(JSON.stringify(session));
        if (sealed) await writeFileAtomic(path, sealed);
        // Without a key store too: the next start must not bring back who was signed in before.
        else await removeFile(path);
        return sealed !== null;
      }, false),
  };
}

function parseSession(text: string): StoredSession | null {
  const stored: unknown = JSON.parse(text);
  const names = ['baseUrl', 'accessToken', 'refreshToken', 'userId', 'email'] as const;
  const isWhole =
    isRecord(stored) &&
    names.every((name) => typeof stored[name] === 'string') &&
    typeof stored.expiresAt === 'number';
  return isWhole ? (stored as unknown as StoredSession) : null;
}
