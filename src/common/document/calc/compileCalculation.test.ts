/*
 * Tests the compiler of single expressions against a small made-up race. The tables at the top say
 * which fields and sources exist and of what type, for the check while compiling; `context`
 * further down gives their values, for the run. One list of cases has to be refused with an exact
 * code and path, another has to give an exact value or issue. The expressions of that second list
 * are also the raw material for the random test near the end, so a case added there widens both.
 */
import { expect, test } from 'vitest';
import { compileCalculation } from './compileCalculation.ts';
import type { CalcCompileScope, CalcContext, CalcValueType } from './types.ts';

/**
 * Loose on purpose, since many cases are expressions that a stricter type would not let through.
 */
type Node = Record<string, unknown>;

const count: CalcValueType = { type: 'number', unit: 'count' };
const seconds: CalcValueType = { type: 'number', unit: 'seconds' };
const sources: Record<string, CalcValueType> = {
  'car.lap': seconds,
  'car.place': count,
  'car.name': { type: 'text' },
  'session.left': seconds,
};
/**
 * Field types by id alone: the scopes below ignore the collection, so `cd-t` needs no table behind
 * it.
 */
const fields: Record<string, CalcValueType> = {
  'cd-bonus': count,
  'cd-nick': { type: 'text' },
  'cd-paint': { type: 'color' },
};
/**
 * `source` knows every key, `fieldSource` only those of a car. That is why "session.left" can be
 * read by itself, but is an unknown source when an aggregate asks for it over the field.
 */
const driverScope: CalcCompileScope = {
  scope: 'driver',
  field: ({ fieldId }) => fields[fieldId],
  lookup: ({ fieldId }) => fields[fieldId],
  source: (key) => sources[key],
  fieldSource: (key) => (key.startsWith('car.') ? sources[key] : undefined),
};
/**
 * The same answers under another scope, so that a refusal here can come only from the scope.
 */
const groupScope: CalcCompileScope = { ...driverScope, scope: 'group' };

/**
 * Without a unit the member is left out altogether, which is not the same to the compiler as a
 * unit of "count": the two don't add up with each other's partners in the cases below.
 */
const num = (value: number, unit?: string): Node => ({ kind: 'literal', value, ...(unit && { unit }) });
const yes = { kind: 'literal', value: true };
const no = { kind: 'literal', value: false };
const word = { kind: 'literal', value: 'word' };
const green = { kind: 'color', value: '#00ff00' };
const lap = { kind: 'source', key: 'car.lap' };
const math = (op: string, left: unknown, right: unknown): Node => ({ kind: 'math', op, left, right });
const field = (fieldId: string): Node => ({ kind: 'field', collectionId: 'cd-t', fieldId });
/**
 * Compiles well and fails only when it runs, because 1 is divided by 0. The comparison around it
 * makes it a boolean, so it can stand among conditions.
 */
const failing = { kind: 'compare', op: 'eq', left: math('divide', num(1), num(0)), right: num(1) };
/**
 * Gives one level more than `depth`, as the literal at the bottom counts too. The compiler stops
 * at the ninth level, whose path has eight times ".value".
 */
const nested = (depth: number): Node => (depth === 0 ? num(1) : { kind: 'abs', value: nested(depth - 1) });
const ifElse = (condition: unknown, yes: unknown, no: unknown): Node => ({
  kind: 'if',
  condition,
  // biome-ignore lint/suspicious/noThenProperty: the language calls it so
  then: yes,
  else: no,
});
const picture = { kind: 'image', value: 'data:image/png;base64,AAAA' };
/**
 * Makes 1 + 3 × `terms` nodes: the text itself, and an addition with two literals for each part.
 * With 22 terms, the parts 0 to 20 bring the count to 64, and the addition at "$.parts.21" is node
 * 65, where the limit strikes.
 */
const sum = (terms: number): Node => ({
  kind: 'text',
  parts: Array.from({ length: terms }, () => math('add', num(1), num(1))),
});

