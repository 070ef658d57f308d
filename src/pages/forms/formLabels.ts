// What the rows of all forms are called, for searches: they are fetched when somebody begins to search.
import { useEffect, useState } from 'react';
import { labelKeysOf } from './kit/settingsForm.tsx';
import { overlayForms } from './quick/overlayForms.ts';
import { quickSettingsOf } from './quick/quickSettingsTable.ts';

/** By overlay. */
export type FormLabels = ReadonlyMap<string, readonly string[]>;

export const noFormLabels: FormLabels = new Map();

let known: Promise<FormLabels> | null = null;

export function useFormLabels(isWanted: boolean): FormLabels {
  const [labels, setLabels] = useState(noFormLabels);
  useEffect(() => {
    if (isWanted) void readFormLabels().then(setLabels);
  }, [isWanted]);
  return labels;
}

/** Never fails: a form that can't be fetched is found by its name alone, until the next search. */
export function readFormLabels(): Promise<FormLabels> {
  known ??= fetchAll();
  return known;
}

async function fetchAll(): Promise<FormLabels> {
  const labels = await Promise.all(
    Object.entries(overlayForms).map(async ([key, load]) => {
      const quick = quickSettingsOf(key).map(({ labelKey }) => labelKey);
      try {
        return [key, [...new Set([...quick, ...labelKeysOf(await load())])]] as const;
      } catch {
        known = null;
        return [key, quick] as const;
      }
    }),
  );
  return new Map(labels);
}
