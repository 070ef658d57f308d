/*
 * Checks the calculations of the data editor: the ready-made ones, the first state of each step,
 * the short formulas, the advice on clashing units, and which features an expression uses. Most
 * tests build an expression and compile it through `outputOf`, then look at the resulting type or
 * at the issue. The tables and the catalogue are made once and shared, so no test may change them.
 */
import { expect, test } from 'vitest';
import { compileCalculation } from '#common/document/calc/compileCalculation.ts';
import { compileScopeFor } from '#common/document/calc/compileCollections.ts';
import { calculationSources } from '#common/document/data/calculationSources.ts';
import type { CustomDataCollection, CustomDataScope } from '#common/document/data/types.ts';
import { calcKinds } from '#common/domain/calcLimits.ts';
import { translateIn } from '../../../core/texts/translate.ts';
import { calcFeatureUse } from './calcFeatureUse.ts';
import { sourceLabel } from './calcLabels.ts';
import { diagnoseUnitMismatch } from './diagnoseUnitMismatch.ts';
import {
  type CalcNode,
  calcLiteral,
  calcNodeAt,
  calcSource,
  defaultCalcNode,
  withCalcNodeAt,
} from './nodes.ts';
import { calcRecipes } from './recipes.ts';
import {
  expressionToFormula,
  formulaToExpression,
  formulaUnitWarnings,
  type SimpleFormula,
} from './simpleFormula.ts';
import '../../values/valueTexts.ts';

/**
 * Fixed to English, because one test compares a whole sentence. A key without words comes back as
 * itself, which the check of the recipes relies on.
 */
const t = (key: string, vars?: Record<string, string | number>) => translateIn('en', key, vars);
/**
 * One field without a unit, two with different units and a text: enough to make units agree or
 * clash. The field ids are the same in every table, so only the collection id tells them apart.
 */
const table = (scope: CustomDataScope, id = `cd-${scope}`): CustomDataCollection => ({
  id,
  name: scope,
  scope,
  fields: [
    { id: 'cd-plain', name: 'Stars', type: 'number' },
    { id: 'cd-secs', name: 'Delay', type: 'number', unit: 'seconds' },
    { id: 'cd-count', name: 'Wins', type: 'number', unit: 'count' },
    { id: 'cd-word', name: 'Word', type: 'text' },
  ],
  rows: {},
});
const drivers = table('driver');
/**
 * `drivers` must be in this list as well as being the owner, since fields are looked up among the
 * tables.
 */
const tables = [drivers, table('team'), table('broadcast')];
const catalogue = compileScopeFor(tables, drivers);
const field = (fieldId: string, collectionId = drivers.id) =>
  ({ kind: 'field', collectionId, fieldId }) as const;
/**
 * Gives the output of the plan or, on failure, the issue. Tests tell them apart by `type` and
 * `code`.
 */
const outputOf = (node: unknown, owner = drivers) => {
  const compiled = compileCalculation(node, compileScopeFor(tables, owner));
  return compiled.ok ? compiled.plan.output : compiled.issue;
};

test('every ready-made calculation can be worked out where it is offered, and has its words', () => {
  for (const { id, name, description, controls = [], driver, expression, fill } of calcRecipes) {
    // A recipe meant for drivers is tried on their table only, any other on all three.
    for (const owner of driver ? [drivers] : tables)
      expect(outputOf(fill ? fill(tables, owner.id) : expression, owner), id).toHaveProperty('type');
    const keys = [name, description, ...controls.map(({ label }) => label)];
    // A missing description is skipped; a key that translates to itself has no words and fails.
    expect(keys.filter((key) => key && t(key) === key)).toEqual([]);
    // Each control must lead to a literal within the expression. A path that leads nowhere gives
    // undefined and fails here too.
    const values = controls.map(({ path }) => calcNodeAt(expression, path.join('.')));
    expect(
      values.filter((node) => (node as CalcNode | undefined)?.kind !== 'literal'),
      id,
    ).toEqual([]);
  }
  // An exact number, so adding or removing a recipe means changing it here.
  expect(calcRecipes).toHaveLength(24);
  const placed = calcRecipes.find(({ id }) => id === 'table-place');
  // Given only a team table, this recipe has nothing to fill in and says so with null. A missing
  // recipe or `fill` would give undefined, which fails as well.
  expect(placed?.fill?.([table('team')], 'cd-team')).toBeNull();
});

