// Writes a league's paints into the folder of one car. Whatever has to leave goes into backups first.
import { mkdir, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { setImmediate as nextTurn } from 'node:timers/promises';
import { hashFile } from '../../lib/hashFile.ts';
import { removeFile } from '../../lib/removeFile.ts';
import { renameFile } from '../../lib/renameFile.ts';
import { writeFlushed } from '../../lib/writeFileAtomic.ts';
import { createBackupFolder, exists, pruneRecords, recordsArea, repairPending } from './backupFolders.ts';
import type { LiveryCarState, LiveryManifest } from './contracts.ts';
import { deleteUnfinished, isCarPath, WRITING } from './packFiles.ts';
import { createPackImages, type ImageSource } from './packImages.ts';
import type { MadeFile } from './paintJob.ts';
import {
  type DriverPlan,
  defaultPackOptions,
  type PackOptions,
  type PackPlan,
  paintKey,
  planLiveryPack,
} from './planLiveryPack.ts';
import { matchesRecord } from './restoreCar.ts';
import { readWrittenHashes } from './writtenHashes.ts';

export interface CarPackTask {
  paintsDir: string;
  backupRoot: string;
  manifest: LiveryManifest;
  /** Is brought up to date, also when it fails half-way. */
  state: LiveryCarState;
  source: ImageSource;
  now: Date;
  options?: PackOptions;
}

export interface CarPackResult {
  /** Names of files. */
  written: string[];
  /**
   * A file that is merely replaced counts as written and is not listed here.
   */
  removed: string[];
  /** The operator's. */
  backedUp: string[];
  /**
   * Counts files, not drivers.
   */
  unchanged: number;
  failedDrivers: number[];
  bannerFailed: boolean;
  warnings: string[];
  plan: PackPlan;
}

/** A driver can lose his paint, and then the map that belongs to another. */
const MAX_PASSES = 3;
const BANNER_WARNING =
  'The windscreen banner could not be downloaded or read: paints were written without it (retried on the next sync).';

/** Rejects when the car's path, the base paint or the disk is at fault. */
export async function writeCarPack(task: CarPackTask): Promise<CarPackResult> {
  const { manifest, state, source, now, options = defaultPackOptions } = task;
  const folder = await openCarFolder(task);
  const images = createPackImages(manifest, options, source);
  // Kept across the passes and handed to the planner each time, so that a new plan can allow for
  // the drivers who failed.
  const failed = new Set<number>();
  const written = new Set<string>();
  const removed: string[] = [];
  let unchanged = 0;

  /** False when his paint can't be used. */
  async function writeDriver({ custId, files }: DriverPlan, isFirstPass: boolean): Promise<boolean> {
    for (const file of files) {
      const decalSide = file.from === 'decal' ? await images.decalSide(custId) : 0;
      const key = paintKey(file, manifest, options, { decalSide });
      const record = state.files[file.name];
      // The key tells that the same paint is still wanted, matchesRecord that the file on the disk
      // is still the one we wrote. If only its time differs, the hash decides, so a copied file is
      // not written again.
      if (record?.fp === key && (await matchesRecord(folder.pathOf(file.name), record))) {
        // Later passes meet the same files again, among them those the first pass has just
        // written.
        if (isFirstPass) unchanged++;
        continue;
      }
      const content = await images.contentOf(file);
      // Without his paint or spec the driver is given up. Any other file that yields no content,
      // such as a decal, is skipped and he goes on.
      if (!content && (file.from === 'paint' || file.from === 'spec')) return false;
      if (!content) continue;
      // Asked after the content was made, so that a banner that failed on the way goes into the
      // key that is saved.
      const withBanner = !images.bannerFailed();
      const fp = paintKey(file, manifest, options, { decalSide, withBanner });
      await folder.put(file.name, content);
      // The record can only be set after put, which deletes the old one through retire. Size and
      // time are read back from the disk because matchesRecord compares against exactly these.
      const { size, mtimeMs } = await stat(folder.pathOf(file.name));
      state.files[file.name] = { fp, custId, size, mtimeMs, hash: content.hash };
      written.add(file.name);
      await nextTurn();
    }
    return true;
  }

  let plan = planLiveryPack(manifest, options);
  // A pass that adds no failure is the last. If driver 7 fails in the first, failed grows from 0
  // to 1 and a second plan is made; if nobody new fails there, 1 equals 1 and the loop ends.
  for (let pass = 1; pass <= MAX_PASSES; pass++) {
    const failedBefore = failed.size;
    plan = planLiveryPack(manifest, options, failed);
    for (const driver of plan.drivers) {
      if (!(await writeDriver(driver, pass === 1))) {
        failed.add(driver.custId);
        continue;
      }
      // Reached only when his files went through: a driver who fails in this pass loses nothing
      // here.
      for (const name of driver.removes) if (await folder.retire(name)) removed.push(name);
    }
    if (failed.size === failedBefore) break;
  }

  const custIds = plan.drivers.map(({ custId }) => custId);
  // Clears up after drivers who are not in the last plan. Object.entries gives a list of its own,
  // so records can be deleted while the loop runs.
  for (const [name, record] of Object.entries(state.files)) {
    if (custIds.includes(record.custId)) continue;
    // What somebody else has changed since is his.
    if ((await matchesRecord(folder.pathOf(name), record)) && (await folder.retire(name))) removed.push(name);
    // Dropped in either case: a file that was changed stays in the folder, but its record no
    // longer claims it.
    delete state.files[name];
  }
  await pruneRecords(task.backupRoot, manifest.carPath);

  // Maps each name planned for removal to its driver: with two such names for driver 7, both point
  // to 7.
  state.absent = Object.fromEntries(
    plan.drivers.flatMap(({ custId, removes }) => removes.map((name) => [name, custId])),
  );
  state.custIds = custIds;
  state.leagueName = manifest.leagueName;
  state.carName = manifest.carName;
  state.syncedAt = now.toISOString();
  const bannerFailed = images.bannerFailed();
  return {
    written: [...written],
    removed,
    backedUp: folder.backedUp,
    unchanged,
    bannerFailed,
    plan,
    failedDrivers: [...failed],
    warnings: [...(bannerFailed ? [BANNER_WARNING] : []), ...plan.warnings],
  };
}

/**
 * Gets the folder ready, then hands out the means to change it. The path is checked before
 * anything is created, and interrupted moves are repaired before new backups begin. `state` is
 * shared with writeCarPack: retire deletes from the same records that writeDriver fills.
 */
async function openCarFolder({ paintsDir, backupRoot, manifest, state, now }: CarPackTask) {
  const { carPath, leagueId } = manifest;
  if (!isCarPath(carPath)) throw new Error(`bad car path ${JSON.stringify(carPath)}`);
  const folder = join(paintsDir, carPath);
  const pathOf = (name: string) => join(folder, name);
  await mkdir(folder, { recursive: true });
  await deleteUnfinished(folder);
  await repairPending(backupRoot, carPath);
  await repairPending(recordsArea(backupRoot), carPath);
  const hashes = await readWrittenHashes(backupRoot, carPath);
  const run = { carPath, leagueId, startedAt: now };
  const backups = createBackupFolder(backupRoot, run);
  const records = createBackupFolder(recordsArea(backupRoot), run);
  const backedUp: string[] = [];

  /** Moves away what lies under the name; false when nothing did. */
  async function retire(name: string): Promise<boolean> {
    const record = state.files[name];
    // The record goes even when no file is there; the copy in `record` is still needed for the
    // comparison below.
    delete state.files[name];
    if (!(await exists(pathOf(name)))) return false;
    const sha256 = await hashFile(pathOf(name));
    if (sha256 === record?.hash && (await matchesRecord(pathOf(name), record))) {
      await records.take(folder, name, { sha256, qor: true, via: 'record' });
    } else if (hashes.has(name, sha256)) {
      // We wrote this content once, but the record is lost or no longer fits. Marked qor, it is
      // not brought back by restoreCar as the operator's.
      await backups.take(folder, name, { sha256, qor: true, via: 'ledger' });
    } else {
      // Neither the record nor the hashes know it, so it counts as the operator's, and restoreCar
      // may bring it back.
      await backups.take(folder, name, { sha256, qor: false });
      backedUp.push(name);
    }
    return true;
  }

  // The new content is completely written under a temporary name before the old file leaves, so a
  // failed write costs nothing that was there. The rename comes last, once the name is free.
  async function put(name: string, { bytes, hash }: MadeFile): Promise<void> {
    const temporary = pathOf(name) + WRITING;
    await writeFlushed(temporary, bytes);
    try {
      await retire(name);
      // Only now: the operator's file may have had the same content.
      await hashes.add(name, hash);
      // His paint program may have saved another one meanwhile.
      await retire(name);
      await renameFile(temporary, pathOf(name));
    } catch (error) {
      // A failed clean-up is swallowed so that the caller gets the error that caused it.
      await removeFile(temporary).catch(() => {});
      throw error;
    }
  }

  // `backedUp` is the live array: it is empty now and grows with each retire that finds an
  // operator's file.
  return { pathOf, retire, put, backedUp };
}
