/*
 * Reads the saved sync state and gives a blank one when nothing is stored; unreadable JSON,
 * another version or a missing cars object all end at the same setAside.
 */
import { isRecord } from '#common/lib/isRecord.ts';
import { jsonFileStorage } from '../../lib/jsonFileStorage.ts';
import type { Log } from '../../lib/log.ts';
import type { LiverySyncState } from './contracts.ts';

const empty = (): LiverySyncState => ({ version: 1, lastSyncAt: null, cars: {}, banners: {} });

/** A damaged file is set aside: our paints are then known by their content. */
export async function readLiveryState(path: string, log: Pick<Log, 'warn'>): Promise<LiverySyncState> {
  const storage = jsonFileStorage(path);
  try {
    const stored = await storage.read();
    if (stored === undefined) return empty();
    if (isRecord(stored) && stored.version === 1 && isRecord(stored.cars)) {
      // The blank lies underneath, so a file saved without banners still gets an empty object
      // there.
      return { ...empty(), ...stored } as LiverySyncState;
    }
  } catch (error) {
    log.warn('[liveries] the record of written paints can’t be read', { path, error: String(error) });
  }
  await storage.setAside();
  return empty();
}
