/*
 * Checks how drivers are listed by a field of the operator's table, how one such field is read,
 * which row keys count and which list settings are refused. The tests share one table, one set of
 * calculated results and four cars, and change copies of them. The expected orders follow from the
 * bonuses and places given here, so a change to either shifts several tests.
 */
import { expect, test } from 'vitest';
import type { CustomListSource } from '../../domain/data/listSource.ts';
import type { StandingsCar } from '../../domain/live/payloads.ts';
import { customListCars, customListRows, validateCustomList } from './customLists.ts';
import { readCustomField } from './readCustomField.ts';
import { isScopeKey } from './scopeKeys.ts';
import type { CustomDataCollection } from './types.ts';

/**
 * Driver 12 has a row but no bonus, 14 has no row, and 99 has a row but no car. The empty
 * calculation is never run: its results are given below.
 */
const bonus: CustomDataCollection = {
  id: 'cd-drivers',
  name: 'Drivers',
  scope: 'driver',
  fields: [
    { id: 'cd-bonus', name: 'Bonus', type: 'number' },
    { id: 'cd-nick', name: 'Nickname', type: 'text', defaultValue: 'none' },
    { id: 'cd-sum', name: 'Sum', type: 'number', calculation: {} },
  ],
  rows: {
    '11': { 'cd-bonus': 10 },
    '12': { 'cd-nick': null },
    '13': { 'cd-bonus': 30, 'cd-nick': 'Ace' },
    '99': { 'cd-bonus': 10 },
  },
};
/**
 * The two revisions must be equal for results to be shown. The result of driver 13 has a value and
 * an error, and is expected to read as null.
 */
const sources = {
  customData: { revision: 4, collections: [bonus] },
  calculatedData: {
    definitionRevision: 4,
    values: {
      'cd-drivers': { '11': { 'cd-sum': { value: 5 } }, '13': { 'cd-sum': { value: 5, error: 'x' } } },
    },
  },
};
/**
 * Places run against the ids: 11 is fourth and 14 is first.
 */
const cars = [11, 12, 13, 14].map(
  (custId, i) => ({ carIdx: i, custId, position: 4 - i, classId: 0, team: '' }) as StandingsCar,
);
const list: CustomListSource = {
  type: 'customData',
  binding: { scope: 'car', selector: { type: 'row' }, field: 'custom.number.cd-drivers.cd-bonus' },
};

// Ascending, 11 with 10 comes before 13 with 30. Neither 14 nor 12 has a bonus, so their places,
// first and third, decide. Driver 99 equals 11 with 10, but is absent and comes after.
test.each([
  ['ascending, without a value last, then by place', {}, [11, 13, 14, 12]],
  ['descending, without a value still last', { direction: 'desc' }, [13, 11, 14, 12]],
  ['only drivers of the table', { onlySavedRows: true }, [11, 13, 12]],
  ['filtered', { filter: { op: 'gte', value: 20 } }, [13]],
  ['all drivers of the table, absent ones after equals', { includeAbsent: true }, [11, 99, 13, 12]],
] as const)('lists drivers by their own field: %s', (_, options, custIds) => {
  const rows = customListRows({ ...list, ...options }, cars, sources);
  expect(rows.map((row) => row.custId)).toEqual(custIds);
});

// Taken as a plain number, place 0 would put 14 before 12, who is third.
test('a car without a place stands behind its equals', () => {
  const unplaced = cars.map((car) => (car.custId === 14 ? { ...car, position: 0 } : car));
  expect(customListCars(list, unplaced, sources).map((car) => car.custId)).toEqual([11, 13, 12, 14]);
});

test('a list over a field that is gone is empty', () => {
  // The table and the field exist, but the field is a number and the key asks for text.
  const gone = { ...list, binding: { ...list.binding, field: 'custom.text.cd-drivers.cd-bonus' } };
  expect(customListCars(gone, cars, sources)).toEqual([]);
});

test.each([
  [11, 'text', 'nick', 'none'],
  [12, 'text', 'nick', 'none'],
  [13, 'text', 'nick', 'Ace'],
  [11, 'number', 'sum', 5],
  [13, 'number', 'sum', null],
  [14, 'number', 'sum', null],
])('driver %s reads %s %s as %s', (custId, type, field, value) => {
  const binding = { scope: 'car', field: `custom.${type}.cd-drivers.cd-${field}` } as const;
  expect(readCustomField(binding, sources, { custId })).toBe(value);
  // A table of drivers gives nothing to a binding of the session, even when a driver is passed
  // along.
  expect(readCustomField({ ...binding, scope: 'session' }, sources, { custId })).toBeNull();
});

// A stored cell must be a hex colour; only a calculated one may name a colour of the theme.
test('a calculated colour may be one of the theme', () => {
  const paint = { id: 'cd-paint', name: 'Paint', type: 'color', calculation: {} } as const;
  const themed = {
    customData: { revision: 4, collections: [{ ...bonus, fields: [paint] }] },
    calculatedData: {
      definitionRevision: 4,
      values: { 'cd-drivers': { '11': { 'cd-paint': { value: 'brand:live' } } } },
    },
  };
  const binding = { scope: 'car', field: 'custom.color.cd-drivers.cd-paint' } as const;
  expect(readCustomField(binding, themed, { custId: 11 })).toBe('brand:live');
});

// The tables are at revision 5 while the results belong to 4, so even the good value of driver 11
// is held back.
test('results of older formulas are not shown', () => {
  const newer = { ...sources, customData: { ...sources.customData, revision: 5 } };
  const binding = { scope: 'car', field: 'custom.number.cd-drivers.cd-sum' } as const;
  expect(readCustomField(binding, newer, { custId: 11 })).toBeNull();
});

// "constructor" is a name that plain objects inherit, so a lookup by it could find something that
// is no row. 2147483648 is one more than a signed 32-bit integer can hold.
test.each([
  ['driver', '12345678', true],
  ['driver', '123456789', false],
  ['driver', '0123', false],
  ['team', 'blue team', true],
  ['team', 'Blue Team', false],
  ['team', 'constructor', false],
  ['class', '0', true],
  ['class', '2147483648', false],
  ['broadcast', 'other', false],
] as const)('as the key of a %s row "%s" counts: %s', (scope, key, valid) => {
  expect(isScopeKey(scope, key)).toBe(valid);
});

// Null means valid. "hasValue" takes no value to compare with, and "gt" on a number field needs a
// number.
test.each([
  [{ ...list, rows: 3 }, 'repeater_custom_list_invalid'],
  [
    { ...list, binding: { ...list.binding, selector: { type: 'focused' } } },
    'repeater_custom_binding_invalid',
  ],
  [{ ...list, filter: { op: 'hasValue', value: 1 } }, 'repeater_custom_filter_invalid'],
  [{ ...list, filter: { op: 'gt', value: 'x' } }, 'repeater_custom_filter_invalid'],
  [{ ...list, direction: 'desc', filter: { op: 'eq', value: 3 } }, null],
])('%j: %s', (value, code) => expect(validateCustomList(value)).toBe(code));