// Each row has a name, the expression, the code and the path. Where an expression has two faults,
// the row fixes which is met first: in "the operand before the operator" the bad left side wins
// over the unknown "power". A path below "$" says that a member is to blame, while "$" alone
// blames the node as a whole.
test.each<[string, unknown, string, string]>([
  ['no node', null, 'invalid_expression', '$'],
  ['a list', [num(1)], 'invalid_expression', '$'],
  ['no kind', { value: 1 }, 'invalid_expression', '$'],
  ['a kind of the future', { kind: 'median' }, 'unsupported_kind', '$'],
  ['a kind that every object has', { kind: 'constructor' }, 'unsupported_kind', '$'],
  ['a kind that is no name', { kind: 'Median' }, 'invalid_expression', '$'],
  ['a kind that reaches into objects', { kind: '__proto__' }, 'invalid_expression', '$'],
  ['a member too many', { ...yes, note: 1 }, 'invalid_expression', '$'],
  [
    'a member that reaches into objects',
    JSON.parse('{"kind":"abs","__proto__":{}}'),
    'invalid_expression',
    '$',
  ],
  ['nine levels', nested(9), 'depth_limit', `$${'.value'.repeat(8)}`],
  ['65 nodes', sum(22), 'node_limit', '$.parts.21'],
  ['a literal null', { kind: 'literal', value: null }, 'invalid_expression', '$'],
  ['a literal without end', num(Number.NaN), 'non_finite', '$'],
  ['a unit on a word', { ...word, unit: 'count' }, 'unit_mismatch', '$'],
  ['an unknown unit', num(1, 'laps'), 'unit_mismatch', '$'],
  ['a long literal', { kind: 'literal', value: 'x'.repeat(513) }, 'text_too_long', '$'],
  ['a field without a table', { kind: 'field', fieldId: 'cd-bonus' }, 'invalid_expression', '$'],
  ['a field that is gone', field('cd-gone'), 'unknown_field', '$'],
  ['a lookup by a word', { ...field('cd-bonus'), kind: 'lookup', custId: word }, 'type_mismatch', '$.custId'],
  ['a lookup by seconds', { ...field('cd-bonus'), kind: 'lookup', custId: lap }, 'type_mismatch', '$.custId'],
  ['a source that is no key', { kind: 'source', key: 'car lap' }, 'invalid_expression', '$'],
  ['a source that is gone', { kind: 'source', key: 'car.gone' }, 'unknown_source', '$'],
  [
    'a sum: the operand before the operator',
    math('power', { kind: 'x y' }, num(1)),
    'invalid_expression',
    '$.left',
  ],
  ['an unknown operator', math('power', num(1), num(1)), 'invalid_expression', '$'],
  ['a sum of words', math('add', word, word), 'type_mismatch', '$'],
  ['a sum of two units', math('add', lap, num(1, 'count')), 'unit_mismatch', '$'],
  ['a product of two units', math('multiply', lap, lap), 'unit_mismatch', '$'],
  ['a scalar through a unit', math('divide', num(1), lap), 'unit_mismatch', '$'],
  ['a number against a word', { kind: 'compare', op: 'eq', left: num(1), right: word }, 'type_mismatch', '$'],
  ['two units compared', { kind: 'compare', op: 'eq', left: num(1), right: lap }, 'unit_mismatch', '$'],
  ['words by size', { kind: 'compare', op: 'lt', left: word, right: word }, 'type_mismatch', '$'],
  ['colours compared', { kind: 'compare', op: 'eq', left: green, right: green }, 'type_mismatch', '$'],
  ['rounding: the decimals before the operand', { kind: 'round', decimals: 7 }, 'invalid_expression', '$'],
  ['a rounded word', { kind: 'round', decimals: 1, value: word }, 'type_mismatch', '$'],
  ['a condition that is no test', ifElse(word, yes, num(1)), 'type_mismatch', '$.condition'],
  ['branches that differ', ifElse(yes, num(1), lap), 'unit_mismatch', '$'],
  ['a way out of another type', { kind: 'fallback', value: lap, otherwise: word }, 'type_mismatch', '$'],
  ['a text of nothing', { kind: 'text', parts: [] }, 'invalid_expression', '$'],
  ['a text of 65 parts', { kind: 'text', parts: Array(65).fill(word) }, 'invalid_expression', '$'],
  ['a colour in a text', { kind: 'text', parts: [word, green] }, 'type_mismatch', '$'],
  ['a part that fails', { kind: 'text', parts: [word, {}] }, 'invalid_expression', '$.parts.1'],
  ['a number among conditions', { kind: 'all', conditions: [yes, num(1)] }, 'type_mismatch', '$'],
  ['no list of conditions', { kind: 'any', conditions: yes }, 'invalid_expression', '$'],
  ['the least of one', { kind: 'minmax', op: 'min', values: [lap] }, 'invalid_expression', '$'],
  ['the least of words', { kind: 'minmax', op: 'min', values: [word, word] }, 'type_mismatch', '$'],
  ['the least of two units', { kind: 'minmax', op: 'min', values: [lap, num(1)] }, 'unit_mismatch', '$'],
  ['a size without a number', { kind: 'abs', value: yes }, 'type_mismatch', '$'],
  ['a sum over nothing', { kind: 'aggregate', op: 'sum', source: 'car.lap' }, 'invalid_expression', '$'],
  [
    'a sum of no key',
    { kind: 'aggregate', op: 'sum', over: 'field', source: lap },
    'invalid_expression',
    '$.source',
  ],
  [
    'a sum of the session',
    { kind: 'aggregate', op: 'sum', over: 'field', source: 'session.left' },
    'unknown_source',
    '$.source',
  ],
  [
    'a sum of names',
    { kind: 'aggregate', op: 'sum', over: 'field', source: 'car.name' },
    'type_mismatch',
    '$.source',
  ],
  ['a rank without an order', { kind: 'rank', source: 'car.lap', over: 'field' }, 'invalid_expression', '$'],
  ['eleven laps back', { kind: 'previousLap', source: 'car.lap', lapsBack: 11 }, 'invalid_expression', '$'],
  ['the average of one lap', { kind: 'lapAverage', source: 'car.lap', laps: 1 }, 'invalid_expression', '$'],
  ['a gap to nobody', { kind: 'gap', to: 'last' }, 'invalid_expression', '$'],
  ['a gap to a long number', { kind: 'gap', to: { carNumber: '12345' } }, 'invalid_expression', '$'],
  [
    'a lap time with 4 decimals',
    { kind: 'format', as: 'lapTime', decimals: 4, value: lap },
    'invalid_expression',
    '$',
  ],
  [
    'a place with decimals',
    { kind: 'format', as: 'ordinal', decimals: 1, value: num(1) },
    'invalid_expression',
    '$',
  ],
  ['a clock of a count', { kind: 'format', as: 'clock', value: num(1, 'count') }, 'unit_mismatch', '$'],
  ['a place of seconds', { kind: 'format', as: 'ordinal', value: lap }, 'unit_mismatch', '$'],
  ['a colour with opacity', { kind: 'color', value: '#00ff0080' }, 'invalid_expression', '$'],
  ['a colour no theme has', { kind: 'color', value: 'brand:constructor' }, 'invalid_expression', '$'],
  ['a picture elsewhere', { kind: 'image', value: 'https://example.org/a.png' }, 'invalid_expression', '$'],
  ['a place among nicknames', { ...field('cd-nick'), kind: 'tableRank', order: 'asc' }, 'type_mismatch', '$'],
  [
    'a place among nobody',
    { ...field('cd-bonus'), kind: 'tableRank', order: 'asc', among: 'all' },
    'invalid_expression',
    '$',
  ],
])('refuses %s', (_, expression, code, path) => {
  // Compares the whole answer, so an issue with the right code at the wrong node fails as well.
  expect(compileCalculation(expression, driverScope)).toEqual({ ok: false, issue: { code, path } });
});

