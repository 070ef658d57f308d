/*
 * Holds the picture library in memory and writes it whole after each change. Actions are applied
 * one at a time: the next state is worked out from the current one, written, and only then given
 * to readers.
 */
import type { MediaLibrary } from '#common/domain/mediaLibrary.ts';
import { createFileQueue } from '../../lib/fileQueue.ts';
import type { JsonStorage } from '../../lib/jsonFileStorage.ts';
import type { Log } from '../../lib/log.ts';
import { changeMediaLibrary } from './changeMediaLibrary.ts';
import { isMediaLibrary } from './checkMediaLibrary.ts';
import type { MediaLibraryStore } from './contracts.ts';

/** A library that can't be read stays as it is, and closed until the next start: somebody may still mend its file. */
export async function openMediaLibrary(
  storage: Pick<JsonStorage, 'read' | 'write'>,
  log: Pick<Log, 'warn'>,
  now = () => new Date(),
): Promise<MediaLibraryStore> {
  let library = await load(storage, log);
  const inTurn = createFileQueue(log, 'media-library');
  const unreadable = { ok: false, error: 'store_unreadable' } as const;
  return {
    get: () => (library ? { ok: true, state: library } : unreadable),
    apply: (action) =>
      inTurn(
        async () => {
          if (!library) return unreadable;
          const result = await changeMediaLibrary(library, action, now());
          // An action that changes nothing gives back the same object and costs no write. When the
          // write throws, `library` is still the old state and the caller gets `write_failed`.
          if (result.ok && result.state !== library) {
            await storage.write(result.state);
            library = result.state;
          }
          return result;
        },
        { ok: false, error: 'write_failed' },
      ),
  };
}

async function load(
  storage: Pick<JsonStorage, 'read'>,
  log: Pick<Log, 'warn'>,
): Promise<MediaLibrary | null> {
  try {
    const library = await storage.read();
    // Without a file the library is empty at revision 0, which the first save has to expect. A
    // file that is there but not valid gives null instead, so nothing replaces it.
    if (library === undefined) return { schemaVersion: 1, revision: 0, items: [] };
    if (isMediaLibrary(library)) return library;
    throw new Error('it holds no valid library');
  } catch (error) {
    log.warn('[media-library] the file can not be used', { error: String(error) });
    return null;
  }
}
