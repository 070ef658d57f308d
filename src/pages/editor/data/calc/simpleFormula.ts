// The short form of a calculation, for whoever wants to add two columns: one operation on a few values.
import type { CalcCompileScope } from '#common/document/calc/types.ts';
import type { FieldRef } from '#common/document/data/types.ts';
import type { CalcUnit } from '#common/domain/calcLimits.ts';
import { type CalcNode, calcChoice, calcLiteral, calcSource, isCalcNode } from './nodes.ts';

/**
 * The kinds of nodes that the short form can hold. A typed number has no unit here; it gets one
 * when the expression is built.
 */
export type FormulaOperand =
  | { readonly kind: 'number'; readonly value: number }
  | ({ readonly kind: 'field' } & FieldRef)
  | { readonly kind: 'source'; readonly key: string };

/**
 * "sum" and "average" are no operations of a "math" step: they are built from "add", and the
 * average from a "divide" around it.
 */
export const formulaOps = ['sum', 'average', 'subtract', 'multiply', 'divide', 'if'] as const;
export const compareOps = ['eq', 'ne', 'lt', 'lte', 'gt', 'gte'] as const;

export interface SimpleFormula {
  readonly op: (typeof formulaOps)[number];
  /** All but sums and averages use the first two, "if" the first. */
  readonly values: readonly FormulaOperand[];
  // Of "if" alone:
  readonly compare?: (typeof compareOps)[number];
  /**
   * Read in the unit of the first value, so 90 beside a field in seconds means 90 seconds.
   */
  readonly threshold?: number;
  readonly whenTrue?: string;
  readonly whenFalse?: string;
}

type Catalogue = Pick<CalcCompileScope, 'field' | 'source'>;
/**
 * The longest sum or average that `expressionToFormula` still reads as a short form; longer chains
 * give null.
 */
const MAX_OPERANDS = 8;

/** `unit`: the one that the field declares. */
export function formulaToExpression(formula: SimpleFormula, catalogue: Catalogue, unit?: CalcUnit): CalcNode {
  const { op, values, compare = 'gte', threshold = 0, whenTrue = '', whenFalse = '' } = formula;
  const working = workingUnit(formula, catalogue, unit);
  // Typed numbers take the working unit unless the caller names another, as products and quotients
  // do.
  const node = (operand: FormulaOperand, as = working) => nodeOf(operand, as);
  const [first = zero, second = zero] = values;
  switch (op) {
    case 'sum':
      return chain(values, node);
    case 'average':
      // The divisor has no unit, so the result keeps that of the sum. Three values give (a + b +
      // c) / 3, and `expressionToFormula` knows an average by this divisor equalling the number of
      // values.
      return { kind: 'math', op: 'divide', left: chain(values, node), right: calcLiteral(values.length) };
    case 'subtract':
      return { kind: 'math', op, left: node(first), right: node(second) };
    case 'multiply':
    case 'divide':
      // Typed numbers stay plain here: doubling a time in seconds must not become seconds times
      // seconds.
      return { kind: 'math', op, left: node(first, 'scalar'), right: node(second, 'scalar') };
    case 'if':
      return calcChoice(
        { kind: 'compare', op: compare, left: node(first), right: numberIn(threshold, working) },
        calcLiteral(whenTrue),
        calcLiteral(whenFalse),
      );
  }
}

const zero: FormulaOperand = { kind: 'number', value: 0 };

function chain(values: readonly FormulaOperand[], node: (operand: FormulaOperand) => CalcNode): CalcNode {
  // The arrow keeps the index of `map` away from `node`, whose second parameter is a unit. Without
  // values the chain is a literal 0.
  const [first = calcLiteral(), ...rest] = values.map((value) => node(value));
  // Nests to the left: a, b and c become (a + b) + c, so `addends` reads them back in the same
  // order.
  return rest.reduce<CalcNode>((left, right) => ({ kind: 'math', op: 'add', left, right }), first);
}

/**
 * The unit matters to typed numbers alone; sources and fields bring their own.
 */
function nodeOf(operand: FormulaOperand, unit: CalcUnit): CalcNode {
  if (operand.kind === 'number') return numberIn(operand.value, unit);
  if (operand.kind === 'source') return calcSource(operand.key);
  const { collectionId, fieldId } = operand;
  return { kind: 'field', collectionId, fieldId };
}

/** A plain number says nothing of its unit. */
function numberIn(value: number, unit: CalcUnit): CalcNode {
  // Left out for "scalar", since a literal without a unit is treated as plain.
  return calcLiteral(value, unit === 'scalar' ? undefined : unit);
}

/** What a comparison is about is its first value; a sum has the unit of its field, or the first that its values name. */
function workingUnit({ op, values }: SimpleFormula, catalogue: Catalogue, declared?: CalcUnit): CalcUnit {
  const units = values.map((value) => unitOf(value, catalogue));
  const named = units.find((unit) => unit !== undefined && unit !== 'scalar');
  // "if" ignores the declared unit, because that belongs to the result and not to what is
  // compared. Otherwise the declared unit wins, even a plain one; without it, a typed 5 and a
  // field in seconds give seconds.
  return (op === 'if' ? units[0] : (declared ?? named)) ?? 'scalar';
}

