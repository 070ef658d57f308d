// The files of the league data folder, two for each league.
import { readdir, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import { defaultDataScope, isDataScopeId } from '#common/domain/dataScope.ts';
import { type JsonStorage, jsonFileStorage } from '../../lib/jsonFileStorage.ts';
import { removeFile } from '../../lib/removeFile.ts';
import { renameFile } from '../../lib/renameFile.ts';
import { setAside } from '../../lib/setAside.ts';

export interface DataFiles {
  /** The operator's tables. */
  customData(scope: string): JsonStorage;
  /** The championships, while another league is in use. */
  championships(scope: string): JsonStorage;
  /** The championships of a league that is being copied: a league only counts once `finishCopy` has given them their place. */
  copiedChampionships(scope: string): JsonStorage;
  finishCopy(scope: string): Promise<void>;
  /** Leagues of which a killed process has copied a part. */
  halfCopies(): Promise<string[]>;
  /** The leagues that have a file. */
  scopes(): Promise<string[]>;
  /** True as well when nobody can tell. */
  exist(scope: string): Promise<boolean>;
  remove(scope: string): Promise<void>;
  removeChampionships(scope: string): Promise<void>;
  removeCustomData(scope: string): Promise<void>;
  /** Makes room for other tables. Answers how to bring back what lay there. */
  setCustomDataAside(scope: string): Promise<() => Promise<void>>;
}

type Kind = 'custom-data' | 'championship-data' | 'copied-championships';

export function dataFilesIn(folder: string): DataFiles {
  const path = (kind: Kind, scope: string) =>
    join(folder, scope === defaultDataScope ? `${kind}.json` : `${kind}.${scope}.json`);
  const both = (scope: string) => [path('custom-data', scope), path('championship-data', scope)];
  return {
    customData: (scope) =>
      jsonFileStorage(path('custom-data', scope), { maxBytes: customDataLimits.storeBytes }),
    championships: (scope) => jsonFileStorage(path('championship-data', scope)),
    copiedChampionships: (scope) => jsonFileStorage(path('copied-championships', scope)),
    finishCopy: (scope) => renameFile(path('copied-championships', scope), path('championship-data', scope)),
    async halfCopies() {
      const names = await readdir(folder).catch(() => []);
      return names.flatMap((name) => /^copied-championships\.(.+)\.json$/.exec(name)?.[1] ?? []);
    },
    async scopes() {
      const names = await readdir(folder).catch(() => []);
      return names.map(scopeOfDataFile).filter((scope) => scope !== null);
    },
    async exist(scope) {
      const missing = await Promise.all(both(scope).map(isMissing));
      return missing.includes(false);
    },
    async remove(scope) {
      // First what marks half a copy: should the rest stay, nothing may delete it once somebody works with it.
      for (const file of [path('copied-championships', scope), ...both(scope)]) await removeFile(file);
    },
    removeChampionships: (scope) => removeFile(path('championship-data', scope)),
    removeCustomData: (scope) => removeFile(path('custom-data', scope)),
    async setCustomDataAside(scope) {
      const file = path('custom-data', scope);
      const aside = await setAside(file);
      if (!aside) throw new Error(`the damaged tables of the league "${scope}" can not be moved away`);
      return () => renameFile(aside, file);
    },
  };
}

/** Null for a file of something else. */
export function scopeOfDataFile(name: string): string | null {
  const [file, scope = defaultDataScope] = /^(?:custom|championship)-data(?:\.(.+))?\.json$/.exec(name) ?? [];
  return file !== undefined && isDataScopeId(scope) ? scope : null;
}

async function isMissing(path: string): Promise<boolean> {
  try {
    await stat(path);
    return false;
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === 'ENOENT';
  }
}
