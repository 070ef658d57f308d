/*
 * Tests calculated fields as a set: the limits on all of them, the order in which they are worked
 * out, and what is kept between runs. Small helpers build tables whose ids derive from their
 * scope, so that fields can point at each other by scope and name. Each case compiles its tables
 * and checks either the refusal or the graph that comes out.
 */
import { expect, test } from 'vitest';
import type { CustomDataCollection, CustomDataField, CustomDataScope } from '../data/types.ts';
import { type CompiledCollections, compileCollections } from './compileCollections.ts';
import type { CalcContext, CalcResult } from './types.ts';

type Fields = Record<string, unknown>;

/** Calculated fields of one table; an entry that is no expression is a stored field. */
function table(
  scope: CustomDataScope,
  fields: Fields,
  more: Partial<CustomDataField> = {},
): CustomDataCollection {
  // The id follows from the scope, so a case can have one table for each scope. All fields are
  // numbers without a unit unless `more` says otherwise, which is why a source in seconds fails
  // with "output_type_mismatch".
  return {
    id: `cd-${scope}`,
    name: scope,
    scope,
    fields: Object.entries(fields).map(([id, calculation]) => ({
      id: `cd-${id}`,
      name: id,
      type: 'number',
      ...(calculation !== null && { calculation }),
      ...more,
    })),
    rows: {},
  };
}

const num = (value: number) => ({ kind: 'literal', value });
const read = (scope: CustomDataScope, id: string) => ({
  kind: 'field',
  collectionId: `cd-${scope}`,
  fieldId: `cd-${id}`,
});
const plus = (left: unknown, right: unknown) => ({ kind: 'math', op: 'add', left, right });
/** 60 nodes. */
const big = {
  kind: 'round',
  decimals: 0,
  value: { kind: 'minmax', op: 'max', values: Array(2).fill(sumOf(28)) },
};

function sumOf(nodes: number): unknown {
  // "abs" adds a node where a sum would need two.
  if (nodes === 1) return num(1);
  // Together with the single literal this ends the recursion, as an addition needs at least three
  // nodes.
  if (nodes === 2) return { kind: 'abs', value: num(1) };
  // One node is the addition and the rest is halved: 28 splits into 14 and 13. Equal halves keep
  // the tree flat, or the limit on depth would strike before the one on nodes that the case is
  // after.
  const left = Math.ceil((nodes - 1) / 2);
  return plus(sumOf(left), sumOf(nodes - 1 - left));
}

/**
 * Names the fields f0, f1 and so on, so in the case of nine big fields "f8" is the ninth, the
 * first to pass the total.
 */
const many = (count: number, expression: unknown): Fields =>
  Object.fromEntries(Array.from({ length: count }, (_, i) => [`f${i}`, expression]));

function compiled(collections: CustomDataCollection[]): CompiledCollections {
  const result = compileCollections(collections);
  // Fails the test with the code of the issue instead of a vague error further on.
  if (!result.ok) throw new Error(result.issue.code);
  return result.plan;
}

// The last member is the path, "$" when left out. No field is named where the set as a whole is at
// fault. In a circle the blame falls on the field that is reached again: from a to b and back to a
// gives a.
test.each<[string, CustomDataCollection[], string, string | undefined, string?]>([
  ['33 fields', [table('driver', many(33, num(1)))], 'field_limit', undefined],
  ['nine fields of 60 nodes', [table('driver', many(9, big))], 'total_node_limit', 'f8'],
  [
    'two fields of one name',
    [
      {
        ...table('driver', {}),
        fields: [...table('driver', { a: num(1) }).fields, ...table('driver', { a: num(1) }).fields],
      },
    ],
    'duplicate_field',
    'a',
  ],
  ['a field that reads itself', [table('driver', { a: read('driver', 'a') })], 'cycle', 'a'],
  [
    'fields that read each other',
    [table('driver', { a: plus(num(1), read('driver', 'b')), b: read('driver', 'a') })],
    'cycle',
    'a',
  ],
  [
    'seconds in a field without a unit',
    [table('broadcast', { a: { kind: 'source', key: 'session.elapsed' } })],
    'output_type_mismatch',
    'a',
  ],
  [
    'a driver field read for a team',
    [table('driver', { b: null }), table('team', { a: read('driver', 'b') })],
    'unknown_field',
    'a',
  ],
  [
    'a car read for the broadcast',
    [table('broadcast', { a: plus(num(1), { kind: 'source', key: 'driver.position' }) })],
    'unknown_source',
    'a',
    '$.right',
  ],
])('refuses %s', (_, collections, code, fieldId, path = '$') => {
  // Expects the fault in the last table, so a case with two tables has to put the faulty one at
  // the end.
  const collectionId = collections.at(-1)?.id;
  const field = fieldId && { field: { collectionId, fieldId: `cd-${fieldId}` } };
  expect(compileCollections(collections)).toEqual({ ok: false, issue: { code, path, ...field } });
});

