// Lets a result stand as long as everything that it was made from reads the same.
import type { CalcContext, CalcResult, CalculationPlan } from './types.ts';

export interface Remembered {
  readonly result: CalcResult;
  readonly reads: readonly Read[];
}

interface Read {
  readonly ask: (context: CalcContext) => unknown;
  answer: unknown;
}

/** Stands for a question that failed: it equals no answer. */
const unanswered = Symbol('unanswered');

/** Evaluates plans in one context, each only when one of its earlier reads has another answer. */
export function evaluatorFor(
  context: CalcContext,
): (plan: CalculationPlan, before: Remembered | undefined) => Remembered {
  let reads: Read[] = [];
  const note = <T>(ask: (context: CalcContext) => T): T => {
    const read: Read = { ask, answer: unanswered };
    reads.push(read);
    const answer = ask(context);
    read.answer = answer;
    return answer;
  };
  const recorded = recordedContext(context, note);
  return (plan, before) => {
    if (before && readsSame(before.reads, context)) return before;
    reads = [];
    return { result: plan.evaluate(recorded), reads };
  };
}

function readsSame(reads: readonly Read[], context: CalcContext): boolean {
  try {
    return reads.every(({ ask, answer }) => ask(context) === answer);
  } catch {
    return false;
  }
}

/** The same context, which also writes down what is asked of it. */
function recordedContext(
  context: CalcContext,
  note: <T>(ask: (context: CalcContext) => T) => T,
): CalcContext {
  return {
    field: (ref) => note((from) => from.field(ref)),
    source: (key) => note((from) => from.source(key)),
    ...(context.lookup && { lookup: (ref, custId) => note((from) => from.lookup?.(ref, custId)) }),
    ...(context.fieldValues && { fieldValues: (key) => note((from) => from.fieldValues?.(key)) }),
    ...(context.self && {
      self() {
        // The object may be new each time.
        note((from) => ownKey(from.self?.()));
        return context.self?.();
      },
    }),
    ...(context.memory && { memory: (key, lapsBack) => note((from) => from.memory?.(key, lapsBack)) }),
    ...(context.gap && { gap: (target) => note((from) => from.gap?.(target)) }),
    ...(context.tableValues && {
      tableValues: (ref, among) => note((from) => from.tableValues?.(ref, among)),
    }),
    ...(context.driver && { driver: () => note((from) => from.driver?.()) }),
  };
}

function ownKey(self: ReturnType<NonNullable<CalcContext['self']>>): string | null {
  return self ? `${self.custId} ${self.classId}` : null;
}
