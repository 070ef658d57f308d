import type { DataBinding } from '../domain/data/binding.ts';
import type { BindingContext } from '../race/dataPoints/context.ts';
import { resolveDataPoint } from '../race/dataPoints/resolveDataPoint.ts';
import { evalConditionOp } from './evalConditionOp.ts';

/** What must be true of the live broadcast for something to be shown. */
export interface VisibilityCondition {
  readonly all: readonly {
    readonly binding: DataBinding;
    readonly op: string;
    readonly value?: Parameters<typeof evalConditionOp>[2];
  }[];
  /** "any": one test is enough. */
  readonly match?: 'all' | 'any';
  /** It counts for so long after it has ended; whoever shows something keeps the time. */
  readonly holdMs?: number;
}

/** True without a condition. */
export function conditionHolds(
  condition: VisibilityCondition | null | undefined,
  context: BindingContext,
): boolean {
  if (!condition) return true;
  const holds = ({ binding, op, value }: VisibilityCondition['all'][number]) =>
    evalConditionOp(resolveDataPoint(binding, context), op, value);
  return condition.match === 'any' ? condition.all.some(holds) : condition.all.every(holds);
}