test('a step of any kind begins with something that can be worked out, but for what must be chosen first', () => {
  const faults = calcKinds.filter((kind) => !('type' in outputOf(defaultCalcNode(kind, drivers, tables, t))));
  // These three have no usable start, and the order is that of `calcKinds`. A new kind that can't
  // be compiled from its default would show up in this list.
  expect(faults).toEqual(['field', 'lookup', 'image']);
  // A dot in a label is taken as the sign of a key that was never translated.
  expect(calculationSources.filter((source) => sourceLabel(source, t).includes('.'))).toEqual([]);
});

/**
 * One formula for each operation, with units that go together, since the test below also expects
 * no warnings. The average names the same field twice to show that repeated values aren't merged.
 */
const formulas: SimpleFormula[] = [
  {
    op: 'sum',
    values: [
      field('cd-secs'),
      { kind: 'number', value: 2 },
      { kind: 'source', key: 'driver.lastLapTimeSec' },
    ],
  },
  {
    op: 'average',
    values: [field('cd-count'), { kind: 'source', key: 'driver.lapsCompleted' }, field('cd-count')],
  },
  {
    op: 'subtract',
    values: [
      { kind: 'source', key: 'driver.startPosition' },
      { kind: 'source', key: 'driver.position' },
    ],
  },
  { op: 'multiply', values: [field('cd-secs'), { kind: 'number', value: 3 }] },
  {
    op: 'divide',
    values: [
      { kind: 'source', key: 'session.remaining' },
      { kind: 'number', value: 60 },
    ],
  },
  {
    op: 'if',
    values: [{ kind: 'source', key: 'driver.lastLapTimeSec' }],
    compare: 'lt',
    threshold: 90,
    whenTrue: 'FAST',
    whenFalse: '',
  },
];
test.each(formulas)('the short form of "$op" can be worked out, and is found again', (formula) => {
  const expression = formulaToExpression(formula, catalogue);
  expect(outputOf(expression)).toHaveProperty('type');
  // There and back again: the operation, the values and their order must all survive the long
  // form.
  expect(expressionToFormula(expression)).toEqual(formula);
  expect(formulaUnitWarnings(formula, catalogue)).toEqual([]);
});

test('what is more than the short form can say has none', () => {
  // The same field repeated, so that only the number of values decides the outcome.
  const sum = (count: number) =>
    formulaToExpression(
      { op: 'sum', values: Array.from({ length: count }, () => field('cd-plain')) },
      catalogue,
    );
  expect(expressionToFormula(sum(8))?.values).toHaveLength(8);
  // Eight values still fit the short form; the ninth makes it null.
  expect(expressionToFormula(sum(9))).toBeNull();
  expect(expressionToFormula({ kind: 'round', value: calcLiteral(), decimals: 1 })).toBeNull();
  // A division written by hand is recognised too, not only one that `formulaToExpression` has
  // built. Only its operation is compared.
  expect(
    expressionToFormula({ kind: 'math', op: 'divide', left: field('cd-plain'), right: field('cd-plain') }),
  ).toMatchObject({
    op: 'divide',
  });
});

