// Checks the expression of a calculated field and turns it into something that runs, without evaluating any text.
import { type CalcKind, calcLimits } from '../../domain/calcLimits.ts';
import { isRecord } from '../../lib/isRecord.ts';
import { valueFault } from './checkCustomValue.ts';
import { all, any, fallback, ifElse } from './nodes/choices.ts';
import { abs, compare, format, math, minmax, round, text } from './nodes/operations.ts';
import { aggregate, gap, lapAverage, previousLap, rank, tableRank } from './nodes/race.ts';
import { color, field, image, literal, lookup, source } from './nodes/values.ts';
import { CalcFault, type CompiledNode, type DraftNode, isIssue, type PlanReads, type Site } from './site.ts';
import type {
  CalcCompileScope,
  CalcIssue,
  CalcIssueCode,
  CalcResult,
  CalculationPlan,
  CalcValue,
} from './types.ts';

interface Kind {
  /** All that such a node may carry besides its kind. */
  readonly keys: readonly string[];
  /**
   * Checks the node and compiles its operands through the site. It throws the site's fault to
   * refuse; what it returns is wrapped by `checked`.
   */
  readonly build: (site: Site) => DraftNode;
}

/**
 * The type asks for an entry for each kind, so a new kind does not compile without one. A member
 * missing from `keys` makes every expression that uses it invalid, even if `build` reads it.
 */
const kinds: Readonly<Record<CalcKind, Kind>> = {
  literal: { keys: ['value', 'unit'], build: literal },
  field: { keys: ['collectionId', 'fieldId'], build: field },
  lookup: { keys: ['collectionId', 'fieldId', 'custId'], build: lookup },
  source: { keys: ['key'], build: source },
  math: { keys: ['op', 'left', 'right'], build: math },
  compare: { keys: ['op', 'left', 'right'], build: compare },
  round: { keys: ['value', 'decimals'], build: round },
  if: { keys: ['condition', 'then', 'else'], build: ifElse },
  fallback: { keys: ['value', 'otherwise'], build: fallback },
  text: { keys: ['parts'], build: text },
  all: { keys: ['conditions'], build: all },
  any: { keys: ['conditions'], build: any },
  minmax: { keys: ['op', 'values'], build: minmax },
  abs: { keys: ['value'], build: abs },
  aggregate: { keys: ['op', 'source', 'over'], build: aggregate },
  rank: { keys: ['source', 'over', 'order'], build: rank },
  previousLap: { keys: ['source', 'lapsBack'], build: previousLap },
  lapAverage: { keys: ['source', 'laps'], build: lapAverage },
  gap: { keys: ['to'], build: gap },
  format: { keys: ['value', 'as', 'decimals'], build: format },
  color: { keys: ['value'], build: color },
  image: { keys: ['value'], build: image },
  tableRank: { keys: ['collectionId', 'fieldId', 'order', 'among'], build: tableRank },
};

/** A name like those of the kinds: perhaps one of a newer version. */
const kindForm = /^[a-z][a-zA-Z\d]{0,31}$/;

/**
 * One object for the whole expression: the count and the reads add up over all branches. The depth
 * is not here, as it differs from branch to branch and goes along as an argument.
 */
interface Walk {
  readonly scope: CalcCompileScope;
  readonly reads: PlanReads;
  nodes: number;
}

/** Never throws. A refused expression names the first fault met. */
export function compileCalculation(
  expression: unknown,
  scope: CalcCompileScope,
): { ok: true; plan: CalculationPlan } | { ok: false; issue: CalcIssue } {
  const reads: PlanReads = {
    fields: new Map(),
    sources: new Set(),
    memorySources: new Set(),
    aggregateSources: new Set(),
  };
  const walk: Walk = { scope, reads, nodes: 0 };
  try {
    // The root is level 1. The reads fill up during this call, so the lists of the plan may be
    // copied only after it.
    const { output, run } = compileNode(expression, '$', 1, walk);
    return {
      ok: true,
      plan: {
        output,
        fields: [...reads.fields.values()],
        sources: [...reads.sources],
        memorySources: [...reads.memorySources],
        aggregateSources: [...reads.aggregateSources],
        nodes: walk.nodes,
        evaluate(context): CalcResult {
          const outcome = run(context);
          return isIssue(outcome) ? { ok: false, issue: outcome } : { ok: true, value: outcome };
        },
      },
    };
  } catch (error) {
    // Anything thrown that is not a fault of the compiler's own still ends as an issue, blamed on
    // the root because no better place is known.
    const issue: CalcIssue =
      error instanceof CalcFault ? error.issue : { code: 'invalid_expression', path: '$' };
    return { ok: false, issue };
  }
}

function compileNode(expression: unknown, path: string, depth: number, walk: Walk): CompiledNode {
  // Makes the fault without throwing it. `below` has to bring its own dot: "$" and ".source" give
  // "$.source".
  const fault = (code: CalcIssueCode, below = '') => new CalcFault(code, path + below);
  // Comes before the node is looked at, so the recursion ends even for an object that contains
  // itself.
  if (depth > calcLimits.depth) throw fault('depth_limit');
  walk.nodes++;
  if (walk.nodes > calcLimits.nodes) throw fault('node_limit');
  if (!isRecord(expression)) throw fault('invalid_expression');
  // The rest copies own members only, and an own "__proto__" from parsed JSON stays an ordinary
  // key that the check of `keys` refuses.
  const { kind: name, ...members } = expression;
  if (typeof name !== 'string') throw fault('invalid_expression');
  // Looks at own entries only, or "constructor" would be found on the prototype. That word has the
  // form of a kind and counts as unsupported, which lets a set of fields keep it; "Median" and
  // "__proto__" don't and are invalid.
  if (!Object.hasOwn(kinds, name))
    throw fault(kindForm.test(name) ? 'unsupported_kind' : 'invalid_expression');
  const { keys, build } = kinds[name as CalcKind];
  // Catches members too many, not too few: a missing one reaches `build` as undefined.
  if (!Object.keys(members).every((key) => keys.includes(key))) throw fault('invalid_expression');

  const operand = (value: unknown, place: string) => compileNode(value, `${path}.${place}`, depth + 1, walk);
  // Operands come through here as well, so a parent only ever receives a value of the declared
  // type or an issue.
  return checked(
    build({
      node: members,
      path,
      scope: walk.scope,
      reads: walk.reads,
      fault,
      issue: (code) => ({ code, path }),
      operand: (key) => operand(members[key], key),
      operands(key, min, max) {
        const list = members[key];
        // Both ends are allowed. The length is tested before any entry is compiled.
        if (!Array.isArray(list) || list.length < min || list.length > max) throw fault('invalid_expression');
        return list.map((value, i) => operand(value, `${key}.${i}`));
      },
    }),
    path,
  );
}

/** Gives only values of the node's type; all else, also what the context throws, is an issue. */
function checked({ output, run }: DraftNode, path: string): CompiledNode {
  const unavailable: CalcIssue = { code: 'source_unavailable', path };
  return {
    output,
    run(context) {
      try {
        const value = run(context);
        // An issue from an operand keeps its own path, so the result names the node that failed
        // and not those above it.
        if (isIssue(value)) return value;
        // Catches what only shows when it runs: 1e308 times 10 is infinite and becomes
        // "non_finite", and null becomes "missing".
        const code = valueFault(value, output);
        return code ? { code, path } : (value as CalcValue);
      } catch {
        return unavailable;
      }
    },
  };
}