test.each<Node>([
  { kind: 'aggregate', op: 'sum', over: 'class', source: 'car.lap' },
  { kind: 'rank', source: 'car.lap', over: 'field', order: 'asc' },
  { kind: 'previousLap', source: 'car.lap' },
  { kind: 'lapAverage', source: 'car.lap', laps: 2 },
  { kind: 'gap', to: 'leader' },
  { ...field('cd-bonus'), kind: 'tableRank', order: 'asc' },
])('only tables of drivers have $kind', (expression) => {
  // Has to compile for a driver first; otherwise a mistake in the expression could pass for a
  // refusal by scope.
  expect(compileCalculation(expression, driverScope).ok).toBe(true);
  const issue = { code: 'scope_mismatch', path: '$' };
  expect(compileCalculation(expression, groupScope)).toEqual({ ok: false, issue });
});

/**
 * Five cars with ids 1 to 5 in the classes 0, 1, 0, 1, 0. The values hold a tie (25 twice) and a
 * gap (null). The sum is 90 and the count 4, as the null is left out. Class 1 has 25 and 10, so
 * its average is 17.5.
 */
const field60 = [30, 25, 25, 10, null].map((value, i) => ({ custId: i + 1, classId: i % 2, value }));
/**
 * The race as seen from car 2, in class 1, with a value of 25. Downwards it is second in the
 * field, since only the 30 is ahead and the tie costs no place. Upwards in its class it is second
 * as well, behind the 10.
 */
