/*
 * Tests one value against one operator and operand. The checks for emptiness come first, as they
 * alone can answer for a missing value; then lists, then single operands. Order is compared as
 * numbers, equality and search as text.
 */
import type { BoundValue } from '../domain/data/binding.ts';

type Operand = string | number | boolean;

export const conditionOperators = [
  'eq',
  'neq',
  'gt',
  'lt',
  'gte',
  'lte',
  'in',
  'between',
  'isSet',
  'isEmpty',
  'contains',
] as const;

/** Whether a value meets one test: "gt" 5, "in" a list, "isSet". Without a value only "isEmpty" holds. */
export function evalConditionOp(
  value: BoundValue | undefined,
  op: string,
  operand?: Operand | readonly Operand[],
): boolean {
  if (op === 'isEmpty') return isEmptyValue(value);
  if (op === 'isSet') return !isEmptyValue(value);
  if (value === null || value === undefined) return false;
  // Every operator ends here when the operand is a list. Further down, String(['3']) would be "3"
  // and 3 would equal the list.
  if (Array.isArray(operand)) {
    if (op === 'in') return operand.some((entry) => String(entry) === String(value));
    const [low, high] = operand.map(toNumber);
    const number = toNumber(value);
    // NaN is within no bounds.
    return op === 'between' && operand.length === 2 && number >= Number(low) && number <= Number(high);
  }
  // Without a list these two fail here; otherwise they would reach `default` and count as "eq".
  if (operand === undefined || op === 'in' || op === 'between') return false;
  const text = String(value);
  const other = String(operand);
  switch (op) {
    case 'contains':
      // Every text includes the empty one, so an empty search would match everything.
      return other !== '' && text.toLowerCase().includes(other.toLowerCase());
    case 'gt':
      return toNumber(value) > toNumber(operand);
    case 'lt':
      return toNumber(value) < toNumber(operand);
    case 'gte':
      return toNumber(value) >= toNumber(operand);
    case 'lte':
      return toNumber(value) <= toNumber(operand);
    case 'neq':
      return text !== other;
    default:
      return text === other;
  }
}

/**
 * 0 and false count as set; text of nothing but spaces doesn't.
 */
export function isEmptyValue(value: unknown): boolean {
  return value === null || value === undefined || (typeof value === 'string' && value.trim() === '');
}

/** NaN for blank text, which is no 0. */
function toNumber(value: unknown): number {
  return isEmptyValue(value) ? Number.NaN : Number(value);
}