// Each row has the operation, its values and the expected warnings, where `index` counts from 0.
// In the first, seconds plus a plain number names value 1 and expects seconds. In the second the
// plain number comes first, so value 0 is named and takes its unit from the one after it.
test.each([
  ['sum', [field('cd-secs'), field('cd-plain')], [{ index: 1, unit: 'scalar', expected: 'seconds' }]],
  // From a file: such a column has no unit, and one press gives it one.
  ['sum', [field('cd-plain'), field('cd-count')], [{ index: 0, unit: 'scalar', expected: 'count' }]],
  ['multiply', [field('cd-secs'), field('cd-count')], [{ index: 1, unit: 'count', expected: 'scalar' }]],
  ['divide', [field('cd-secs'), field('cd-count')], [{ index: 1, unit: 'count', expected: 'seconds' }]],
  ['divide', [field('cd-secs'), field('cd-secs')], []],
] as const)('"%s" names the value that does not go with the others', (op, values, warnings) => {
  expect(formulaUnitWarnings({ op, values }, catalogue)).toEqual(warnings);
});

test('a clash of units names both values, and one press mends it', () => {
  const diagnose = (node: CalcNode, canChangeField?: () => boolean) => {
    const issue = outputOf(node);
    // An expression that compiles would make the test pointless, so it stops here; this also
    // narrows the type for the lines below.
    if (!('code' in issue)) throw new Error('nothing is wrong with it');
    expect(issue.code).toBe('unit_mismatch');
    // `canChangeField` is passed only when given, so the calls without it test the default.
    return diagnoseUnitMismatch(
      node,
      issue.path,
      { catalogue, owner: drivers, tables, ...(canChangeField && { canChangeField }) },
      t,
    );
  };
  const late = {
    kind: 'math',
    op: 'subtract',
    left: calcSource('driver.lastLapTimeSec'),
    right: calcLiteral(5),
  };
  // The faulty subtraction sits inside a rounding, which shows that paths start at the outermost
  // node: the clash is at 'value', and the number 5 to be mended at 'value.right'.
  const nested = { kind: 'round', value: late, decimals: 1 };
  const found = diagnose(nested);
  expect(found).toEqual({
    path: 'value',
    message: 'Number to round: Last lap (seconds) and the number 5 (plain number) don’t go together.',
    fixes: [{ kind: 'literal', path: 'value.right', unit: 'seconds' }],
  });
  // Carries out the suggested fix by hand: 5 becomes 5 seconds, and the whole expression compiles
  // to seconds.
  const mended = withCalcNodeAt(nested, 'value.right', calcLiteral(5, 'seconds'));
  expect(outputOf(mended)).toEqual({ type: 'number', unit: 'seconds' });

  // Here no literal can be changed, so the fix gives the unit of the left field, count, to the
  // column that has none.
  const wins = { kind: 'math', op: 'subtract', left: field('cd-count'), right: field('cd-plain') };
  const asCount = { kind: 'field', fieldId: 'cd-plain', name: 'Stars', unit: 'count' };
  expect(diagnose(wins)?.fixes).toEqual([asCount]);
  // When the column may not be changed, the clash is still found but no fix is offered.
  expect(diagnose(wins, () => false)?.fixes).toEqual([]);
  // In a product one side has to be plain. The left side is a literal, so the fix takes the unit
  // off the 2 and leaves the field alone.
  const product = { kind: 'math', op: 'multiply', left: calcLiteral(2, 'count'), right: field('cd-secs') };
  expect(diagnose(product)?.fixes).toEqual([{ kind: 'literal', path: 'left', unit: 'scalar' }]);
});

// The second entry names only the flags that should be true. The plain sum needs none of them, and
// the lap average within a format needs two at once.
test.each([
  [formulaToExpression({ op: 'sum', values: [field('cd-plain')] }, catalogue), {}],
  [calcSource('session.airTempC'), { inputs: true }],
  [
    { kind: 'format', as: 'lapTime', value: { kind: 'lapAverage', source: 'x', laps: 5 } },
    { kinds: true, memory: true },
  ],
])('what an older program would not know of %j', (expression, use) => {
  // `use` is spread last, so it overrides the false defaults, and a flag that is set without being
  // expected fails the test.
  expect(calcFeatureUse(expression)).toEqual({ kinds: false, inputs: false, memory: false, ...use });
});