const context: CalcContext = {
  field: ({ fieldId }) => ({ 'cd-bonus': 3, 'cd-nick': 'Ace', 'cd-paint': '#11223344' })[fieldId],
  // Has no "session.left" although the scope declares it: such a source compiles, and its
  // undefined value becomes "missing".
  source: (key) => ({ 'car.lap': 83.456, 'car.place': 2 })[key],
  // Would answer 3 for the id 1.5, yet the case below expects "missing": an id that is no whole
  // number must not yield a value.
  lookup: (_, custId) => custId * 2,
  fieldValues: () => field60,
  self: () => ({ custId: 2, classId: 1 }),
  // One lap back gives 81, two give 82, and there is nothing before that. So the average of two
  // laps is 81.5, and one of three has not enough laps.
  memory: (_, lapsBack) => (lapsBack < 3 ? 80 + lapsBack : null),
  gap: (target) => (target === 'leader' ? 1.25 : null),
  // Adds a second row for id 1 and a row with id -1. The expected places hold only if neither
  // counts as one more driver: upwards just the 10 is ahead of 25, not the 0 too, and downwards
  // driver 1 is ahead once, not with both 30 and 99.
  tableValues: () => [...field60, { custId: 1, value: 99 }, { custId: -1, value: 0 }],
  driver: () => 3,
};
/**
 * Picks the unit that the format accepts, because a clock of a count or an ordinal of seconds is
 * refused before it runs.
 */
const format = (as: string, value: number, decimals?: number): Node => ({
  kind: 'format',
  as,
  value: num(value, as === 'integer' || as === 'ordinal' ? 'count' : 'seconds'),
  ...(decimals !== undefined && { decimals }),
});

/**
 * Pairs of an expression and its value or issue code. Some fix the rounding: 1.005 gives 1 at two
 * decimals, since its binary form lies just below, and -2.5 goes away from zero to -3. A lap time
 * is rounded before it is split, so 59.9996 is "1:00.000" and not "0:60.000". The sign of a gap
 * comes after rounding, so -0.0004 is "+0.000". A failing condition is passed over if another
 * settles the answer: `all` with a false one is false.
 */
