// Steps that change or write one number.
import { type CalcFormat, calcFormats, calcLimits } from '#common/domain/calcLimits.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { stepText } from '../../data/calc/calcLabels.ts';
import { type CalcNode, calcLiteral } from '../../data/calc/nodes.ts';
import { StepList } from './StepList.tsx';
import { StepSelect } from './StepSelect.tsx';
import type { StepProps } from './step.ts';

/**
 * Has nothing to set but its single input, so it returns the nested editor alone.
 */
export function AbsStep({ child }: StepProps) {
  const t = useTranslate();
  return child('value', stepText('abs.value', t));
}

/**
 * Object.keys is typed as plain strings, so the cast restores the format names. The options follow
 * the order of calcFormats.
 */
const formats = Object.keys(calcFormats) as CalcFormat[];

export function FormatStep({ node, label, change, child }: StepProps) {
  const t = useTranslate();
  // A missing or unknown format is treated as a lap time, both in the select and for the decimals
  // below.
  const as = formats.find((format) => format === node.as) ?? 'lapTime';
  // The format's default counts only while the node has no decimals of its own. A new format
  // resets them, since the old number could exceed its maximum; a format with a maximum of 0 gets
  // undefined and no decimals select.
  const { decimals, maxDecimals } = calcFormats[as];
  return (
    <>
      <StepSelect
        label={stepText('format.as', t, { label })}
        value={as}
        options={formats.map((format) => ({ value: format, label: stepText(`format.${format}`, t) }))}
        onChange={(next) =>
          change({
            as: next,
            decimals: calcFormats[next].maxDecimals > 0 ? calcFormats[next].decimals : undefined,
          })
        }
      />
      {maxDecimals > 0 && (
        <StepSelect
          label={stepText('format.decimals', t, { label })}
          value={String(node.decimals ?? decimals)}
          options={Array.from({ length: maxDecimals + 1 }, (_, n) => ({
            value: String(n),
            label: stepText('decimals.count', t, { n }),
          }))}
          onChange={(next) => change({ decimals: Number(next) })}
        />
      )}
      {child('value', stepText('format.value', t))}
      <p className="mydata-hint">{stepText('format.help', t)}</p>
    </>
  );
}

/**
 * Compares at least two values. A new one is a deep copy of the last, so that the two share no
 * objects; with an empty list there is nothing to copy and an empty-argument literal is used
 * instead.
 */
export function MinMaxStep({ node, label, change, child }: StepProps) {
  const t = useTranslate();
  // A node without values counts as an empty list.
  const values = (node.values ?? []) as readonly CalcNode[];
  return (
    <>
      <StepSelect
        label={stepText('minmax.op', t, { label })}
        value={node.op === 'min' ? 'min' : 'max'}
        options={(['min', 'max'] as const).map((op) => ({ value: op, label: stepText(`minmax.${op}`, t) }))}
        onChange={(op) => change({ op })}
      />
      <StepList
        place="values"
        members={values}
        least={2}
        most={calcLimits.minmaxValues}
        // Most often the next one is about the same.
        next={structuredClone(values.at(-1)) ?? calcLiteral()}
        onChange={(next) => change({ values: next })}
        child={child}
      />
      <p className="mydata-hint">{stepText('minmax.help', t)}</p>
    </>
  );
}
