// Finds the two numbers that don't go together, and how one press mends it: "seconds and a plain number".
import { compileCalculation } from '#common/document/calc/compileCalculation.ts';
import type { CalcCompileScope } from '#common/document/calc/types.ts';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { CalcUnit } from '#common/domain/calcLimits.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { unitLabel } from '../dataWords.ts';
import { calcOperandLabel, calcStepLabel } from './calcLabels.ts';
import { type CalcNode, calcNodeAt, isCalcNode } from './nodes.ts';

/**
 * A literal carries its unit inside the expression, so a path is enough to mend it. A field
 * declares its unit in the table, so that fix names the field and reaches beyond this expression.
 */
export type UnitFix =
  | { readonly kind: 'literal'; readonly path: string; readonly unit: CalcUnit }
  | { readonly kind: 'field'; readonly fieldId: string; readonly name: string; readonly unit: CalcUnit };

export interface UnitDiagnosis {
  /** Leads from the expression to the step that can't be worked out. */
  readonly path: string;
  readonly message: string;
  readonly fixes: readonly UnitFix[];
}

interface Edited {
  readonly catalogue: CalcCompileScope;
  /** The table in which the field stands. */
  readonly owner: CustomDataCollection;
  readonly tables: readonly CustomDataCollection[];
  /** Whether another unit of the field would spoil nothing else. */
  readonly canChangeField?: (fieldId: string) => boolean;
}

interface Operand {
  readonly key: string;
  readonly node: CalcNode;
  readonly unit: CalcUnit;
}

/**
 * The members of a kind whose units are held against each other. "minmax" is absent because its
 * number of values varies; `operandsOf` builds those keys.
 */
const operandKeys: Readonly<Record<string, readonly string[]>> = {
  math: ['left', 'right'],
  compare: ['left', 'right'],
  if: ['then', 'else'],
  fallback: ['value', 'otherwise'],
};

/** `issuePath`: of an issue "unit_mismatch". Null where it is about something else than two numbers. */
export function diagnoseUnitMismatch(
  expression: unknown,
  issuePath: string,
  edited: Edited,
  t: Translate,
): UnitDiagnosis | null {
  // "$.left.right" becomes "left.right", and a bare "$" becomes "", the root, which is the form
  // that `calcNodeAt` reads.
  const path = issuePath.replace(/^\$\.?/, '');
  const step = calcNodeAt(expression, path);
  if (!isCalcNode(step)) return null;
  const pair = clashIn(step, operandsOf(step, edited.catalogue));
  if (!pair) return null;
  const [first, second] = pair;
  const isProduct = step.kind === 'math' && step.op === 'multiply';
  const isQuotient = step.kind === 'math' && step.op === 'divide';
  // Operand keys are relative to the step, while fixes need places from the root: "values.1" in
  // the step at "then" becomes "then.values.1".
  const place = (key: string) => (path ? `${path}.${key}` : key);
  // Each operand is offered the unit that suits the other, the second one first. For seconds plus
  // a plain 5, the 5 may become seconds. In a product either side may become a plain number; in a
  // quotient the divisor may become plain, or the dividend may take the divisor's unit.
  return {
    path,
    message: t(`control.myData.calcError.${isProduct ? 'unitsMultiply' : 'unitsAt'}`, {
      step: calcStepLabel(expression, path, t),
      first: calcOperandLabel(first.node, edited.tables, t),
      second: calcOperandLabel(second.node, edited.tables, t),
      firstUnit: unitLabel(first.unit, t),
      secondUnit: unitLabel(second.unit, t),
    }),
    fixes: [
      ...fixOf(second, isProduct || isQuotient ? 'scalar' : first.unit, place(second.key), edited),
      ...fixOf(first, isProduct ? 'scalar' : second.unit, place(first.key), edited),
    ],
  };
}

function operandsOf(step: CalcNode, catalogue: CalcCompileScope): readonly Operand[] {
  const count = step.kind === 'minmax' && Array.isArray(step.values) ? step.values.length : 0;
  const keys = operandKeys[step.kind] ?? Array.from({ length: count }, (_, index) => `values.${index}`);
  // Each operand is compiled by itself. One that fails or gives no number drops out, but the rest
  // keep their own keys, so the places of the fixes stay right.
  return keys.flatMap((key) => {
    const node = calcNodeAt(step, key);
    const compiled = compileCalculation(node, catalogue);
    if (!compiled.ok || compiled.plan.output.type !== 'number') return [];
    return [{ key, node: node as CalcNode, unit: compiled.plan.output.unit }];
  });
}

function clashIn({ kind, op }: CalcNode, operands: readonly Operand[]): readonly [Operand, Operand] | null {
  // A product bears one unit at most: seconds times a plain number passes, seconds times seconds
  // clashes. A quotient passes with equal units or a plain divisor, so a plain number over seconds
  // clashes. Elsewhere the units must be equal.
  const clashes = (first: Operand, second: Operand) => {
    if (kind === 'math' && op === 'multiply') return first.unit !== 'scalar' && second.unit !== 'scalar';
    const differs = first.unit !== second.unit;
    return kind === 'math' && op === 'divide' ? differs && second.unit !== 'scalar' : differs;
  };
  // Takes the first clashing pair in order: units of seconds, seconds and count yield the first
  // and third operands.
  for (const [index, first] of operands.entries()) {
    const second = operands.slice(index + 1).find((later) => clashes(first, later));
    if (second) return [first, second];
  }
  return null;
}

function fixOf(
  { node, unit: now }: Operand,
  unit: CalcUnit,
  path: string,
  { owner, canChangeField = () => true }: Edited,
): readonly UnitFix[] {
  if (node.kind === 'literal') return [{ kind: 'literal', path, unit }];
  // Only a plain number may become a count: all other units say what was measured.
  if (node.kind !== 'field' || node.collectionId !== owner.id || now !== 'scalar' || unit !== 'count')
    return [];
  const field = owner.fields.find(({ id }) => id === node.fieldId);
  // A calculated field is left out, as is one that the caller's `canChangeField` refuses; without
  // that callback no field is refused on this ground.
  if (field?.type !== 'number' || field.calculation !== undefined || !canChangeField(field.id)) return [];
  return [{ kind: 'field', fieldId: field.id, name: field.name, unit }];
}
