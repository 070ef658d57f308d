// Encrypts what must not lie on disk in clear text: account session, scoring key, sheet tokens.

import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import type { Log } from '../lib/log.ts';

export interface SecretBox {
  /** Without a key store of the system secrets can only be kept in memory; the pages say so. */
  available(): boolean;
  /** Base64, or null without a key store. */
  encrypt(text: string): string | null;
  /** Null for what this installation's key does not open. */
  decrypt(sealed: string): string | null;
}

/** One account of the system's key store. It holds a key only: a whole session is too long for some of them. */
export interface KeyStoreEntry {
  getPassword(): Promise<string | null>;
  setPassword(password: string): Promise<void>;
  deletePassword(): Promise<boolean>;
}

const KEY_BYTES = 32;
const IV_BYTES = 12;
const TAG_BYTES = 16;

/** Each profile has a key of its own. */
export async function openSecretBox(
  userData: string,
  log: Log,
  keyStore: (account: string) => Promise<KeyStoreEntry> = systemKeyStore,
): Promise<SecretBox> {
  try {
    return boxWith(await readKey(await keyStore(userData)));
  } catch (error) {
    log.warn('[secrets] this system keeps no passwords: they are asked for again after the next start');
    log.debug('[secrets] no key store', { error: String(error) });
    return { available: () => false, encrypt: () => null, decrypt: () => null };
  }
}

/** For a wipe: nothing that was encrypted for the profile can be read any more. */
export async function deleteSecretKey(userData: string, keyStore = systemKeyStore): Promise<void> {
  await keyStore(userData)
    .then((entry) => entry.deletePassword())
    .catch(() => false);
}

async function systemKeyStore(account: string): Promise<KeyStoreEntry> {
  const { AsyncEntry } = await import('@napi-rs/keyring');
  // Without this Linux falls back to a store that forgets the key at the next boot, and all secrets with it.
  return new AsyncEntry('QOR-TV', account, { linux: { store: 'secret-service' } });
}

async function readKey(entry: KeyStoreEntry): Promise<Buffer> {
  const stored = await entry.getPassword();
  if (stored !== null) {
    const key = Buffer.from(stored, 'base64');
    if (key.length !== KEY_BYTES) throw new Error('the stored key is damaged');
    return key;
  }
  const key = randomBytes(KEY_BYTES);
  await entry.setPassword(key.toString('base64'));
  return key;
}

function boxWith(key: Buffer): SecretBox {
  return {
    available: () => true,
    encrypt(text) {
      const iv = randomBytes(IV_BYTES);
      const cipher = createCipheriv('aes-256-gcm', key, iv);
      const body = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()]);
      return Buffer.concat([iv, cipher.getAuthTag(), body]).toString('base64');
    },
    decrypt(sealed) {
      const bytes = Buffer.from(sealed, 'base64');
      if (bytes.length < IV_BYTES + TAG_BYTES) return null;
      const decipher = createDecipheriv('aes-256-gcm', key, bytes.subarray(0, IV_BYTES));
      decipher.setAuthTag(bytes.subarray(IV_BYTES, IV_BYTES + TAG_BYTES));
      try {
        return (
          decipher.update(bytes.subarray(IV_BYTES + TAG_BYTES), undefined, 'utf8') + decipher.final('utf8')
        );
      } catch {
        return null;
      }
    },
  };
}
