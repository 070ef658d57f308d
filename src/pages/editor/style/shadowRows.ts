import { styleLimits } from '#common/document/format/limits.ts';
import type { RecordRow } from '../../forms/kit/rows.ts';

interface Shadow {
  readonly x: number;
  readonly y: number;
  readonly blur: number;
  readonly spread?: number;
}
type Change = (change: Partial<Shadow>, mark: string) => void;

const row = (
  key: keyof Shadow,
  labelKey: string,
  [min, max]: readonly [number, number],
): RecordRow<Shadow, Change> => ({
  kind: 'stepper',
  labelKey,
  min,
  max,
  unit: 'px',
  get: (shadow) => shadow[key] ?? 0,
  set: (value, change) => change({ [key]: value }, key),
});

const rowsWithin = (offset: readonly [number, number], blur: readonly [number, number]) => [
  row('x', 'control.builder.style.shadowX', offset),
  row('y', 'control.builder.style.shadowY', offset),
  row('blur', 'control.builder.style.blur', blur),
];

const { shadowOffset, shadowBlur, dropShadow } = styleLimits;

/** Where a shadow lies, and how soft it is. */
export const shadowRows = rowsWithin(shadowOffset, shadowBlur);

/** Of a box it can be larger than the box. */
export const boxShadowRows = [...shadowRows, row('spread', 'control.builder.style.spread', shadowOffset)];

/** Of an outline, whatever its shape. */
export const dropShadowRows = rowsWithin([-dropShadow, dropShadow], [0, dropShadow]);
