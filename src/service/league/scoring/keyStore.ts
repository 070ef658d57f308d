// Where the key of the scoring service lies: encrypted, or nowhere.
import { existsSync } from 'node:fs';
import type { Log } from '../../lib/log.ts';
import { setAside } from '../../lib/setAside.ts';
import type { SecretBox } from '../../settings/secretBox.ts';
import { secretFile } from '../../settings/secretFile.ts';

export interface YazrekCredentials {
  apiKey: string;
  organizationId: string;
  seriesId: string;
}

/**
 * Written into the file and demanded by parse: raising it makes load set aside the files stored
 * before.
 */
const VERSION = 1;

export function createYazrekKeyStore({
  path,
  secretBox,
  log,
}: {
  path: string;
  secretBox: SecretBox;
  log: Pick<Log, 'warn'>;
}) {
  const file = secretFile(path, secretBox);

  // Returns null so that load can hand its result straight on. The file is moved away, so the next
  // load finds none and doesn't warn again.
  async function quarantine(reason: string): Promise<null> {
    log.warn(`[yazrek] API key store unreadable, quarantining: ${reason}`);
    await setAside(path);
    return null;
  }

  return {
    /** Null without any, and for what can't be read. */
    async load(): Promise<YazrekCredentials | null> {
      if (!secretBox.available()) {
        if (existsSync(path)) log.warn('[yazrek] no key store of the system: the stored API key is not read');
        return null;
      }
      const text = await file.read();
      // A null text has two causes, no file or one that didn't decrypt. Only the second is set
      // aside.
      if (text === null) return existsSync(path) ? quarantine('decrypt failed') : null;
      return parse(text) ?? quarantine('malformed payload');
    },
    /** Without a key store of the system they count for this run only. */
    async save(credentials: YazrekCredentials): Promise<void> {
      if (!secretBox.available()) {
        log.warn('[yazrek] no key store of the system: the API key is kept until the service ends');
        return;
      }
      // A failed write is logged and not thrown, so the caller can't tell from the promise whether
      // the key was stored.
      try {
        await file.write(JSON.stringify({ v: VERSION, ...credentials }));
      } catch (error) {
        // The error's text might quote what was to be written, so the key is masked before it
        // reaches the log.
        const message = String(error).replaceAll(credentials.apiKey, '***');
        log.warn(`[yazrek] API key store encrypt failed: ${message}`);
      }
    },
    clear: () => file.write(null),
  };
}

function parse(text: string): YazrekCredentials | null {
  try {
    // Text that isn't JSON throws here, and so does a bare null when it is taken apart. Both end
    // as null.
    const { v, apiKey, organizationId, seriesId } = JSON.parse(text);
    const fields = { apiKey, organizationId, seriesId };
    // A blank field makes the whole payload malformed. The values themselves are returned
    // untrimmed.
    const isWhole = Object.values(fields).every((field) => typeof field === 'string' && field.trim());
    return v === VERSION && isWhole ? fields : null;
  } catch {
    return null;
  }
}
