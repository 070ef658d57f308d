// Brings the paints of one car up to date.
import type { Log } from '../../lib/log.ts';
import { backupRootOf } from './backupFolders.ts';
import type { BannerCache } from './bannerCache.ts';
import type { LiveryCarState, LiverySyncState } from './contracts.ts';
import { isDriverIntact } from './isDriverIntact.ts';
import { type CallLiveries, type LeagueCar, readManifest } from './leagueLiveries.ts';
import type { ImageSource } from './packImages.ts';
import { type CarPackResult, writeCarPack } from './writeCarPack.ts';

export interface CarSyncOptions {
  call: CallLiveries;
  source: ImageSource;
  banners: BannerCache;
  overlayBanners(): boolean;
  /**
   * Called before and after the writing, so it has to store the `known` object that syncCar
   * changes in place.
   */
  save(): Promise<void>;
  log: Pick<Log, 'info' | 'warn'>;
  now(): number;
}

/** What the operator is told of a car that could not be done. */
export class LiveryError extends Error {
  readonly code: string;
  constructor(code: string) {
    super(code);
    this.code = code;
  }
}

/** Null when nothing had to be done. Rejects with a `LiveryError`, or with whatever the disk says. */
export async function syncCar(
  paintsDir: string,
  car: LeagueCar,
  known: LiverySyncState,
  options: CarSyncOptions,
): Promise<CarPackResult | null> {
  const { call, source, banners, save, log, now } = options;
  const { carPath, league, stateHash } = car;
  const state = stateOf(car, known);
  // An empty stateHash never passes, so a car with failures in its last sync, or one that was
  // restored, goes on to the manifest. Equal hashes alone don't do either: the recorded drivers
  // must still be intact on the disk.
  if (state.stateHash && state.stateHash === stateHash && (await isIntact(paintsDir, state))) {
    if (!options.overlayBanners() || (await banners.isKnown(car))) return null;
  }

  const reply = await call({ action: 'packManifest', leagueId: league.leagueId, carPath });
  if (!reply.ok) throw new LiveryError(reply.code);
  const manifest = readManifest(reply.body, car);
  // A string in place of a manifest is the reason it was refused, and becomes the error's code.
  if (typeof manifest === 'string') throw new LiveryError(manifest);
  // A banner that can't be kept costs only a warning: with null here, fetchBytes below asks the
  // source for it like for any other image.
  const banner = options.overlayBanners()
    ? await banners.keep(car, manifest).catch((error) => {
        log.warn('[liveries] banner not cached', { carPath, error: String(error) });
        return null;
      })
    : null;

  // Whoever looks for the operator's files after a crash has to know of this car.
  await save();
  try {
    const result = await writeCarPack({
      paintsDir,
      manifest,
      state,
      backupRoot: backupRootOf(paintsDir),
      now: new Date(now()),
      source: {
        run: source.run,
        fetchBytes: async (url) => (banner && url === manifest.banner?.url ? banner : source.fetchBytes(url)),
      },
    });
    const { written, removed, backedUp, unchanged, failedDrivers: failed, bannerFailed } = result;
    // Empty: the next sync tries again.
    state.stateHash = failed.length > 0 || bannerFailed ? '' : stateHash;
    const counts = { written: written.length, removed: removed.length, backedUp: backedUp.length };
    log.info('[liveries] car synced', { leagueId: league.leagueId, carPath, ...counts, unchanged, failed });
    return result;
  } finally {
    // Also after a failure: writeCarPack changes the state file by file, and the records of what
    // it did write must not be lost.
    await save();
  }
}

/**
 * Returns the very object that lies in `known.cars`, creating it if needed, so later changes to it
 * are changes to `known`.
 */
function stateOf({ carPath, carName, league }: LeagueCar, { cars }: LiverySyncState): LiveryCarState {
  const { leagueId, name: leagueName } = league;
  cars[carPath] ??= { leagueId, leagueName, carPath, carName, stateHash: '', files: {}, custIds: [] };
  const state = cars[carPath];
  // The emptied hash forces a sync for the new league. The file records stay, because writeCarPack
  // needs them to recognise and take away the paints of drivers who are no longer planned.
  if (state.leagueId !== leagueId) Object.assign(state, { leagueId, stateHash: '' });
  return state;
}

/**
 * Stops at the first driver who is not intact. A state without drivers counts as intact.
 */
async function isIntact(paintsDir: string, state: LiveryCarState): Promise<boolean> {
  for (const custId of state.custIds) if (!(await isDriverIntact(paintsDir, state, custId))) return false;
  return true;
}
