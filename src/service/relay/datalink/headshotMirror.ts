// Copies of the photos that the sending machine shows. Only those that came this way are ever deleted.
import { join } from 'node:path';
import type { DriverProfile } from '#common/domain/live/payloads.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { listeners } from '#common/lib/listeners.ts';
import { findHeadshotFile, isPhotoHash, storeHeadshot } from '../../league/profiles/headshots.ts';
import { download } from '../../lib/download.ts';
import { jsonFileStorage } from '../../lib/jsonFileStorage.ts';
import type { Log } from '../../lib/log.ts';
import { removeFile } from '../../lib/removeFile.ts';
import type { HeadshotMirror } from '../contracts.ts';

export interface HeadshotMirrorOptions {
  /** The folder of all photos. */
  dir: string;
  /** Tells which of them came over the link. */
  indexFile: string;
  /**
   * The hash belongs in the request because a driver's photo can change while the number stays.
   */
  urlFor(custId: number, photoHash: string): string;
  fetchImpl?: typeof fetch;
  now?: () => number;
  log: Pick<Log, 'warn'>;
}

export interface StartedHeadshotMirror extends HeadshotMirror {
  /** No photo is on its way. */
  whenIdle(): Promise<void>;
  stop(): void;
}

const AT_ONCE = 4;
const RETRY_MS = 60_000;
const MAX_BYTES = 2 * 1024 * 1024;
/**
 * The number has no leading zero and the name no folder part, so a match can't point outside
 * `dir`.
 */
const FILE = /^([1-9]\d{0,8})-([0-9a-f]{64})\.(?:jpg|png|webp)$/;

export async function openHeadshotMirror(options: HeadshotMirrorOptions): Promise<StartedHeadshotMirror> {
  const { dir, urlFor, fetchImpl = fetch, now = Date.now, log } = options;
  const storage = jsonFileStorage(options.indexFile);
  // With an unreadable index the mirror starts empty: photos from earlier runs stay in the folder,
  // but no longer count as its own.
  const index = readIndex(await storage.read().catch(() => null));
  const underway = new Map<string, Promise<void>>();
  // Kept in memory only, so a restart tries everything again at once.
  const failedAt = new Map<string, number>();
  const fetched = listeners<void>();
  let wanted = new Map<number, string>();
  // One queue for index writes and deletions, so they never overlap. Each step swallows its error,
  // else one failure would block all that follow.
  let saving: Promise<void> = Promise.resolve();
  let retry: NodeJS.Timeout | undefined;
  let isStopped = false;

  function save() {
    // The index is read when the write's turn comes, so a queued write stores the newest state.
    const write = () => storage.write(Object.fromEntries(index)).catch(() => {});
    saving = saving.then(write);
  }

  function removePhoto(file: string) {
    saving = saving.then(() => removeFile(join(dir, file)).catch(() => {}));
  }

  function dropUnwanted() {
    let isChanged = false;
    for (const [custId, file] of index) {
      const photoHash = wanted.get(custId);
      // The dot after the hash ends the comparison before the file type, so a jpg and a png of the
      // same photo both count as wanted.
      if (photoHash && file.startsWith(`${custId}-${photoHash}.`)) continue;
      index.delete(custId);
      removePhoto(file);
      isChanged = true;
    }
    if (isChanged) save();
  }

  function fetchMissing() {
    if (isStopped) return;
    let isLater = false;
    for (const [custId, photoHash] of wanted) {
      // Leaves without setting a timer, because each photo that finishes calls this again. With
      // six wanted, four start and the other two follow as places become free.
      if (underway.size >= AT_ONCE) return;
      const key = `${custId}:${photoHash}`;
      if (underway.has(key) || findHeadshotFile(dir, custId, photoHash)) continue;
      // A photo that never failed counts as failed infinitely long ago and is fetched at once; one
      // that failed 20 seconds ago waits.
      if (now() - (failedAt.get(key) ?? Number.NEGATIVE_INFINITY) < RETRY_MS) {
        isLater = true;
        continue;
      }
      const running = fetchPhoto(custId, photoHash).then((isHere) => {
        underway.delete(key);
        if (isHere) failedAt.delete(key);
        else failedAt.set(key, now());
        if (isHere) fetched.emit();
        fetchMissing();
      });
      // Set after the chain is built, yet in time: `then` callbacks run later, so the deletion
      // above can't come before this line.
      underway.set(key, running);
    }
    clearTimeout(retry);
    if (isLater) retry = setTimeout(fetchMissing, RETRY_MS).unref();
  }

  async function fetchPhoto(custId: number, photoHash: string): Promise<boolean> {
    const from = { maxBytes: MAX_BYTES, request: fetchImpl };
    const bytes = await download(urlFor(custId, photoHash), from).catch(() => null);
    if (!bytes) return false;
    try {
      const outcome = await storeHeadshot(dir, custId, photoHash, bytes);
      if (outcome === 'wrong hash') {
        log.warn(`[datalink] headshot ${custId} did not match its hash; discarded`);
      }
      // Any other outcome counts as a failure and is tried again after a minute.
      if (outcome !== 'stored') return false;
    } catch (error) {
      log.warn(`[datalink] headshot write failed: ${(error as Error).message}`);
      return false;
    }
    const path = findHeadshotFile(dir, custId, photoHash);
    if (!path) return false;
    // Takes off the folder and one separator: with `/photos`, 7 characters long, the name begins
    // at index 8.
    const file = path.slice(dir.length + 1);
    const before = index.get(custId);
    // Only fetched photos get here. One that was in the folder already is skipped by
    // `fetchMissing`, so it is never indexed and never deleted.
    index.set(custId, file);
    // The same name means that the file was just written anew, and removing it would lose the
    // photo.
    if (before && before !== file) removePhoto(before);
    save();
    // Meanwhile the driver may have gone, or have a newer one.
    dropUnwanted();
    return true;
  }

  return {
    // Looks in the folder and not in the index, so photos that didn't come over the link count
    // too.
    has: (custId, photoHash) => findHeadshotFile(dir, custId, photoHash) !== null,
    onFetched: fetched.subscribe,
    sync(profiles) {
      // Without profiles nothing is wanted, and all mirrored photos are deleted.
      wanted = photosIn(profiles ?? {});
      dropUnwanted();
      fetchMissing();
    },
    async whenIdle() {
      // Asks again after each round, since a finished photo may have started the next one. The
      // queue comes last because those photos add to it.
      while (underway.size > 0) await Promise.all(underway.values());
      await saving;
    },
    stop() {
      // Photos on their way are still stored, but no new ones are started.
      isStopped = true;
      clearTimeout(retry);
    },
  };
}

/**
 * Leaves out drivers without a valid hash and keys that are no plain positive number, such as `0`
 * or `007`.
 */
function photosIn(profiles: Readonly<Record<number, DriverProfile>>): Map<number, string> {
  return new Map(
    Object.entries(profiles).flatMap(([key, { photoHash }]) =>
      /^[1-9]\d{0,8}$/.test(key) && isPhotoHash(photoHash) ? [[Number(key), photoHash] as const] : [],
    ),
  );
}

/** What doesn't name a photo of ours is left out: the files it names are deleted one day. */
function readIndex(stored: unknown): Map<number, string> {
  // The number in the name must equal the key, so an entry for driver 7 can't name the photo of
  // driver 8.
  return new Map(
    Object.entries(isRecord(stored) ? stored : {}).flatMap(([custId, file]) =>
      typeof file === 'string' && FILE.exec(file)?.[1] === custId ? [[Number(custId), file] as const] : [],
    ),
  );
}
