/*
 * Builds the stepper rows for the corner radius, the border width and the padding of a style, each
 * from 0 px up to its limit.
 */
import { styleLimits } from '#common/document/format/limits.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import type { RecordRow } from '../../forms/kit/rows.ts';
import type { StyleEdit } from './styleEdit.ts';

const length = (
  key: 'radius' | 'borderWidth' | 'padding',
  labelKey: string,
  max: number,
): RecordRow<StyleSpec, StyleEdit['patch']> => ({
  kind: 'stepper',
  labelKey,
  min: 0,
  max,
  unit: 'px',
  decimals: 1,
  leastDecimals: 0,
  get: (style) => style[key] ?? 0,
  // Zero is stored as undefined, so the field is cleared instead of holding 0; `get` turns that
  // back into 0 for the stepper.
  set: (value, patch) => patch({ [key]: value || undefined }, key),
});

export const radiusRows = [length('radius', 'control.builder.style.radius', styleLimits.cornerRadius[1])];
export const borderRows = [
  length('borderWidth', 'control.builder.style.borderWidth', styleLimits.borderSide[1]),
];
export const paddingRows = [length('padding', 'control.builder.style.padding', styleLimits.borderSide[1])];