const results: [Node, unknown][] = [
  [math('subtract', lap, num(3, 'seconds')), 80.456],
  [math('divide', lap, num(0, 'seconds')), 'divide_by_zero'],
  [math('multiply', num(1e308), num(10)), 'non_finite'],
  [math('add', { kind: 'source', key: 'car.place' }, field('cd-bonus')), 5],
  [{ kind: 'source', key: 'session.left' }, 'missing'],
  [field('cd-paint'), '#11223344'],
  [{ ...field('cd-bonus'), kind: 'lookup', custId: num(21) }, 42],
  [{ ...field('cd-bonus'), kind: 'lookup', custId: num(1.5) }, 'missing'],
  [{ kind: 'compare', op: 'ne', left: word, right: { kind: 'literal', value: 'Word' } }, true],
  [{ kind: 'round', decimals: 2, value: num(1.005) }, 1],
  [{ kind: 'round', decimals: 0, value: num(-2.5) }, -3],
  [ifElse(no, math('divide', num(1), num(0)), num(7)), 7],
  [{ kind: 'fallback', value: math('divide', num(1), num(0)), otherwise: num(7) }, 7],
  [
    { kind: 'text', parts: [math('add', num(0.1), num(0.2)), word, yes, num(-0)] },
    '0.30000000000000004wordtrue0',
  ],
  [{ kind: 'text', parts: Array(2).fill({ kind: 'literal', value: 'x'.repeat(300) }) }, 'text_too_long'],
  [{ kind: 'all', conditions: [failing, no] }, false],
  [{ kind: 'all', conditions: [failing, yes] }, 'divide_by_zero'],
  [{ kind: 'any', conditions: [failing, yes] }, true],
  [{ kind: 'any', conditions: [no, failing] }, 'divide_by_zero'],
  [{ kind: 'minmax', op: 'max', values: [num(1), num(3), num(2)] }, 3],
  [{ kind: 'abs', value: num(-4) }, 4],
  [{ kind: 'aggregate', op: 'sum', over: 'field', source: 'car.lap' }, 90],
  [{ kind: 'aggregate', op: 'average', over: 'class', source: 'car.lap' }, 17.5],
  [{ kind: 'aggregate', op: 'count', over: 'field', source: 'car.lap' }, 4],
  [{ kind: 'rank', over: 'field', source: 'car.lap', order: 'desc' }, 2],
  [{ kind: 'rank', over: 'class', source: 'car.lap', order: 'asc' }, 2],
  [{ kind: 'previousLap', source: 'car.lap' }, 81],
  [{ kind: 'previousLap', source: 'car.lap', lapsBack: 3 }, 'missing'],
  [{ kind: 'lapAverage', source: 'car.lap', laps: 2 }, 81.5],
  [{ kind: 'lapAverage', source: 'car.lap', laps: 3 }, 'not_enough_laps'],
  [{ kind: 'gap', to: 'leader' }, 1.25],
  [{ kind: 'gap', to: { carNumber: '07' } }, 'missing'],
  [{ ...field('cd-bonus'), kind: 'tableRank', order: 'asc' }, 2],
  [{ ...field('cd-bonus'), kind: 'tableRank', order: 'desc', among: 'race' }, 2],
  [{ kind: 'color', value: 'brand:live' }, 'brand:live'],
  [picture, picture.value],
  [format('lapTime', 83.456), '1:23.456'],
  [format('lapTime', 9.5), '9.500'],
  [format('lapTime', 59.9996), '1:00.000'],
  [format('lapTime', -1), 'missing'],
  [format('gap', 1.2), '+1.200'],
  [format('gap', -0.75), '-0.750'],
  [format('gap', -0.0004), '+0.000'],
  [format('clock', 3725), '1:02:05'],
  [format('clock', 65.25, 1), '1:05.3'],
  [format('integer', -0.4), '0'],
  [format('integer', 1e20), 'missing'],
  [format('ordinal', 112), '112th'],
  [format('ordinal', -1), '-1st'],
];

test.each(results)('%j is %s', (expression, expected) => {
  const compiled = compileCalculation(expression, driverScope);
  const result = compiled.ok ? compiled.plan.evaluate(context) : compiled;
  // Value and code share one column, so a case that should fail but yields a number is caught too,
  // and so is the reverse.
  expect(result.ok ? result.value : result.issue.code).toBe(expected);
});

