// Looks up what the drivers of the field say of themselves, and their league of them, and keeps it for the next show.
import type { DriverProfile } from '#common/domain/live/payloads.ts';
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import { download } from '../../lib/download.ts';
import type { JsonStorage } from '../../lib/jsonFileStorage.ts';
import type { Log } from '../../lib/log.ts';
import type { DriverProfileService, DriverProfiles, LeagueStub, LeagueStubs } from '../contracts.ts';
import type { HostedBackend } from '../hosted/contracts.ts';
import { recordOf, recordsOf, textOf } from '../hosted/fields.ts';
import { findHeadshotFile, isPhotoHash, removeHeadshots, storeHeadshot, trimHeadshots } from './headshots.ts';
import { readDriverProfile, readLeagueStub } from './readProfiles.ts';

export interface DriverProfileOptions {
  hosted: Pick<HostedBackend, 'call'>;
  /** The operator shows profiles on air. */
  isEnabled(): boolean;
  leagueId(): string | null;
  storage: Pick<JsonStorage, 'read' | 'write'>;
  /** Of the photos. */
  folder: string;
  onUpdate(): void;
  /** The league shows its drivers no more: nobody else may keep their names either. */
  onWithdrawn(): void;
  log: Pick<Log, 'info' | 'warn'>;
  now?: () => number;
  /** For the photos. */
  request?: typeof fetch;
  photoCacheMaxBytes?: number;
}

interface Known {
  profile: Omit<DriverProfile, 'photoHash'> | null;
  /** When the backend said so. */
  at: number;
  /** Only while the photo is on disk. */
  photoHash?: string;
}

interface Photo {
  custId: number;
  photoHash: string;
  url: string;
}

const VERSION = 1;
const BATCH = 50;
/** So long a driver isn't asked for again, and a photo that was withdrawn can stay on air. */
const FRESH_MS = 10 * 60_000;
/** Who isn't racing stands in tables, too: so long what he has withdrawn can stay there. */
const ABSENT_FRESH_MS = 24 * 3_600_000;
const PAUSE_MS = 60_000;
const MAX_PHOTO_BYTES = 2 * 1024 * 1024;
const MAX_FOLDER_BYTES = 256 * 1024 * 1024;

export interface DriverProfileResolver extends DriverProfileService {
  whenIdle(): Promise<void>;
  /** Resolves once the photos are deleted. */
  reset(): Promise<void>;
}

