/*
 * Decides whether a value fits a calculated type and whether two types are the same. One function
 * finds the first broken rule, and another turns that into a result that carries the path. What
 * passes is only cast, not converted.
 */
import { calcLimits } from '../../domain/calcLimits.ts';
import { isBrandColour, isCustomCellValue } from '../data/cells.ts';
import type { CalcIssueCode, CalcResult, CalcValue, CalcValueType } from './types.ts';

const typeNames = { text: 'string', number: 'number', boolean: 'boolean' } as const;

/** Every value that a calculation makes or reads passes through here. */
export function checkCustomValue(value: unknown, type: CalcValueType, path: string): CalcResult {
  const code = valueFault(value, type);
  return code ? { ok: false, issue: { code, path } } : { ok: true, value: value as CalcValue };
}

/** The first rule that the value breaks; null for a good one. */
export function valueFault(value: unknown, { type }: CalcValueType): CalcIssueCode | null {
  if (value === null || value === undefined) return 'missing';
  if (type === 'color')
    return isCustomCellValue('color', value) || isBrandColour(value) ? null : 'type_mismatch';
  if (type === 'image') return isCustomCellValue('image', value) ? null : 'type_mismatch';
  if (typeof value !== typeNames[type]) return 'type_mismatch';
  // `typeof` also gives "number" for NaN and the infinities, so they need a test of their own.
  if (type === 'number' && !Number.isFinite(value)) return 'non_finite';
  return type === 'text' && (value as string).length > calcLimits.text ? 'text_too_long' : null;
}

export function isSameType(a: CalcValueType, b: CalcValueType): boolean {
  // Only numbers carry a unit: two texts match, seconds and a count don't.
  return a.type === b.type && (a.type !== 'number' || b.type !== 'number' || a.unit === b.unit);
}
