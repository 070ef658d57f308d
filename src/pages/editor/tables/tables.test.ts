/*
 * Checks the table editor's logic without drawing anything: sorting, taking a column out and back,
 * finding and naming drivers, planning calculations and drafting a new column. The tests share one
 * driver table with rows 5, 7 and 9, and build changed copies of it by spreading, so it has to
 * stay unmodified for the tests that follow.
 */
import { expect, test } from 'vitest';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { translateIn } from '../../core/texts/translate.ts';
import { calcRecipes } from '../data/calc/recipes.ts';
import { driverNameLookup, keepNames } from '../data/driverNames.ts';
import { checkDraft, firstDraft, treeOf, withRecipe } from './calc/calcDraft.ts';
import { bringFieldBack, removeField, removeRow, takeField } from './changeTable.ts';
import { hasRowFor, namedOption, rowOptions, withRows } from './rows/rowOptions.ts';
import { calculationPlan } from './sheet/calculationPlan.ts';
import { sortRowKeys } from './sheet/sortRowKeys.ts';
import './tablesTexts.ts';

const t = (key: string, vars?: Record<string, string | number>) => translateIn('en', key, vars);
/**
 * The name is the id without its first three characters: "cd-points" is called "points", which a
 * later test expects. Without a calculation the key is left out altogether.
 */
const field = (id: string, calculation?: unknown) => ({
  id,
  name: id.slice(3),
  type: 'number' as const,
  ...(calculation !== undefined && { calculation }),
});
const read = (fieldId: string) => ({ kind: 'field', collectionId: 'cd-d', fieldId });
const drivers: CustomDataCollection = {
  id: 'cd-d',
  name: 'Drivers',
  scope: 'driver',
  fields: [{ id: 'cd-n', name: 'Driver', type: 'text' }, field('cd-points')],
  rows: { 5: { 'cd-n': 'Jo Berg', 'cd-points': 3 }, 7: { 'cd-n': 'Al Day', 'cd-points': 9 }, 9: {} },
};

test('rows without a value stand last both ways, and equal ones keep their order', () => {
  const values: Record<string, string | number | null> = { a: 10, b: null, c: 9, d: 10, e: '' };
  const sorted = (desc: boolean) => sortRowKeys(Object.keys(values), (key) => values[key], desc).join('');
  // Upwards: 9 (c), then the equal 10s in their order (a, d), then null and '' (b, e). Downwards
  // only the first three turn round, to a, d, c; b and e remain last and in order.
  expect([sorted(false), sorted(true)]).toEqual(['cadbe', 'adcbe']);
  const names = ['Car 10', 'car 9', 'Émile', 'eva'];
  // Digits compare as numbers, so 9 comes before 10 whatever the case of "car". "Émile" counts as
  // "emile" and stands before "eva".
  expect(sortRowKeys(names, (name) => name, false)).toEqual(['car 9', 'Car 10', 'Émile', 'eva']);
});

test('a column comes back where it was, into the rows that are still there', () => {
  const removed = takeField(drivers, 'cd-n');
  // Also narrows the type: bringFieldBack below needs a column that was really taken.
  if (!removed) throw new Error('no such column');
  const without = removeRow('7')(removeField('cd-n')(drivers));
  // Searching the whole table as text catches leftovers anywhere: the column's id, or the name "Al
  // Day" from the deleted row 7.
  expect(JSON.stringify(without)).not.toMatch(/cd-n|Day/);
  // Row 7 was deleted while the column was away, so the column's return must not bring it back;
  // rows 5 and 9 are expected as they were.
  const { 7: _, ...rows } = drivers.rows;
  expect(bringFieldBack(removed)(without)).toEqual({ ...drivers, rows });
});

test('a driver is found by name, number or id; whom nobody knows must be meant', () => {
  const cars = [
    ...[{ custId: 11, driverName: 'Bo Nilsen', carNumber: '4' }],
    ...[{ custId: 44, driverName: 'Ann Bonde', carNumber: '12' }],
  ].map((car) => ({ ...car, team: 'Red  Fox', classId: 2, className: 'GT3' }));
  const known = { cars, drivers: { cars, roster: new Map([[5, 'Jo Berg']]), championship: null } };
  const found = (query: string, table = drivers) => rowOptions(table, query, known, t);
  const keys = (query: string) => found(query).map(({ key }) => key);
  const queries = ['', 'bo', '#12', '1', 'jo'].map((query) => keys(query).join());
  // "bo" finds Bo Nilsen and Ann Bonde. "1" offers the id 1 as typed, and 11, but not 44 for its
  // car number 12. "jo" finds nothing, although the roster has Jo Berg as 5: the table already has
  // a row 5.
  expect(queries).toEqual(['11,44', '11,44', '44', '1,11', '']);
  expect(found('990021')).toMatchObject([{ key: '990021', isTyped: true }]);
  const meant = (query: string, table = drivers) => namedOption(query, found(query, table))?.key;
  // "12" means the driver of car 12, who is 44, and not a driver with the id 12. No car has the
  // number 1, so "1" stands for the id itself.
  expect(['ann bonde', 'ann', '12', '#4', '1', 'nobody'].map((query) => meant(query))).toEqual([
    ...['44', '44', '44', '11', '1', undefined],
  ]);
  const taken = { ...drivers, rows: { ...drivers.rows, 11: {} } };
  const has = ['jo berg', 'berg', 'Who', '#4', '04', '#5', '-'].map((query) =>
    hasRowFor(taken, query, known.drivers),
  );
  // "#4" and "04" both lead to car 4, whose driver 11 has a row here. "#5" asks for a car number,
  // so the row of driver 5 doesn't count.
  expect(has).toEqual([true, true, false, true, true, false, false]);
  const teams: CustomDataCollection = { id: 'cd-t', name: 'Teams', scope: 'team', fields: [], rows: {} };
  expect(found('Blue  Owl', teams)).toMatchObject([{ key: 'blue owl' }]);
  // The team "Red  Fox" gets a key in lower case with a single space. The typed "red" is still
  // offered behind it as a team of its own, but on its own the word means the known team, as the
  // next line checks.
  expect(found('red', teams).map(({ key }) => key)).toEqual(['red fox', 'red']);
  expect([meant('red', teams), meant('Blue Owl', teams)]).toEqual(['red fox', 'blue owl']);
});