// Reads the same source four times, yet the plan must list it once. The nodes are not merged:
// three additions or subtractions and four operands make 7. The key inside the average is a plain
// member and adds none.
test('tells what it reads and how big it is', () => {
  const average = { kind: 'lapAverage', source: 'car.lap', laps: 2 };
  const expression = math('add', math('add', lap, average), math('subtract', lap, average));
  const compiled = compileCalculation(expression, driverScope);
  expect(compiled.ok && compiled.plan).toMatchObject({
    output: seconds,
    fields: [],
    sources: ['car.lap'],
    memorySources: ['car.lap'],
    nodes: 7,
  });
});

test('what the race fails to answer is an issue of the node that asked', () => {
  const compiled = compileCalculation({ kind: 'abs', value: lap }, driverScope);
  const broken: CalcContext = {
    ...context,
    // Throws instead of giving null, which would be "missing". The issue has to carry the path of
    // the source, "$.value", and `abs` has to hand it on unchanged.
    source() {
      throw new Error('gone');
    },
  };
  const issue = { code: 'source_unavailable', path: '$.value' };
  expect(compiled.ok && compiled.plan.evaluate(broken)).toEqual({ ok: false, issue });
});

// Damages good expressions at random. Whatever comes out, neither compiling nor running may throw,
// and each issue needs a well-formed path.
test('no expression breaks the compiler or a result', () => {
  // A fixed start makes every run draw the same numbers, so a failure can be repeated. It must not
  // be 0, because the product would then stay 0 for ever.
  let seed = 7;
  const pick = <T>(choices: readonly T[]): T => {
    // The product stays far below 2^53, so the remainder is exact.
    seed = (seed * 48_271) % 2_147_483_647;
    return choices[seed % choices.length] as T;
  };
  const good = results.map(([expression]) => expression);
  // Values of the wrong type, at the edge of a range, or equal to names that mean something
  // elsewhere, such as an operator or a source key.
  const odd = [0, -1, 2, 1e308, Number.NaN, '', 'add', 'car.lap', 'cd-nick', '__proto__', null, true, [], {}];
  /** Puts something else in the place of one member, somewhere inside. */
  const spoil = (value: unknown): unknown => {
    const keys = typeof value === 'object' && value !== null ? Object.keys(value) : [];
    // Stops at a value without members, or else in one of four cases on the way down. Two of three
    // replacements are whole good expressions, so that many results still compile and get as far
    // as running.
    if (keys.length === 0 || pick([0, 1, 2, 3]) === 0)
      return pick<unknown>([pick(good), pick(good), pick(odd)]);
    const key = pick(keys);
    const changed = spoil((value as Node)[key]);
    // Copies along the way down, with `with` for lists and a spread for objects. Changing them in
    // place would spoil the shared expressions in `good` for all later rounds.
    return Array.isArray(value) ? value.with(Number(key), changed) : { ...(value as Node), [key]: changed };
  };
  const seen = new Set<string>();
  for (let i = 0; i < 20_000; i++) {
    const compiled = compileCalculation(spoil(spoil(pick(good))), driverScope);
    const result = compiled.ok ? compiled.plan.evaluate(context) : compiled;
    seen.add(result.ok ? typeof result.value : result.issue.code);
    // Only "$" and plain names or indexes joined by dots may appear, so nothing odd from the input
    // leaks into a path.
    if (!result.ok) expect(result.issue.path).toMatch(/^\$(\.\w+)*$/);
  }
  // Shows that the random cases reach many outcomes and not one refusal over and over. Values add
  // at most three names (string, number, boolean), so at least ten different codes must have
  // turned up.
  expect(seen.size).toBeGreaterThan(12);
});

test('what nests without end is refused at once', () => {
  let deep: unknown = num(1);
  // All 64 parts are the same object, so this takes little memory, but a full walk would visit 64
  // times as many nodes with every level. The compiler goes down the first parts only and gives up
  // at the ninth level.
  for (let i = 0; i < 10_000; i++) deep = { kind: 'text', parts: Array(64).fill(deep) };
  expect(compileCalculation(deep, driverScope)).toMatchObject({ ok: false, issue: { code: 'depth_limit' } });
});