test('works fields out after those that they read, and only what is wanted', () => {
  const { graph } = compiled([
    table('driver', {
      sum: plus(read('driver', 'base'), read('broadcast', 'extra')),
      base: read('team', 'stored'),
      alone: num(9),
    }),
    table('broadcast', { extra: num(5) }),
    table('team', { stored: null }),
  ]);
  // "sum" is declared first but waits for the two that it reads. The stored field of the team is
  // not in the order, since the context answers for it.
  expect(graph.order.map(({ fieldId }) => fieldId)).toEqual(['cd-base', 'cd-extra', 'cd-sum', 'cd-alone']);

  // Gives 2 for the stored field, so base is 2, extra is 5 and sum is 7.
  const context: CalcContext = { field: () => 2, source: () => null };
  const values = (results: ReadonlyMap<string, CalcResult>) =>
    Object.fromEntries(
      [...results].map(([key, result]) => [key, result.ok ? result.value : result.issue.code]),
    );
  // An exact match, so "alone" must be absent: nobody asked for it.
  expect(values(graph.evaluate(context, ['cd-driver/cd-sum']))).toEqual({
    'cd-driver/cd-base': 2,
    'cd-broadcast/cd-extra': 5,
    'cd-driver/cd-sum': 7,
  });
  // The seed replaces the calculated 5, and 2 + 50 makes 52.
  const seed = new Map([['cd-broadcast/cd-extra', { ok: true, value: 50 } as const]]);
  expect(values(graph.evaluate(context, ['cd-driver/cd-sum'], seed))).toMatchObject({
    'cd-driver/cd-sum': 52,
  });
});

test('a field of a newer version stays, without a value for its readers', () => {
  const { graph } = compiled([
    table('driver', {
      a: plus(num(1), { kind: 'median', of: [] }),
      b: read('driver', 'a'),
      c: { kind: 'fallback', value: read('driver', 'a'), otherwise: num(3) },
    }),
  ]);
  const field = { collectionId: 'cd-driver', fieldId: 'cd-a' };
  expect(graph.unsupported).toEqual([{ code: 'unsupported_kind', path: '$.right', field }]);
  // The field itself tells why it has no value. Its readers just see null, so b is "missing" and
  // the fallback in c gives 3.
  const results = graph.evaluate({ field: () => null, source: () => null });
  expect([...results.values()].map((result) => (result.ok ? result.value : result.issue.code))).toEqual([
    'unsupported_kind',
    'missing',
    3,
  ]);
});

test('a result stands until something that it was made from changes', () => {
  const { graph } = compiled([
    table('broadcast', {
      wet: { kind: 'source', key: 'session.trackWetness' },
      twice: plus(read('broadcast', 'wet'), read('broadcast', 'wet')),
      fixed: num(1),
    }),
  ]);
  // Has to be the same map for all calls, as results are carried over in it.
  const remembered = new Map();
  const at = (wet: number) => [
    ...graph.evaluate({ field: () => null, source: () => wet }, undefined, undefined, remembered).values(),
  ];
  const before = at(1);
  // Compares by identity: equal values in new objects would not do.
  expect(at(1).map((result, i) => result === before[i])).toEqual([true, true, true]);
  // With 2 in place of 1, the source and the field that reads it get new results, 2 and 4, while
  // the fixed one keeps its object.
  const after = at(2);
  expect(after.map((result, i) => result === before[i])).toEqual([false, false, true]);
  expect(after[1]).toEqual({ ok: true, value: 4 });
});
