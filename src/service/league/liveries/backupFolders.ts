// Files that had to leave a car's folder: each run moves them into a dated folder, with a list that says whose they were.
import { copyFile, mkdir, rm, stat } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';
import { isRecord } from '#common/lib/isRecord.ts';
import { hashFile } from '../../lib/hashFile.ts';
import { jsonFileStorage } from '../../lib/jsonFileStorage.ts';
import { removeFile } from '../../lib/removeFile.ts';
import { renameFile } from '../../lib/renameFile.ts';
import { isCarPath, namesIn, WRITING } from './packFiles.ts';

export interface BackupEntry {
  name: string;
  /** When the run began that moved it. */
  movedAt: string;
  leagueId: string;
  /** Null when it could not be read. */
  sha256: string | null;
  /** We had written it. */
  qor: boolean;
  /** How we know: by the record of the write, or by its content alone. */
  via?: 'record' | 'ledger';
  /** The move has begun; whether it happened tells the file's place. */
  pending?: true;
  /** A restore gave another file of this name back: those that come later go first. */
  passedOver?: true;
}

export type MovedFile = Pick<BackupEntry, 'sha256' | 'qor' | 'via'>;

export interface BackupFolder {
  /** Moves a file out of the folder it lies in. */
  take(from: string, name: string, file: MovedFile): Promise<void>;
}

const INDEX = 'index.json';
/** How many runs' worth of our own replaced files stay. */
const RECORDS_KEPT = 3;

/** Beside the paints: on the same drive, and safe when the profile is deleted. */
export function backupRootOf(paintsDir: string): string {
  return join(dirname(paintsDir), `${basename(paintsDir) || 'paint'}-qor-backup`);
}

/** The operator's files lie in the root itself, by car. */
export const recordsArea = (backupRoot: string) => join(backupRoot, '_records');
export const restoreArea = (backupRoot: string) => join(backupRoot, '_restored');

export function createBackupFolder(
  areaRoot: string,
  { carPath, startedAt, leagueId }: { carPath: string; startedAt: Date; leagueId: string },
): BackupFolder {
  let folder: string | null = null;
  let entries: BackupEntry[] = [];
  const movedAt = startedAt.toISOString();

  return {
    async take(from, name, file) {
      if (!folder || (await exists(join(folder, name)))) {
        folder = await freeFolder(join(areaRoot, carPath), movedAt.replaceAll(/[:.]/g, '-'));
        entries = [];
      }
      const entry: BackupEntry = { name, movedAt, leagueId, ...file };
      await writeIndex(folder, [...entries, { ...entry, pending: true }]);
      await moveFile(join(from, name), join(folder, name));
      entries.push(entry);
      await writeIndex(folder, entries);
    },
  };
}

async function freeFolder(carRoot: string, stamp: string): Promise<string> {
  for (let count = 1; ; count++) {
    const folder = join(carRoot, count === 1 ? stamp : `${stamp}-${count}`);
    if (await exists(folder)) continue;
    await mkdir(folder, { recursive: true });
    return folder;
  }
}

/** Their car paths. */
export async function carsWithBackups(backupRoot: string): Promise<string[]> {
  return (await namesIn(backupRoot)).filter(isCarPath);
}

/** The folders of a car, the oldest first. */
export async function backupFolders(areaRoot: string, carPath: string): Promise<string[]> {
  const carRoot = join(areaRoot, carPath);
  const names = await namesIn(carRoot);
  return names.sort((a, b) => a.localeCompare(b, 'en', { numeric: true })).map((name) => join(carRoot, name));
}

/** Null for a list that is missing or can't be read. */
export async function readIndex(folder: string): Promise<BackupEntry[] | null> {
  const index = await jsonFileStorage(join(folder, INDEX))
    .read()
    .catch(() => null);
  return isRecord(index) && Array.isArray(index.files) ? (index.files as BackupEntry[]) : null;
}

export function writeIndex(folder: string, files: readonly BackupEntry[]): Promise<void> {
  return jsonFileStorage(join(folder, INDEX)).write({ carPath: basename(dirname(folder)), files });
}

/** The files that were moved there. */
export async function filesIn(folder: string): Promise<string[]> {
  return (await namesIn(folder)).filter((name) => name !== INDEX && !name.endsWith('.tmp'));
}

/** Settles the moves that a killed service left open. */
export async function repairPending(areaRoot: string, carPath: string): Promise<void> {
  for (const folder of await backupFolders(areaRoot, carPath)) {
    const entries = await readIndex(folder);
    if (!entries?.some(({ pending }) => pending)) continue;
    const files = await filesIn(folder);
    const kept = entries
      .filter(({ name, pending }) => !pending || files.includes(name))
      .map(({ pending: _settled, ...entry }) => entry);
    if (kept.length === 0 && files.length === 0) await removeFolder(folder);
    else await writeIndex(folder, kept);
  }
}

/** Deletes old files of ours, and nothing else: whoever wrote into one while it was being moved keeps it. */
export async function pruneRecords(backupRoot: string, carPath: string): Promise<void> {
  const folders = await backupFolders(recordsArea(backupRoot), carPath);
  for (const folder of folders.slice(0, -RECORDS_KEPT)) {
    if (await holdsOnlyOurs(folder)) await removeFolder(folder);
  }
}

async function holdsOnlyOurs(folder: string): Promise<boolean> {
  const entries = await readIndex(folder);
  if (!entries) return false;
  for (const name of await filesIn(folder)) {
    const entry = entries.find((candidate) => candidate.name === name);
    if (!entry?.qor || entry.via !== 'record' || entry.pending) return false;
    if ((await hashFile(join(folder, name))) !== entry.sha256) return false;
  }
  return true;
}

/** One that another program holds for longer goes with a later run. */
export async function removeFolder(folder: string): Promise<void> {
  await rm(folder, { recursive: true, maxRetries: 5 }).catch(() => {});
}

/** Also to another drive, where a file appears only when it is whole. */
export async function moveFile(from: string, to: string): Promise<void> {
  try {
    await renameFile(from, to);
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EXDEV') throw error;
    await copyFile(from, to + WRITING);
    await renameFile(to + WRITING, to);
    await removeFile(from);
  }
}

export async function exists(path: string): Promise<boolean> {
  return (await stat(path).catch(unlessMissing)) !== null;
}

/** For `catch`: null when there is nothing. */
export function unlessMissing(error: NodeJS.ErrnoException): null {
  if (error.code === 'ENOENT') return null;
  throw error;
}
