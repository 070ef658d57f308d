/*
 * Checks one condition before it is stored with a theme: first what it reads, then how it
 * compares. A binding that isn't a known session field gets a code of its own; other faults share
 * the general one.
 */
import { findDataPoint } from '../../domain/data/find.ts';
import { isRecord } from '../../lib/isRecord.ts';
import { conditionOperators } from '../evalConditionOp.ts';
import { conditionLimits } from '../format/limits.ts';
import { isListOf, isOneOf, isOptional, isScalar, isText } from '../validate/checks.ts';

/** One condition of a part's state. Themes know no cars, so it can only test the session. */
export function validateSlotStateCondition(condition: unknown): string | null {
  if (!isRecord(condition)) return 'slot_states_invalid';
  const { binding, op, value } = condition;
  if (!isSessionBinding(binding)) return 'slot_states_binding_invalid';
  // The limit on length holds for a single text and for each text in a list.
  const isValue = (one: unknown) => isScalar(one) && !(isText(one) && one.length > conditionLimits.text);
  const isValid =
    isOneOf(op, conditionOperators) &&
    isOptional(value, (operand) =>
      Array.isArray(operand)
        ? isListOf(operand, 0, conditionLimits.values) && operand.every(isValue)
        : isValue(operand),
    );
  return isValid ? null : 'slot_states_invalid';
}

function isSessionBinding(binding: unknown): boolean {
  // A selector must be absent altogether; even null is refused.
  if (!isRecord(binding) || binding.scope !== 'session' || binding.selector !== undefined) return false;
  return isText(binding.field) && findDataPoint('session', binding.field) !== undefined;
}