/** None for a number that is typed in. */
function unitOf(operand: FormulaOperand, catalogue: Catalogue): CalcUnit | undefined {
  if (operand.kind === 'number') return undefined;
  const type = operand.kind === 'source' ? catalogue.source(operand.key) : catalogue.field(operand);
  // Undefined too for what the catalogue doesn't know or what isn't a number.
  return type?.type === 'number' ? type.unit : undefined;
}

/** Null for an expression that has no short form. */
export function expressionToFormula(expression: unknown): SimpleFormula | null {
  // Reverses `formulaToExpression` where the shape allows it. Null means that the short form can't
  // show the expression, not that the expression is invalid.
  if (!isCalcNode(expression)) return null;
  const { kind, op } = expression;
  if (kind === 'if') return conditionOf(expression);
  if (kind !== 'math') return null;
  const { left, right } = expression;
  if (op === 'add') {
    const values = addends(expression);
    return values && values.length <= MAX_OPERANDS ? { op: 'sum', values } : null;
  }
  const count = numberOf(right);
  // An average is tried before a plain quotient. (a + b) / 2 has two addends and matches; a / 2
  // has one addend against 2, so it goes on as a division. a / 1 does match, as an average of one
  // value.
  const averaged = op === 'divide' ? addends(left) : null;
  // A divisor with a unit changes the unit of the result, so it can't be the number of values.
  const isPlain = isCalcNode(right) && (right.unit === undefined || right.unit === 'scalar');
  if (averaged && averaged.length === count && isPlain && averaged.length <= MAX_OPERANDS)
    return { op: 'average', values: averaged };
  // Both sides must be single values; a nested step gives null and thereby no short form.
  const values = [operandOf(left), operandOf(right)];
  if (op !== 'subtract' && op !== 'multiply' && op !== 'divide') return null;
  return values.every((value) => value !== null) ? { op, values } : null;
}

function conditionOf(node: CalcNode): SimpleFormula | null {
  const { condition } = node;
  if (!isCalcNode(condition) || condition.kind !== 'compare') return null;
  // Searching the list narrows the unknown operator to the known ones, and leaves undefined for
  // others.
  const compare = compareOps.find((op) => op === condition.op);
  const value = operandOf(condition.left);
  const threshold = numberOf(condition.right);
  const whenTrue = textOf(node.then);
  const whenFalse = textOf(node.else);
  if (!compare || !value || value.kind === 'number') return null;
  // Compared with null because 0 and an empty text are valid settings.
  if (threshold === null || whenTrue === null || whenFalse === null) return null;
  return { op: 'if', values: [value], compare, threshold, whenTrue, whenFalse };
}

/** All values of a chain of additions, in their order. */
function addends(node: unknown): readonly FormulaOperand[] | null {
  if (!isCalcNode(node) || node.kind !== 'math' || node.op !== 'add') {
    const operand = operandOf(node);
    return operand && [operand];
  }
  const left = addends(node.left);
  const right = addends(node.right);
  // One part that can't be read makes the whole chain null. Additions nested on the right are
  // flattened too: a + (b + c) gives a, b, c.
  return left && right && [...left, ...right];
}

function operandOf(node: unknown): FormulaOperand | null {
  if (!isCalcNode(node)) return null;
  const { kind, key, collectionId, fieldId } = node;
  // The literal's own unit isn't kept; `formulaToExpression` works one out anew.
  const value = numberOf(node);
  if (value !== null) return { kind: 'number', value };
  if (kind === 'source' && typeof key === 'string') return { kind, key };
  if (kind === 'field' && typeof collectionId === 'string' && typeof fieldId === 'string')
    return { kind, collectionId, fieldId };
  return null;
}

function numberOf(node: unknown): number | null {
  return isCalcNode(node) && node.kind === 'literal' && typeof node.value === 'number' ? node.value : null;
}

function textOf(node: unknown): string | null {
  return isCalcNode(node) && node.kind === 'literal' && typeof node.value === 'string' ? node.value : null;
}

/**
 * Speaks of a field or source whose unit is known; typed numbers adapt and get no warning.
 */
export interface UnitWarning {
  /** Of the value. */
  readonly index: number;
  readonly unit: CalcUnit;
  readonly expected: CalcUnit;
}

/** The values that don't go with the others. */
export function formulaUnitWarnings(
  formula: SimpleFormula,
  catalogue: Catalogue,
  declared?: CalcUnit,
): readonly UnitWarning[] {
  const units = formula.values.map((value) => unitOf(value, catalogue));
  const [first, second] = units;
  if (formula.op === 'multiply' || formula.op === 'divide') {
    // A typed number has no unit and an absent value has none either, so neither is warned about;
    // a plain second value fits both operations.
    if (!first || !second || second === 'scalar') return [];
    if (formula.op === 'multiply')
      return first === 'scalar' ? [] : [{ index: 1, unit: second, expected: 'scalar' }];
    // Equal units cancel out: seconds by seconds is fine, while a count by seconds marks the
    // second value.
    return first === second ? [] : [{ index: 1, unit: second, expected: first }];
  }
  const expected = workingUnit(formula, catalogue, declared);
  // With seconds declared, a sum of a field in seconds and one in counts yields a warning for
  // index 1 that expects seconds.
  return units.flatMap((unit, index) => (unit && unit !== expected ? [{ index, unit, expected }] : []));
}