export async function openDriverProfiles(options: DriverProfileOptions): Promise<DriverProfileResolver> {
  const { hosted, isEnabled, leagueId, storage, folder, onUpdate, log, now = Date.now } = options;
  const maxFolderBytes = options.photoCacheMaxBytes ?? MAX_FOLDER_BYTES;
  const known = readCache(await storage.read().catch(() => undefined), folder);
  const stubs = new Map<number, LeagueStub>();
  let stubsOf = leagueId();
  let attempted = new Set<number>();
  let attemptedSince = 0;
  /** Due again, however young what is known of them. */
  const forced = new Set<number>();
  let queue: number[] = [];
  let running: Promise<void> | null = null;
  let pausedUntil = 0;
  let lastRefusal: number | null = null;
  /** Another one after everything was forgotten: what is still on its way doesn't count any more. */
  let generation = 0;
  /** Photos are still being deleted: none of them may pass for one that is here. */
  let forgetting: Promise<void> | null = null;
  /** Made anew after each change: the layers of the field compare them by identity. */
  let profiles: DriverProfiles | null = null;
  let context: LeagueStubs | null = null;

  function changed() {
    profiles = null;
    context = null;
  }

  async function save() {
    const entries = [...known]
      .filter(([, { profile, photoHash, at }]) => profile || photoHash || now() - at < FRESH_MS)
      .map(([custId, entry]) => ({ custId, ...entry }));
    await storage.write({ v: VERSION, entries }).catch((error) => {
      log.warn('[profiles] what is known of the drivers could not be saved', { error: String(error) });
    });
  }

  function followLeague() {
    if (leagueId() === stubsOf) return;
    stubs.clear();
    stubsOf = leagueId();
    changed();
  }

  /** Names, notes and photos: nothing of the league stays behind. */
  async function forgetAll() {
    const photos = new Map([...known].map(([custId, { photoHash }]) => [custId, photoHash]));
    generation += 1;
    known.clear();
    stubs.clear();
    changed();
    await removeHeadshots(folder, (custId, photoHash) => photos.get(custId) === photoHash);
    await save();
  }

  async function fetchPhoto({ custId, photoHash, url }: Photo): Promise<boolean> {
    try {
      const { request } = options;
      const bytes = await download(url, { maxBytes: MAX_PHOTO_BYTES, ...(request && { request }) });
      const outcome = await storeHeadshot(folder, custId, photoHash, bytes);
      if (outcome === 'wrong hash') log.warn('[profiles] headshot hash mismatch - discarded', { custId });
      return outcome === 'stored';
    } catch {
      return false;
    }
  }

  /** Takes what the backend says of the drivers; answers the photos that aren't here yet. */
  function take(batch: readonly number[], { profiles: found, photos, leagueContext }: Fields): Photo[] {
    followLeague();
    changed();
    return batch.flatMap((custId) => {
      const stub = readLeagueStub(recordOf(leagueContext)[custId]);
      if (stub) stubs.set(custId, stub);
      else stubs.delete(custId);
      const { hash: photoHash, url } = recordOf(recordOf(photos)[custId]);
      const hasPhoto = isPhotoHash(photoHash) && textOf(url) !== '';
      const isHere = hasPhoto && findHeadshotFile(folder, custId, photoHash) !== null;
      const profile = readDriverProfile(recordOf(found)[custId]);
      // The old photo stays on the card until the new one is here.
      const shown = isHere ? photoHash : hasPhoto ? known.get(custId)?.photoHash : undefined;
      known.set(custId, { profile, at: now(), ...(shown && { photoHash: shown }) });
      return hasPhoto && !isHere ? { custId, photoHash, url: textOf(url) } : [];
    });
  }

  async function fetchPhotos(wanted: readonly Photo[]) {
    const started = generation;
    for (const photo of wanted) {
      const isHere = await fetchPhoto(photo);
      const entry = known.get(photo.custId);
      // Withdrawn while it was on its way.
      if (started !== generation || !entry) {
        return removeHeadshots(folder, (custId) => custId === photo.custId);
      }
      if (isHere) entry.photoHash = photo.photoHash;
      else delete entry.photoHash;
      changed();
      onUpdate();
    }
    if (!(await trimHeadshots(folder, maxFolderBytes))) return;
    for (const [custId, entry] of known) {
      if (entry.photoHash && !findHeadshotFile(folder, custId, entry.photoHash)) delete entry.photoHash;
    }
    changed();
    log.info('[profiles] headshot cache trimmed to the size cap');
  }

  /** Of whom something is known that hasn't been confirmed for long. */
  function absentDrivers(): number[] {
    return [...known].flatMap(([custId, { profile, photoHash, at }]) =>
      (profile || photoHash) && now() - at > ABSENT_FRESH_MS && !queue.includes(custId) ? custId : [],
    );
  }

  async function refused(status: number | null, count: number) {
    pausedUntil = now() + PAUSE_MS;
    if (status === null || status === lastRefusal) return;
    lastRefusal = status;
    log.warn('[profiles] resolve rejected', { status, count });
    if (status !== 403) return;
    await forgetAll();
    onUpdate();
    options.onWithdrawn();
  }

  async function drain() {
    while (queue.length > 0 && now() >= pausedUntil) {
      await forgetting;
      if (!isEnabled()) {
        queue = [];
        return;
      }
      const started = generation;
      const league = leagueId();
      const batch = queue.slice(0, BATCH);
      const reply = await hosted.call('profile-resolve', {
        custIds: batch,
        ...(league && { leagueId: league }),
      });
      // The operator chose another league meanwhile, which knows other things of these drivers.
      if (started !== generation || league !== leagueId()) continue;
      if (!reply.ok) return refused(reply.status, batch.length);
      lastRefusal = null;
      const wanted = take(batch, reply.body);
      queue = queue.filter((custId) => !batch.includes(custId));
      for (const custId of batch) attempted.add(custId);
      onUpdate();
      if (wanted.length > 0) await fetchPhotos(wanted);
      await removeHeadshots(
        folder,
        (custId, photoHash) => batch.includes(custId) && known.get(custId)?.photoHash !== photoHash,
      );
      await save();
      onUpdate();
    }
  }

  return {
    get enabled() {
      return isEnabled();
    },
    snapshot() {
      if (!isEnabled()) return nothing;
      profiles ??= Object.fromEntries(
        [...known].flatMap(([custId, { profile, photoHash }]) =>
          profile || photoHash ? [[custId, { ...profile, ...(photoHash && { photoHash }) }]] : [],
        ),
      );
      return profiles;
    },
    leagueContext() {
      if (!isEnabled()) return noStubs;
      context ??= new Map(stubs);
      return context;
    },
    noteField(cars) {
      if (!isEnabled()) return;
      const asksAnew = now() - attemptedSince > FRESH_MS;
      if (asksAnew) {
        attempted = new Set();
        attemptedSince = now();
      }
      for (const { custId } of cars) {
        if (!(custId > 0) || attempted.has(custId) || queue.includes(custId)) continue;
        const at = known.get(custId)?.at;
        if (!forced.delete(custId) && at !== undefined && now() - at < FRESH_MS) attempted.add(custId);
        else queue.push(custId);
      }
      if (asksAnew) queue.push(...absentDrivers());
      if (queue.length === 0 || running || now() < pausedUntil) return;
      running = drain().finally(() => {
        running = null;
      });
    },
    revalidate() {
      pausedUntil = 0;
      attempted.clear();
      for (const custId of known.keys()) forced.add(custId);
      followLeague();
    },
    reset() {
      queue = [];
      attempted.clear();
      forced.clear();
      pausedUntil = 0;
      stubsOf = leagueId();
      forgetting = forgetAll();
      return forgetting;
    },
    whenIdle: () => running ?? Promise.resolve(),
  };
}

const nothing: DriverProfiles = {};
const noStubs: LeagueStubs = new Map();

/** What can't be read is asked for again: nothing is lost with it. */
function readCache(file: unknown, folder: string): Map<number, Known> {
  if (!isRecord(file) || file.v !== VERSION) return new Map();
  return new Map(
    recordsOf(file.entries).flatMap(({ custId, profile, at, photoHash }) => {
      if (!isWholeWithin(custId, 1)) return [];
      const entry: Known = {
        profile: readDriverProfile(profile),
        at: isWholeWithin(at, 0) ? at : 0,
        ...(isPhotoHash(photoHash) && findHeadshotFile(folder, custId, photoHash) && { photoHash }),
      };
      return [[custId, entry] as const];
    }),
  );
}
