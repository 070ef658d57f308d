import { renameFile } from './renameFile.ts';

/** Moves a file that can't be used to `<path><suffix>`, so that nothing overwrites it. Answers the new path, null when it could not be moved. */
export async function setAside(path: string, suffix = `.corrupt-${Date.now()}`): Promise<string | null> {
  const aside = path + suffix;
  try {
    await renameFile(path, aside);
    return aside;
  } catch {
    return null;
  }
}
