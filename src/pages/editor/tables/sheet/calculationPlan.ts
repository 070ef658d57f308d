import { type CompiledCollections, compileCollections } from '#common/document/calc/compileCollections.ts';
import { fieldRefKey } from '#common/document/calc/fieldRefKey.ts';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { calcGraphLimits } from '#common/domain/calcLimits.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { storableTables } from '../../data/storableTables.ts';

export interface CalculationPlan {
  readonly plan: CompiledCollections | null;
  /** Why some columns can't be worked out at all: codes, by `fieldRefKey`. */
  readonly faults: ReadonlyMap<string, string>;
}

/** One column that can't be worked out takes no other with it, unless that reads it. */
export const calculationPlan = oncePer((tables: readonly CustomDataCollection[]): CalculationPlan => {
  const faults = new Map<string, string>();
  // A cell that can't be read says so itself: for calculations it is empty.
  let sound: readonly CustomDataCollection[] = storableTables(tables, []).tables;
  for (let tries = 0; tries <= 4 * calcGraphLimits.fields; tries++) {
    const compiled = compileCollections(sound);
    if (compiled.ok) return { plan: compiled.plan, faults };
    const { field: ref, code } = compiled.issue;
    if (!ref) break;
    faults.set(fieldRefKey(ref), code);
    sound = sound.map((table) =>
      table.id === ref.collectionId
        ? { ...table, fields: table.fields.filter(({ id }) => id !== ref.fieldId) }
        : table,
    );
  }
  return { plan: null, faults };
});
