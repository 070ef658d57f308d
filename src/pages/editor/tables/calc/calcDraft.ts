// A calculated column while it is edited: as a recipe, as a simple formula or step by step.

import { compileCalculation } from '#common/document/calc/compileCalculation.ts';
import { compileScopeFor } from '#common/document/calc/compileCollections.ts';
import { fieldRefKey } from '#common/document/calc/fieldRefKey.ts';
import type { CalcValueType } from '#common/document/calc/types.ts';
import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import type { CustomDataCollection, CustomDataField } from '#common/document/data/types.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { diagnoseUnitMismatch, type UnitDiagnosis } from '../../data/calc/diagnoseUnitMismatch.ts';
import { firstDriverNumberField } from '../../data/calc/nodes.ts';
import type { CalcRecipe } from '../../data/calc/recipes.ts';
import {
  expressionToFormula,
  formulaToExpression,
  type SimpleFormula,
} from '../../data/calc/simpleFormula.ts';
import { putField } from '../changeTable.ts';
import { type CalculationPlan, calculationPlan } from '../sheet/calculationPlan.ts';

/**
 * The mode decides which member counts. In the mode "simple" `treeOf` builds the expression from
 * `formula`, and `tree` may still hold the calculation from before the edits.
 */
export interface CalcDraft {
  readonly name: string;
  readonly mode: 'simple' | 'recipe' | 'steps';
  /** Of the mode "simple". */
  readonly formula: SimpleFormula | null;
  /** Of the other two. */
  readonly tree: unknown;
  readonly recipe: CalcRecipe | null;
}

export interface CalcSite {
  /**
   * Needed for a new column too: `checkDraft` puts the column into the table under this id and
   * looks up its faults by it.
   */
  readonly id: string;
  /** Absent for a new column. */
  readonly field: CustomDataField | undefined;
  readonly owner: CustomDataCollection;
  readonly tables: readonly CustomDataCollection[];
}

/** A new column begins with the first number of its table. */
export function firstDraft({ field, owner, tables }: CalcSite, name: string): CalcDraft {
  const draft = { name: field?.name ?? name, recipe: null };
  // A stored calculation that can't be read as a simple formula gives null here and opens step by
  // step. A new column starts as a sum of two operands, the second being 0.
  const formula = field
    ? expressionToFormula(field.calculation)
    : { op: 'sum' as const, values: [firstOperand(owner, tables), { kind: 'number' as const, value: 0 }] };
  return { ...draft, mode: formula ? 'simple' : 'steps', formula, tree: field?.calculation };
}

function firstOperand(
  owner: CustomDataCollection,
  tables: readonly CustomDataCollection[],
): SimpleFormula['values'][number] {
  // Calculated numbers are passed over. Without a plain one, a table of the scope `driver` looks
  // for a number in the other tables, and any other table starts with 0.
  const own = owner.fields.find(({ type, calculation }) => type === 'number' && calculation === undefined);
  const ref = own
    ? { collectionId: owner.id, fieldId: own.id }
    : owner.scope === 'driver' && firstDriverNumberField(tables, owner.id);
  return ref ? { kind: 'field', ...ref } : { kind: 'number', value: 0 };
}

export function withRecipe(
  draft: CalcDraft,
  recipe: CalcRecipe,
  { field, owner, tables }: CalcSite,
  t: Translate,
): CalcDraft {
  // `fill` can fit the recipe to the tables at hand; where it is absent or finds nothing, the
  // fixed expression is used. The clone keeps the draft from sharing objects with the recipe.
  const tree = structuredClone(recipe.fill?.(tables, owner.id) ?? recipe.expression);
  // A recipe with controls never becomes a simple formula, because its controls point at places in
  // the tree. Of the rest, those that can't be read as a formula open as steps if they have
  // `fill`, and as a recipe otherwise.
  const formula = recipe.controls ? null : expressionToFormula(tree);
  return {
    name: field ? draft.name : t(recipe.name),
    mode: formula ? 'simple' : recipe.fill ? 'steps' : 'recipe',
    formula,
    tree,
    recipe,
  };
}

export function treeOf({ mode, formula, tree }: CalcDraft, { field, owner, tables }: CalcSite): unknown {
  if (mode !== 'simple' || !formula) return tree;
  // Only a number column passes its unit on to the conversion.
  const unit = field?.type === 'number' ? field.unit : undefined;
  return formulaToExpression(formula, compileScopeFor(tables, owner), unit);
}

export interface CheckedDraft {
  readonly tree: unknown;
  /** What it gives; null while it can't be worked out. */
  readonly output: CalcValueType | null;
  /** The column as it would be; null while something is wrong. */
  readonly field: CustomDataField | null;
  readonly error: string | null;
  /** Of the step that is wrong; null where none is. */
  readonly errorPath: string | null;
  readonly diagnosis: UnitDiagnosis | null;
  readonly plan: CalculationPlan;
}

/** `canChangeField`: whether another unit of the column would spoil nothing else. */
export function checkDraft(
  draft: CalcDraft,
  site: CalcSite,
  canChangeField: (fieldId: string) => boolean,
  t: Translate,
): CheckedDraft {
  const { id, field, owner, tables } = site;
  const catalogue = compileScopeFor(tables, owner);
  const tree = treeOf(draft, site);
  // Compiling comes first, since the output type is needed to make the column. If it fails, the
  // plan is that of the tables as they stand, without the draft.
  const compiled = compileCalculation(tree, catalogue);
  if (!compiled.ok) {
    const { code, path } = compiled.issue;
    const diagnosis =
      code === 'unit_mismatch'
        ? diagnoseUnitMismatch(tree, path, { catalogue, owner, tables, canChangeField }, t)
        : null;
    // The path from a diagnosis goes before the compiler's. The latter loses its root sign:
    // `$.left.value` becomes `left.value`, the form that the steps use.
    const errorPath = diagnosis?.path ?? path.replace(/^\$\.?/, '');
    return {
      tree,
      output: null,
      field: null,
      error: code,
      errorPath,
      diagnosis,
      plan: calculationPlan(tables),
    };
  }
  const { output } = compiled.plan;
  // An existing column keeps its type and unit even if the expression now gives something else; a
  // new one takes both from the result.
  const type = field?.type ?? output.type;
  const unit = field ? field.unit : output.type === 'number' ? output.unit : undefined;
  const made: CustomDataField = { id, name: draft.name, type, ...(unit && { unit }), calculation: tree };
  const withField = putField(made)(owner);
  // Worked out with the column in place, so that faults which arise only between columns are
  // found. The owner is matched by id and has to be among `tables`, or the plan would miss the
  // draft.
  const plan = calculationPlan(tables.map((table) => (table.id === owner.id ? withField : table)));
  // The number of fields is tested with the new column included, and goes before a fault from the
  // plan. Either error leaves `field` null, while `output` is still given.
  const error =
    withField.fields.length > customDataLimits.fields
      ? 'field_limit'
      : (plan.faults.get(fieldRefKey({ collectionId: owner.id, fieldId: id })) ?? null);
  return { tree, output, field: error ? null : made, error, errorPath: null, diagnosis: null, plan };
}
