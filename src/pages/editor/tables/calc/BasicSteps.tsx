// Steps that count, compare and choose.
import { calcLimits } from '#common/domain/calcLimits.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { stepText } from '../../data/calc/calcLabels.ts';
import { type CalcNode, calcLiteral } from '../../data/calc/nodes.ts';
import { compareOps } from '../../data/calc/simpleFormula.ts';
import { StepList } from './StepList.tsx';
import { StepSelect } from './StepSelect.tsx';
import type { StepProps } from './step.ts';

/**
 * The order here is the order of the options in the select.
 */
const mathOps = ['add', 'subtract', 'multiply', 'divide'] as const;

/**
 * An operator that is not in the list is shown as "add", but the node keeps what it has until the
 * user picks something. The same holds for CompareStep with "eq".
 */
export function MathStep({ node, label, change, child }: StepProps) {
  const t = useTranslate();
  return (
    <>
      <StepSelect
        label={stepText('opAria', t, { label })}
        value={mathOps.find((op) => op === node.op) ?? 'add'}
        options={mathOps.map((op) => ({ value: op, label: stepText(`math.${op}`, t) }))}
        onChange={(op) => change({ op })}
      />
      <Operands child={child} />
    </>
  );
}

export function CompareStep({ node, label, change, child }: StepProps) {
  const t = useTranslate();
  return (
    <>
      <StepSelect
        label={stepText('opAria', t, { label })}
        value={compareOps.find((op) => op === node.op) ?? 'eq'}
        options={compareOps.map((op) => ({ value: op, label: stepText(`compare.${op}`, t) }))}
        onChange={(op) => change({ op })}
      />
      <Operands child={child} />
    </>
  );
}

/**
 * The names "left" and "right" are the node's own members: the child function reads and writes
 * there and adds the name to the error path, so they must match the stored shape.
 */
function Operands({ child }: Pick<StepProps, 'child'>) {
  const t = useTranslate();
  return (
    <>
      {child('left', stepText('first', t))}
      {child('right', stepText('second', t))}
    </>
  );
}

/**
 * Offers 0 up to and including calcLimits.decimals, hence the + 1 in the length: a limit of 3
 * would give the four options 0, 1, 2 and 3. The select works with strings, so the number is
 * converted on the way in and out.
 */
export function RoundStep({ node, label, change, child }: StepProps) {
  const t = useTranslate();
  return (
    <>
      {child('value', stepText('toRound', t))}
      <StepSelect
        label={stepText('decimals', t, { label })}
        value={String(node.decimals)}
        options={Array.from({ length: calcLimits.decimals + 1 }, (_, n) => ({
          value: String(n),
          label: stepText('decimals.count', t, { n }),
        }))}
        onChange={(decimals) => change({ decimals: Number(decimals) })}
      />
    </>
  );
}

/**
 * Condition and both outcomes are complete steps in themselves, each drawn by a nested editor one
 * level deeper.
 */
export function ChoiceStep({ child }: StepProps) {
  const t = useTranslate();
  return (
    <>
      {child('condition', stepText('condition', t))}
      {child('then', stepText('whenTrue', t))}
      {child('else', stepText('whenFalse', t))}
    </>
  );
}

export function FallbackStep({ child }: StepProps) {
  const t = useTranslate();
  return (
    <>
      {child('value', stepText('preferred', t))}
      {child('otherwise', stepText('unavailable', t))}
    </>
  );
}

/**
 * Upper bound that StepList gets for both kinds of list; the lower bound is 1.
 */
const MAX_PARTS = 16;

/** A text of several parts, or several conditions. */
export function ListStep({ node, change, child }: StepProps) {
  // A text node keeps its members under "parts", the "all" and "any" nodes under "conditions". The
  // same name serves for reading, for the child paths and for writing back, so the three cannot
  // drift apart. A new member starts as an empty text or as true, to suit the kind.
  const place = node.kind === 'text' ? 'parts' : 'conditions';
  const members = (node[place] ?? []) as readonly CalcNode[];
  return (
    <StepList
      {...{ place, members, child }}
      least={1}
      most={MAX_PARTS}
      next={node.kind === 'text' ? calcLiteral('') : calcLiteral(true)}
      onChange={(next) => change({ [place]: next })}
    />
  );
}
