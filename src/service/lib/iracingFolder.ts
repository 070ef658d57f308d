import { existsSync } from 'node:fs';
import { join } from 'node:path';

/** A folder that the simulator keeps with the user's documents; null before it has made it. */
export function iracingFolder(documents: readonly string[], name: 'paint' | 'screenshots'): string | null {
  return (
    documents.map((folder) => join(folder, 'iRacing', name)).find((folder) => existsSync(folder)) ?? null
  );
}
