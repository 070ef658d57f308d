import { compileCalculation } from '../calc/compileCalculation.ts';
import { compileScopeFor } from '../calc/compileCollections.ts';
import { customFieldRefs, missingCustomFields } from './customFieldRefs.ts';
import type { CustomDataCollection } from './types.ts';
import { validateCollections } from './validateCollections.ts';

export type ExportedCollections =
  | { readonly ok: true; readonly collections: CustomDataCollection[] }
  /** "custom_data_missing", "custom_data_invalid" or what the check of the tables says. */
  | { readonly ok: false; readonly error: string };

/** The tables that the documents read, with those that their calculated fields read; without rows they keep their form. */
export function collectionsForExport(
  documents: unknown,
  collections: readonly CustomDataCollection[],
  withRows = false,
): ExportedCollections {
  if (missingCustomFields(documents, collections).length > 0)
    return { ok: false, error: 'custom_data_missing' };

  const needed = new Set(customFieldRefs(documents).map(({ collectionId }) => collectionId));
  // A set that grows while it is walked: tables are followed to any depth, each once.
  for (const id of needed) {
    const collection = collections.find((entry) => entry.id === id);
    for (const { calculation } of collection?.fields ?? []) {
      if (calculation === undefined || !collection) continue;
      const compiled = compileCalculation(calculation, compileScopeFor(collections, collection));
      if (!compiled.ok) return { ok: false, error: 'custom_data_invalid' };
      for (const { collectionId } of compiled.plan.fields) needed.add(collectionId);
    }
  }

  const kept = collections
    .filter(({ id }) => needed.has(id))
    .map((collection) => (withRows ? collection : { ...collection, rows: {} }));
  const fault = validateCollections(kept);
  return fault ? { ok: false, error: fault.error } : { ok: true, collections: structuredClone(kept) };
}
