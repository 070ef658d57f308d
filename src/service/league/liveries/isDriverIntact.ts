import { join } from 'node:path';
import { exists } from './backupFolders.ts';
import type { LiveryCarState } from './contracts.ts';
import { packFilesOf } from './packFiles.ts';
import { matchesRecord } from './restoreCar.ts';

/** Whether the driver's files are as the last sync left them: those that he has, and those that he may not have. */
export async function isDriverIntact(
  paintsDir: string,
  { carPath, custIds, files, absent }: LiveryCarState,
  custId: number,
): Promise<boolean> {
  if (!custIds.includes(custId)) return false;
  const pathOf = (name: string) => join(paintsDir, carPath, name);
  for (const [name, record] of Object.entries(files)) {
    if (record.custId === custId && !(await matchesRecord(pathOf(name), record))) return false;
  }
  const unwanted = absent
    ? Object.keys(absent).filter((name) => absent[name] === custId)
    : packFilesOf(custId).filter((name) => !files[name]);
  for (const name of unwanted) if (await exists(pathOf(name))) return false;
  return true;
}