test('a row keeps the name of its driver for the time after the race', () => {
  const nameOf = driverNameLookup({
    cars: [{ custId: 11, driverName: 'Bo Nilsen', carNumber: '4' }],
    roster: new Map([[5, 'Twice']]),
    championship: null,
  });
  const column = { id: 'cd-new', name: 'Driver' };
  const { table, keys: added } = withRows(drivers, ['11', '5', '12']);
  // Driver 12 is known nowhere, so the row stays empty. Row 5 is passed in too, and keeps "Jo
  // Berg" although the roster now says "Twice": a stored name is not overwritten.
  const named = keepNames(table, [...added, '5'], nameOf, column);
  expect([named.rows[11], named.rows[12], named.rows[5]]).toEqual([
    { 'cd-n': 'Bo Nilsen' },
    {},
    drivers.rows[5],
  ]);
  // This table has no text column to hold the name, so the given column is added in front. In the
  // case above, "cd-n" was used instead.
  const points = { ...drivers, fields: [field('cd-points')], rows: { 11: { 'cd-points': 3 } } };
  const { fields, rows } = keepNames(points, ['11'], nameOf, column);
  expect([fields.map(({ name }) => name), rows[11]]).toEqual([
    ['Driver', 'points'],
    { 'cd-points': 3, 'cd-new': 'Bo Nilsen' },
  ]);
});

test('one column that can’t be worked out says why, and takes only those with it that read it', () => {
  const table = {
    ...drivers,
    fields: [
      ...drivers.fields,
      field('cd-double', { kind: 'math', op: 'add', left: read('cd-points'), right: read('cd-points') }),
      field('cd-lost', read('cd-gone')),
      field('cd-next', read('cd-lost')),
      field('cd-ring', read('cd-ring')),
    ],
    // Not yet a number.
    rows: { ...drivers.rows, 9: { 'cd-points': 'x9' } },
  };
  const { plan, faults } = calculationPlan([table]);
  // "cd-next" reads "cd-lost" and so gets the same fault, although the column it names exists.
  // "cd-ring" reads itself, the shortest possible cycle.
  expect(Object.fromEntries(faults)).toEqual({
    'cd-d/cd-lost': 'unknown_field',
    'cd-d/cd-next': 'unknown_field',
    'cd-d/cd-ring': 'cycle',
  });
  expect(plan?.graph.order.map(({ fieldId }) => fieldId)).toEqual(['cd-double']);
  // The text "x9" in a number column is left out of the plan's rows instead of being passed on to
  // the calculation.
  expect(plan?.collections[0]?.rows[9]).toEqual({});
});

test('a new column begins with the first number, and units that clash name their repair', () => {
  const site = { id: 'cd-new', field: undefined, owner: drivers, tables: [drivers] };
  const draft = firstDraft(site, 'New');
  const check = (changed: typeof draft, owner = drivers) =>
    checkDraft(changed, { ...site, owner, tables: [owner] }, () => true, t);
  expect(check(draft).field).toMatchObject({ id: 'cd-new', name: 'New', type: 'number' });

  // Adds a lap time in seconds to a bare 2, which has no unit.
  const tree = {
    kind: 'math',
    op: 'add',
    left: { kind: 'source', key: 'driver.lastLapTimeSec' },
    right: { kind: 'literal', value: 2 },
  };
  const wrong = check({ ...draft, mode: 'steps', formula: null, tree });
  expect(wrong).toMatchObject({ error: 'unit_mismatch', field: null, errorPath: '' });
  // The error itself belongs to the whole sum (an empty path), while the repair points at the
  // operand to change: the literal on the right is to get seconds.
  expect(wrong.diagnosis?.fixes).toEqual([{ kind: 'literal', path: 'right', unit: 'seconds' }]);
  expect(wrong.diagnosis?.message).toContain('seconds');

  const gained = calcRecipes.find(({ id }) => id === 'gained');
  const chosen = gained && withRecipe(draft, gained, site, t);
  expect(chosen).toMatchObject({ mode: 'simple', name: 'Places won since the start' });
  // The recipe is shown in the simple mode, yet the tree read back from the draft has to equal the
  // recipe's own expression, so nothing is lost on the way through the form.
  expect(chosen && treeOf(chosen, site)).toEqual(gained?.expression);
});
