// Gives the operator his files back.
import { mkdir, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { hashFile } from '../../lib/hashFile.ts';
import {
  backupFolders,
  createBackupFolder,
  exists,
  filesIn,
  moveFile,
  readIndex,
  removeFolder,
  repairPending,
  restoreArea,
  unlessMissing,
  writeIndex,
} from './backupFolders.ts';
import type { FileRecord, LiveryCarState } from './contracts.ts';
import { deleteUnfinished, isCarPath, isPackFile, namesIn } from './packFiles.ts';
import { readWrittenHashes, type WrittenHashes } from './writtenHashes.ts';

/** Names of files. */
export interface RestoreResult {
  removedOurs: string[];
  restored: string[];
  /** The car has another file of that name. */
  keptInBackup: string[];
  /** Backups of what we had written ourselves. */
  qorCopiesLeft: string[];
}

/** Can be broken off at any moment: the next one goes on. */
export async function restoreCar(
  paintsDir: string,
  backupRoot: string,
  state: LiveryCarState,
  now: Date,
): Promise<RestoreResult> {
  const { carPath, leagueId } = state;
  if (!isCarPath(carPath)) throw new Error('bad car path');
  const carFolder = join(paintsDir, carPath);
  const result: RestoreResult = { removedOurs: [], restored: [], keptInBackup: [], qorCopiesLeft: [] };
  await repairPending(backupRoot, carPath);
  await repairPending(restoreArea(backupRoot), carPath);
  await deleteUnfinished(carFolder);
  const written = await readHashes(backupRoot, carPath);

  const away = createBackupFolder(restoreArea(backupRoot), { carPath, startedAt: now, leagueId });
  for (const name of (await namesIn(carFolder)).filter(isPackFile)) {
    const path = join(carFolder, name);
    const sha256 = await hashFile(path);
    const record = state.files[name];
    const isRecorded = sha256 === record?.hash && (await matchesRecord(path, record));
    if (!isRecorded && !written.has(name, sha256)) continue;
    await away.take(carFolder, name, { sha256, qor: true, via: isRecorded ? 'record' : 'ledger' });
    result.removedOurs.push(name);
  }
  state.files = {};
  state.stateHash = '';

  const backups = await listBackups(backupRoot, carPath, written);
  result.qorCopiesLeft = backups.filter(({ isOurs }) => isOurs).map(({ name }) => name);
  const present = new Set((await namesIn(carFolder)).map((name) => name.toLowerCase()));
  const returning: Backup[] = [];
  for (const backup of backups.filter(({ isOurs }) => !isOurs)) {
    const key = backup.name.toLowerCase();
    if (present.has(key)) result.keptInBackup.push(backup.name);
    else returning.push(backup);
    present.add(key);
  }
  await passOver(backups.filter((backup) => !backup.isOurs && !returning.includes(backup)));

  if (returning.length > 0) await mkdir(carFolder, { recursive: true });
  for (const { folder, name, sha256 } of returning) {
    const target = join(carFolder, name);
    // Another program may have written one meanwhile.
    if (await exists(target)) {
      result.keptInBackup.push(name);
      continue;
    }
    if (sha256) await written.remove(name, sha256);
    await moveFile(join(folder, name), target);
    result.restored.push(name);
  }
  for (const folder of await backupFolders(backupRoot, carPath)) {
    if ((await filesIn(folder)).length === 0) await removeFolder(folder);
  }
  return result;
}

/** How many files a restore would bring back. */
export async function countBackups(
  paintsDir: string,
  backupRoot: string,
  { carPath, files }: LiveryCarState,
): Promise<number> {
  const written = await readHashes(backupRoot, carPath);
  const backups = await listBackups(backupRoot, carPath, written);
  const names = new Set(backups.flatMap(({ isOurs, name }) => (isOurs ? [] : [name])));
  let count = 0;
  for (const name of names) {
    const path = join(paintsDir, carPath, name);
    const isFree =
      !(await exists(path)) ||
      (await matchesRecord(path, files[name])) ||
      written.has(name, await hashFile(path));
    if (isFree) count++;
  }
  return count;
}

/** Without the list our files are still known by their records, and no other is touched. */
function readHashes(backupRoot: string, carPath: string): Promise<WrittenHashes> {
  return readWrittenHashes(backupRoot, carPath).catch(() => ({
    has: () => false,
    add: async () => {},
    remove: async () => {},
  }));
}

interface Backup {
  folder: string;
  name: string;
  sha256: string | null;
  isOurs: boolean;
  wasPassedOver: boolean;
}

/** In the order in which they may return: what was there before the first write comes first. */
async function listBackups(backupRoot: string, carPath: string, written: WrittenHashes): Promise<Backup[]> {
  const backups: Backup[] = [];
  for (const folder of await backupFolders(backupRoot, carPath)) {
    const entries = (await readIndex(folder)) ?? [];
    for (const name of (await filesIn(folder)).filter(isPackFile)) {
      const entry = entries.find((candidate) => candidate.name === name);
      const sha256 = entry?.sha256 ?? (await hashFile(join(folder, name)).catch(() => null));
      const isOurs = entry?.qor ?? written.has(name, sha256);
      backups.push({ folder, name, sha256, isOurs, wasPassedOver: entry?.passedOver === true });
    }
  }
  return backups.sort((a, b) => Number(a.wasPassedOver) - Number(b.wasPassedOver));
}

/** Else the next restore would take them for what was there before its own time. */
async function passOver(backups: readonly Backup[]): Promise<void> {
  for (const folder of new Set(backups.map((backup) => backup.folder))) {
    const names = backups.filter((backup) => backup.folder === folder).map(({ name }) => name);
    const entries = await readIndex(folder);
    if (!entries) continue;
    await writeIndex(
      folder,
      entries.map((entry) => (names.includes(entry.name) ? { ...entry, passedOver: true } : entry)),
    );
  }
}

/** Whether the file is as we left it. Programs that copy files elsewhere, such as OneDrive, change its time alone. */
export async function matchesRecord(path: string, record: FileRecord | undefined): Promise<boolean> {
  if (!record) return false;
  const file = await stat(path).catch(unlessMissing);
  if (!file?.isFile() || file.size !== record.size) return false;
  if (file.mtimeMs !== record.mtimeMs && (await hashFile(path)) !== record.hash) return false;
  record.mtimeMs = file.mtimeMs;
  return true;
}
