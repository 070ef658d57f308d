import { styleLimits } from '#common/document/format/limits.ts';
import type { RecordRow } from '../../forms/kit/rows.ts';

interface Shadow {
  readonly x: number;
  readonly y: number;
  readonly blur: number;
  readonly spread?: number;
}
type Change = (change: Partial<Shadow>, mark: string) => void;

const [least, most] = styleLimits.shadowOffset;
const [, mostBlur] = styleLimits.shadowBlur;

const row = (key: keyof Shadow, labelKey: string, min: number, max: number): RecordRow<Shadow, Change> => ({
  kind: 'stepper',
  labelKey,
  min,
  max,
  unit: 'px',
  get: (shadow) => shadow[key] ?? 0,
  set: (value, change) => change({ [key]: value }, key),
});

/** Where a shadow lies, and how soft it is. */
export const shadowRows = [
  row('x', 'control.builder.style.shadowX', least, most),
  row('y', 'control.builder.style.shadowY', least, most),
  row('blur', 'control.builder.style.blur', 0, mostBlur),
];

/** Of a box it can be larger than the box. */
export const boxShadowRows = [...shadowRows, row('spread', 'control.builder.style.spread', least, most)];
