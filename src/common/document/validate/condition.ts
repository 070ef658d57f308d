/*
 * Checks a condition in three layers: the record with its options, the binding of each entry, then
 * the operand against its operator. The data point found for the binding decides whether values
 * compare as number, boolean or text, and so which operators and operands fit. The first fault
 * ends the check, and a binding is counted as soon as it is valid, before its operand is looked
 * at.
 */
import { isNumericValueType, type ValueType } from '../../domain/data/types.ts';
import { isRecord } from '../../lib/isRecord.ts';
import { conditionOperators } from '../evalConditionOp.ts';
import { conditionLimits, motionLimits } from '../format/limits.ts';
import { validateBinding } from './binding.ts';
import {
  firstError,
  isBoolean,
  isListOf,
  isOneOf,
  isOptional,
  isScalar,
  isText,
  isWithin,
  type Test,
} from './checks.ts';
import type { DocContext } from './context.ts';

/** What must be true for something to show, move or look different. Counts its bindings. */
export function validateVisibility(condition: unknown, context: DocContext): string | null {
  // Absent means no condition, which is fine; null is a fault.
  if (condition === undefined) return null;
  if (!isRecord(condition)) return 'condition_invalid';
  const { all, match, holdMs } = condition;
  if (!Array.isArray(all) || !isOptional(match, (word) => isOneOf(word, ['all', 'any'])))
    return 'condition_invalid';
  if (!isOptional(holdMs, (ms) => isWithin(ms, ...motionLimits.visibleHoldMs)))
    return 'visibility_hold_invalid';
  // An empty `all` passes, so a caller that needs at least one entry must ask for that itself.
  return firstError(all, (one) => validateCondition(one, context));
}

function validateCondition(condition: unknown, context: DocContext): string | null {
  if (!isRecord(condition)) return 'condition_invalid';
  const bound = validateBinding(condition.binding, context);
  if (bound.error !== null) return bound.error;
  context.counts.bindings++;
  return operandError(condition.op, condition.value, valueKind(bound.point.valueType));
}

/** How conditions compare a value. */
export type ValueKind = 'number' | 'boolean' | 'text';

export function valueKind(type: ValueType): ValueKind {
  if (isNumericValueType(type)) return 'number';
  return type === 'boolean' ? 'boolean' : 'text';
}

/**
 * Number.isFinite converts nothing, so the text '3' fails as a number, as do NaN and Infinity.
 */
const isOfKind: Readonly<Record<ValueKind, Test>> = {
  number: Number.isFinite,
  boolean: isBoolean,
  text: isText,
};

function operandError(op: unknown, value: unknown, kind: ValueKind): string | null {
  if (!isOneOf(op, conditionOperators)) return 'condition_op_invalid';
  const typed = (isRight: boolean) => (isRight ? null : 'condition_value_type');
  switch (op) {
    case 'isSet':
    case 'isEmpty':
      return typed(isOptional(value, isScalar));
    case 'between':
      if (kind !== 'number') return 'condition_op_type';
      // Equal ends pass: [3, 3] is a range of one value, while [5, 3] gives condition_value_type.
      return typed(
        isListOf(value, 2, 2) && value.every(Number.isFinite) && Number(value[0]) <= Number(value[1]),
      );
    case 'in':
      if (kind === 'boolean') return 'condition_op_type';
      return typed(
        isListOf(value, 1, conditionLimits.values) &&
          value.every((entry) => (kind === 'number' ? Number.isFinite(entry) : isShortText(entry))),
      );
    case 'contains':
      if (kind !== 'text') return 'condition_op_type';
      return typed(isShortText(value) && value !== '');
    case 'eq':
    case 'neq':
      return typed(isOfKind[kind](value));
    default:
      // The remaining operators work on numbers only; a wrong kind and a wrong operand share one
      // code.
      return kind === 'number' && Number.isFinite(value) ? null : 'condition_op_type';
  }
}

function isShortText(value: unknown): value is string {
  return typeof value === 'string' && value.length <= conditionLimits.text;
}
