import type { StyleSpec } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { Patch } from '#common/lib/patched.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { roundTo } from '../../core/ui/roundTo.ts';
import { RecordRows } from '../../forms/kit/RecordRows.tsx';
import type { RecordRow } from '../../forms/kit/rows.ts';
import type { StyleEdit } from './styleEdit.ts';

export type StyleRow = RecordRow<StyleSpec, StyleEdit['patch']>;
type NumberRow = Extract<StyleRow, { kind: 'stepper' }>;

interface Props {
  rows: readonly StyleRow[];
  edit: StyleEdit;
  /** Of all that is selected. */
  styles: readonly (StyleSpec | undefined)[];
  /** What is seen of a style, where a text style of the look adds to it. */
  seen?: (style: StyleSpec) => StyleSpec;
  /** What has to be written for a change. */
  written?: (style: StyleSpec, patch: Patch<StyleSpec>) => Patch<StyleSpec>;
}

const asItIs = (style: StyleSpec) => style;
const asAsked = (_: StyleSpec, patch: Patch<StyleSpec>) => patch;

/** Settings of a style. A number that isn't the same in all that is selected stands as "–", and steps act on each. */
export function StyleRows({ rows, edit, styles, seen = asItIs, written = asAsked }: Props) {
  const t = useTranslate();
  const { style, patch, patchEach } = edit;
  const shown = seen(style);
  const to: StyleEdit['patch'] = (change, mark) => patch(written(style, change), mark);
  const differs = (row: NumberRow) => new Set(styles.map((one = {}) => row.get(seen(one)))).size > 1;
  return rows.map((row) => {
    const { labelKey, tipKey } = row;
    if (row.kind !== 'stepper') return <RecordRows key={labelKey} rows={[row]} record={shown} to={to} />;
    const { min, max, step, decimals, leastDecimals, unit } = row;
    const stepEach = (by: number) =>
      patchEach?.((own) => written(own, stepped(row, seen(own), by)), labelKey);
    return (
      <Line key={labelKey} size="s" label={t(labelKey)} tip={tipKey && t(tipKey)}>
        <NumberField
          {...{ min, max, step, decimals, leastDecimals, unit }}
          {...(patchEach && differs(row)
            ? { value: null, placeholder: '–', onStep: stepEach }
            : { value: row.get(shown) })}
          onCommit={(value) => row.set(value, to)}
        />
      </Line>
    );
  });
}

function stepped(row: NumberRow, style: StyleSpec, by: number): Patch<StyleSpec> {
  let change: Patch<StyleSpec> = {};
  row.set(clamp(roundTo(row.get(style) + by, row.decimals ?? 0), row.min, row.max), (patch) => {
    change = patch;
  });
  return change;
}
