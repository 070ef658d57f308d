// The single tests of a condition: what can be asked of a live value, and how an answer fits another question.
import type { conditionOperators } from '#common/document/evalConditionOp.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { conditionLimits } from '#common/document/format/limits.ts';
import { type ValueKind, valueKind } from '#common/document/validate/condition.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import { listedValues } from '../../values/valueChoices.ts';

export type ConditionTest = VisibilityCondition['all'][number];
type Operator = (typeof conditionOperators)[number];
type Scalar = string | number | boolean;

export function kindOf({ scope, field }: DataBinding): ValueKind {
  const point = findDataPoint(scope, field);
  return point ? valueKind(point.valueType) : 'text';
}

const offered: Readonly<Record<ValueKind, readonly Operator[]>> = {
  number: ['eq', 'neq', 'lt', 'lte', 'gt', 'gte', 'between', 'in', 'isSet', 'isEmpty'],
  boolean: ['eq', 'neq', 'isSet', 'isEmpty'],
  text: ['eq', 'neq', 'contains', 'in', 'isSet', 'isEmpty'],
};

/** A test to begin with, which none of the named moments asks for: of the place that the element itself shows, if it does. */
export function newTest(inRow: boolean, element?: GraphicElement): ConditionTest {
  const shown = element?.type === 'dataText' && ofPlace.test(element.binding.field) ? element.binding : null;
  return {
    binding: shown ?? { scope: 'car', selector: { type: inRow ? 'row' : 'focused' }, field: 'position' },
    op: 'lte',
    value: 3,
  };
}
const ofPlace = /(?:position|rank)$/i;

/** Parts of words are looked for in free texts alone, and a picture is compared with nothing. */
export function operatorsFor(binding: DataBinding): readonly Operator[] {
  if (findDataPoint(binding.scope, binding.field)?.imageValued) return ['isSet', 'isEmpty'];
  const operators = offered[kindOf(binding)];
  return listedValues(binding).length > 0 ? operators.filter((op) => op !== 'contains') : operators;
}

/** What is only known or empty is compared with nothing. */
export const takesValue = (op: string) => op !== 'isSet' && op !== 'isEmpty';

/** The same test with another question; what it was compared with stays as far as it makes sense there. */
export function withOperator({ binding, ...before }: ConditionTest, op: string): ConditionTest {
  return { binding, op, value: convertedValue(binding, op, before) };
}

/** The same test of another value. */
export function withBinding(test: ConditionTest, binding: DataBinding): ConditionTest {
  const operators = operatorsFor(binding);
  const op = operators.find((one) => one === test.op) ?? operators[0] ?? 'eq';
  return { binding, op, value: convertedValue(binding, op, test) };
}

function convertedValue(
  binding: DataBinding,
  op: string,
  before: Pick<ConditionTest, 'op' | 'value'>,
): NonNullable<ConditionTest['value']> {
  if (!takesValue(op)) return true;
  const values =
    takesValue(before.op) && before.value !== undefined ? [before.value].flat() : ([] as Scalar[]);
  const kind = kindOf(binding);
  const numbers = values.map(toNumber).filter(Number.isFinite);
  const [low = 0, high = low] = numbers;
  if (op === 'between') return [Math.min(low, high), Math.max(low, high)];
  if (op === 'in') {
    if (kind !== 'number') return textList(binding, values);
    return numberList(before.op === 'between' ? wholeRange(low, high) : numbers);
  }
  const [first] = values;
  if (kind === 'number') return low;
  if (kind === 'boolean') return typeof first === 'boolean' ? first : true;
  const listed = listedValues(binding);
  if (listed.length === 0 || op === 'contains') return String(first ?? '');
  return listedAs(listed, String(first)) ?? listed[0] ?? '';
}

const toNumber = (value: Scalar) => (typeof value === 'boolean' || value === '' ? Number.NaN : Number(value));

/** From 3 to 7 are 3, 4, 5, 6 and 7; of a range that can't be written out its beginning. */
function wholeRange(low: number, high: number): number[] {
  const isShort = Number.isInteger(low) && Number.isInteger(high) && high - low < conditionLimits.values;
  return isShort ? Array.from({ length: high - low + 1 }, (_, index) => low + index) : [low];
}

const numberList = (numbers: readonly number[]) => capped(numbers.length > 0 ? numbers : [0]);

function textList(binding: DataBinding, values: readonly Scalar[]): readonly string[] {
  const listed = listedValues(binding);
  const words = values
    .filter((value) => typeof value !== 'boolean' && value !== '')
    .map((value) => String(listedAs(listed, String(value)) ?? value));
  return capped(words.length > 0 ? words : [String(listed[0] ?? '')]);
}

/** Each once, and no more than a test may hold. */
export const capped = <T>(values: readonly T[]): readonly T[] =>
  [...new Set(values)].slice(0, conditionLimits.values);

/** The entry that somebody means who writes it in his own way. */
export function listedAs<T extends string | number>(listed: readonly T[], typed: string): T | undefined {
  const plain = (text: string) => text.trim().toLowerCase();
  return listed.find((entry) => plain(String(entry)) === plain(typed));
}
