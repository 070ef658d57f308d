// Nodes that choose among their operands and pass on what those give.
import { calcLimits } from '#common/domain/calcLimits.ts';
import { isSameType } from '../checkCustomValue.ts';
import { type CompiledNode, type DraftNode, isIssue, type Outcome, type Site } from '../site.ts';

/**
 * Both branches are compiled and must agree in type, but a run evaluates just the chosen one. An
 * issue in the other branch therefore doesn't surface, while an issue in the condition becomes the
 * result.
 */
export function ifElse(site: Site): DraftNode {
  const condition = site.operand('condition');
  const yes = site.operand('then');
  const no = site.operand('else');
  if (condition.output.type !== 'boolean') throw site.fault('type_mismatch', '.condition');
  refuseMismatch(site, yes, no);
  return {
    output: yes.output,
    run(context) {
      const holds = condition.run(context);
      return isIssue(holds) ? holds : (holds ? yes : no).run(context);
    },
  };
}

/**
 * The second operand runs only when the first gives an issue. Values such as 0, false or an empty
 * text are results and stand.
 */
export function fallback(site: Site): DraftNode {
  const value = site.operand('value');
  const otherwise = site.operand('otherwise');
  refuseMismatch(site, value, otherwise);
  return {
    output: value.output,
    run(context) {
      const outcome = value.run(context);
      return isIssue(outcome) ? otherwise.run(context) : outcome;
    },
  };
}

export const all = (site: Site) => decide(site, false);
export const any = (site: Site) => decide(site, true);

/** The first condition that gives `decisive` settles it; a failed one only counts when none does. */
function decide(site: Site, decisive: boolean): DraftNode {
  const conditions = site.operands('conditions', 1, calcLimits.nodes);
  if (conditions.some(({ output }) => output.type !== 'boolean')) throw site.fault('type_mismatch');
  return {
    output: { type: 'boolean' },
    // With `all`, decisive is false: an issue followed by false gives false, an issue followed by
    // true gives the issue, and true throughout gives true. `any` mirrors this with true as the
    // decisive value.
    run(context) {
      let failure: Outcome | undefined;
      for (const condition of conditions) {
        const holds = condition.run(context);
        if (holds === decisive) return decisive;
        // Keeps the first issue and goes on, since a later condition may still settle the result.
        if (isIssue(holds)) failure ??= holds;
      }
      return failure ?? !decisive;
    },
  };
}

/** Both must have one type, of numbers also one unit. */
export function refuseMismatch(site: Site, { output: a }: CompiledNode, { output: b }: CompiledNode): void {
  // Where the types are equal, only the units can differ, which picks the code.
  if (!isSameType(a, b)) throw site.fault(a.type === b.type ? 'unit_mismatch' : 'type_mismatch');
}
