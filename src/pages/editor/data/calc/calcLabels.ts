// What the steps of a calculation are called.
import { type CalculationSource, findCalculationSource } from '#common/document/data/calculationSources.ts';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type texts from '../texts.en.json';
import { calcNodeAt, isCalcNode, stepsOf } from './nodes.ts';
import '../dataTexts.ts';

/**
 * Taken from the keys of the texts themselves, so a `StepWord` is a suffix that has a text;
 * "control.myData.node.first" yields the word "first".
 */
type NodeKey = Extract<keyof typeof texts, `control.myData.node.${string}`>;
export type StepWord = NodeKey extends `control.myData.node.${infer W}` ? W : never;

/** What stands beside the settings of a step. */
export function stepText(word: StepWord, t: Translate, vars?: Parameters<Translate>[1]): string {
  return t(`control.myData.node.${word}`, vars);
}

/** Of a value of the race. */
export function sourceLabel({ labelKey }: CalculationSource, t: Translate): string {
  return t(labelKey);
}

/**
 * From the last member name of a path to the word for it. Names missing here end as "calculation",
 * which also serves the root, whose path is empty.
 */
const members = new Map([
  ['left', 'first'],
  ['right', 'second'],
  ['condition', 'condition'],
  ['then', 'whenTrue'],
  ['else', 'whenFalse'],
  ['otherwise', 'unavailable'],
  ['custId', 'driverId'],
]);
/**
 * The member `value` occurs in several kinds of steps, so its word depends on the parent's kind.
 * Parents not listed here fall back to "format.value".
 */
const valuesOf: Readonly<Record<string, string>> = {
  round: 'toRound',
  fallback: 'preferred',
  abs: 'abs.value',
};

/** Of the step at a place in the expression. */
export function calcStepLabel(expression: unknown, path: string, t: Translate): string {
  const steps = stepsOf(path);
  const last = steps.at(-1) ?? '';
  // Digits are an index into a list and count from zero: "values.0" becomes part 1.
  if (/^\d+$/.test(last)) return t('control.myData.node.part', { n: Number(last) + 1 });
  if (last === 'value') {
    // Dropping the last step leads to the parent: "left.value" gives "left", and "value" gives "",
    // which is the expression itself.
    const parent = calcNodeAt(expression, steps.slice(0, -1).join('.'));
    const name = isCalcNode(parent) ? valuesOf[parent.kind] : undefined;
    return t(`control.myData.node.${name ?? 'format.value'}`);
  }
  return t(`control.myData.node.${members.get(last) ?? 'calculation'}`);
}

/** Of what a step reads, in a sentence about its unit. */
export function calcOperandLabel(
  node: unknown,
  tables: readonly CustomDataCollection[],
  t: Translate,
): string {
  if (isCalcNode(node)) {
    const { kind, collectionId, fieldId, key, value } = node;
    // Stays undefined when the table or the field isn't among `tables`; such a node is then named
    // as a step's result, like an unknown source.
    const field = tables.find(({ id }) => id === collectionId)?.fields.find(({ id }) => id === fieldId);
    if (kind === 'field' && field) return field.name;
    const source = kind === 'source' && typeof key === 'string' && findCalculationSource(key, 'driver');
    if (source) return sourceLabel(source, t);
    if (kind === 'literal' && typeof value === 'number')
      return t('control.myData.calc.fixedNumber', { value });
  }
  return t('control.myData.calc.stepResult');
}
