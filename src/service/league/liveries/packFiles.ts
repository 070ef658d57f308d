// The names of the files that a league may put into a car's folder.
import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { isDeviceName } from '../../lib/isDeviceName.ts';
import { removeFile } from '../../lib/removeFile.ts';

/** While a file is being written. */
export const WRITING = '.qor.tmp';

const carPathPattern = /^[a-z\d](?:[\w .-]{0,78}[\w-])?$/i;
const packFilePattern = /^car_(?:(?:num_|decal_)?\d+\.tga|spec_\d+\.mip)$/i;

/** Whether it names a folder of its own within the paints folder, on every system. */
export function isCarPath(value: unknown): value is string {
  return typeof value === 'string' && carPathPattern.test(value) && !isDeviceName(value);
}

export const isPackFile = (name: string): boolean => packFilePattern.test(name);

export const packFileOf = {
  paint: (custId: number) => `car_${custId}.tga`,
  numberedPaint: (custId: number) => `car_num_${custId}.tga`,
  decal: (custId: number) => `car_decal_${custId}.tga`,
  spec: (custId: number) => `car_spec_${custId}.mip`,
};

export function packFilesOf(custId: number): string[] {
  return Object.values(packFileOf).map((name) => name(custId));
}

/** Empty without the folder. */
export async function namesIn(folder: string): Promise<string[]> {
  try {
    return await readdir(folder);
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return [];
    throw error;
  }
}

/** Deletes what writes that were broken off left in a car's folder. */
export async function deleteUnfinished(carFolder: string): Promise<void> {
  for (const name of await namesIn(carFolder)) {
    if (name.endsWith(WRITING) && isPackFile(name.slice(0, -WRITING.length))) {
      await removeFile(join(carFolder, name));
    }
  }
}
