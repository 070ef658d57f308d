// All calculated fields together: each is worked out after those that it reads.
import { calcGraphLimits } from '../../domain/calcLimits.ts';
import { isCustomDataId } from '../../domain/data/customFields.ts';
import { oncePer } from '../../lib/oncePer.ts';
import type { FieldRef } from '../data/types.ts';
import { isSameType } from './checkCustomValue.ts';
import { compileCalculation } from './compileCalculation.ts';
import { fieldRefKey } from './fieldRefKey.ts';
import { evaluatorFor, type Remembered } from './remembered.ts';
import type {
  CalcCompileScope,
  CalcContext,
  CalcIssue,
  CalcIssueCode,
  CalcResult,
  CalculationPlan,
  CalcValueType,
} from './types.ts';

export interface FieldEntry extends FieldRef {
  /** As the field declares it. */
  readonly output: CalcValueType;
  readonly expression: unknown;
}

export interface GraphIssue {
  readonly code: CalcIssueCode | GraphIssueCode;
  readonly path: string;
  /** None when the issue is of the whole set. */
  readonly field?: FieldRef;
}

export type GraphIssueCode =
  'field_limit' | 'duplicate_field' | 'output_type_mismatch' | 'total_node_limit' | 'cycle';

/** By the key of the field. */
export type CalcResults = ReadonlyMap<string, CalcResult>;

export interface CalculationGraph {
  readonly order: readonly FieldRef[];
  readonly nodes: number;
  /** The sources of which earlier laps are read. */
  readonly memorySources: readonly string[];
  /** Fields made with a newer version: they stay and show no value. */
  readonly unsupported: readonly (CalcIssue & { readonly field: FieldRef })[];
  /**
   * Works out the wanted fields (all when absent) and what they read for one subject. `seed` holds results that are
   * there already; `remembered` results of earlier calls for this subject, which stand while they read the same.
   */
  evaluate(
    context: CalcContext,
    wanted?: readonly string[],
    seed?: CalcResults,
    remembered?: Map<string, Remembered>,
  ): CalcResults;
}

const nothing: CalcResults = new Map();

interface GraphField {
  readonly key: string;
  readonly ref: FieldRef;
  readonly plan: CalculationPlan;
}

export function buildCalculationGraph(
  entries: readonly FieldEntry[],
  scopeOf: (entry: FieldEntry) => CalcCompileScope,
): { ok: true; graph: CalculationGraph } | { ok: false; issue: GraphIssue } {
  const fail = (code: GraphIssue['code'], field?: FieldRef, path = '$') =>
    ({ ok: false, issue: { code, path, ...(field && { field }) } }) as const;

  if (entries.length > calcGraphLimits.fields) return fail('field_limit');
  const fields = new Map<string, GraphField>();
  const known = new Set<string>();
  for (const entry of entries) {
    if (!isCustomDataId(entry.collectionId) || !isCustomDataId(entry.fieldId))
      return fail('invalid_expression');
    const key = fieldRefKey(entry);
    if (known.has(key)) return fail('duplicate_field', refOf(entry));
    known.add(key);
  }

  const unsupported: CalculationGraph['unsupported'][number][] = [];
  let nodes = 0;
  for (const entry of entries) {
    const ref = refOf(entry);
    const compiled = compileCalculation(entry.expression, scopeOf(entry));
    let plan: CalculationPlan;
    if (compiled.ok) plan = compiled.plan;
    else if (compiled.issue.code === 'unsupported_kind') {
      plan = standByPlan(entry.output, compiled.issue);
      unsupported.push({ ...compiled.issue, field: ref });
    } else return fail(compiled.issue.code, ref, compiled.issue.path);
    if (!isSameType(plan.output, entry.output)) return fail('output_type_mismatch', ref);
    nodes += plan.nodes;
    if (nodes > calcGraphLimits.nodes) return fail('total_node_limit', ref);
    fields.set(fieldRefKey(ref), { key: fieldRefKey(ref), ref, plan });
  }

  const sorted = sortFields(fields);
  if (!sorted.ok) return fail('cycle', sorted.at.ref);
  const { order } = sorted;
  const everything = order.map(({ key }) => key);
  // All cars want the same fields and have the same seed.
  const fieldsFor = oncePer((wanted: readonly string[]) =>
    oncePer((seed: CalcResults) => fieldsToEvaluate(order, wanted, seed)),
  );
  return {
    ok: true,
    graph: {
      order: order.map(({ ref }) => ref),
      nodes,
      memorySources: [...new Set(order.flatMap(({ plan }) => plan.memorySources))],
      unsupported,
      evaluate: (context, wanted = everything, seed = nothing, remembered = new Map()) =>
        evaluateFields(fieldsFor(wanted)(seed), context, seed, remembered),
    },
  };
}

/** Each field after those that it reads; fails at the field that closes a circle. */
function sortFields(
  fields: ReadonlyMap<string, GraphField>,
): { ok: true; order: GraphField[] } | { ok: false; at: GraphField } {
  const order = new Set<GraphField>();
  const underWay = new Set<GraphField>();
  /** Gives the field that closes a circle. */
  const place = (field: GraphField): GraphField | null => {
    if (order.has(field)) return null;
    if (underWay.has(field)) return field;
    underWay.add(field);
    for (const ref of field.plan.fields) {
      const read = fields.get(fieldRefKey(ref));
      const circle = read && place(read);
      if (circle) return circle;
    }
    underWay.delete(field);
    order.add(field);
    return null;
  };
  for (const field of fields.values()) {
    const at = place(field);
    if (at) return { ok: false, at };
  }
  return { ok: true, order: [...order] };
}

/** The wanted fields that have no result yet and, before them, what they read. */
function fieldsToEvaluate(
  order: readonly GraphField[],
  wanted: readonly string[],
  seed: CalcResults,
): GraphField[] {
  const needed = new Set(wanted);
  // From the last to the first, so that what a field reads is needed before its turn comes.
  const fields = order.toReversed().filter(({ key, plan }) => {
    if (!needed.has(key) || seed.has(key)) return false;
    for (const ref of plan.fields) needed.add(fieldRefKey(ref));
    return true;
  });
  return fields.reverse();
}

function evaluateFields(
  fields: readonly GraphField[],
  context: CalcContext,
  seed: CalcResults,
  remembered: Map<string, Remembered>,
): CalcResults {
  const results = new Map(seed);
  const withResults: CalcContext = {
    ...context,
    field(ref) {
      const result = results.get(keyOf(ref));
      if (!result) return context.field(ref);
      return result.ok ? result.value : null;
    },
  };
  const evaluate = evaluatorFor(withResults);
  for (const { key, plan } of fields) {
    const before = remembered.get(key);
    const cell = evaluate(plan, before);
    if (cell !== before) remembered.set(key, cell);
    results.set(key, cell.result);
  }
  return results;
}

/** Expressions ask with the same references again and again. */
const keyOf = oncePer(fieldRefKey);

/** Keeps a field of a newer version in the set, without a value. */
function standByPlan(output: CalcValueType, issue: CalcIssue): CalculationPlan {
  return {
    output,
    fields: [],
    sources: [],
    memorySources: [],
    aggregateSources: [],
    nodes: 0,
    evaluate: () => ({ ok: false, issue }),
  };
}

function refOf({ collectionId, fieldId }: FieldRef): FieldRef {
  return { collectionId, fieldId };
}
