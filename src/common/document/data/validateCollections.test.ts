/*
 * Checks which fault validateCollections reports for each kind of broken table, and where its path
 * points. The cases vary one valid table through small helpers, so that each input has one fault
 * to find, or several whose order matters. Two further tests cover the size of the whole set and
 * an expression that can't be turned into JSON.
 */
import { expect, test } from 'vitest';
import type { CustomDataCollection, CustomDataField, CustomDataScope } from './types.ts';
import { validateCollections } from './validateCollections.ts';

const field: CustomDataField = { id: 'cd-f', name: 'Field', type: 'number' };
/**
 * Holds values at the edge of what is allowed: a driver key of eight digits, the longest that
 * fits, a colour with eight hex digits and a null in a number field. The first case proves it
 * valid, so faults in the others come from what they change.
 */
const good: CustomDataCollection = {
  id: 'cd-t',
  name: 'Table',
  scope: 'driver',
  fields: [field, { id: 'cd-c', name: 'Colour', type: 'color' }],
  rows: { '12345678': { 'cd-f': 1, 'cd-c': '#00ff0080' }, '7': { 'cd-f': null } },
};
/**
 * The rows are emptied because cells of fields that were replaced would be faults of their own.
 */
const withFields = (...fields: unknown[]) => [{ ...good, fields, rows: {} }];
/**
 * The '__proto__' case passes parsed JSON: JSON.parse makes an own key of it, whereas an object
 * literal would set the prototype and leave no row to refuse.
 */
const withRows = (scope: CustomDataScope, rows: unknown) => [{ ...good, scope, rows }];
const literal = { kind: 'literal', value: 1 };

// Each case gives a name, the input, the expected code or null, and the path. The 17 tables are
// nulls and the 33 fields undefined, which shows that counts are checked before contents. The last
// case spreads 34 calculated fields over two tables of 17, each within the limit for a table, so
// the limit on calculations applies to the whole set; its path is '$' as no single field is to
// blame.
test.each<[string, unknown, string | null, string?]>([
  ['a good table', [good], null],
  ['the row of a team', withRows('team', { 'blue team': {} }), null],
  ['a field of a newer version', withFields({ ...field, calculation: { kind: 'median' } }), null],
  ['no list', { 0: good }, 'collections_invalid', 'collections'],
  ['seventeen tables', Array(17).fill(null), 'collections_invalid', 'collections'],
  ['a table without a scope', [good, { ...good, scope: 'car' }], 'collection_invalid', 'collections.1'],
  ['a blank name', [{ ...good, name: ' ' }], 'collection_invalid', 'collections.0'],
  ['a property too many', [{ ...good, note: '' }], 'collection_property_unknown', 'collections.0'],
  ['one table twice', [good, good], 'collection_id_duplicate', 'collections.1.id'],
  ['33 fields', withFields(...Array(33)), 'fields_invalid', 'collections.0.fields'],
  ['a field of no type', withFields({ ...field, type: 'date' }), 'field_invalid', 'collections.0.fields.0'],
  [
    'a field with a note',
    withFields({ ...field, note: '' }),
    'field_property_unknown',
    'collections.0.fields.0',
  ],
  [
    'a unit on a text',
    withFields({ ...field, type: 'text', unit: 'seconds' }),
    'unit_invalid',
    'collections.0.fields.0',
  ],
  [
    'a calculated default',
    withFields({ ...field, calculation: literal, defaultValue: 1 }),
    'calculation_default_invalid',
    'collections.0.fields.0',
  ],
  ['one field twice', withFields(field, field), 'field_id_duplicate', 'collections.0.fields.1.id'],
  [
    'a default of another type',
    withFields({ ...field, defaultValue: 'x' }),
    'default_type_invalid',
    'collections.0.fields.0.defaultValue',
  ],
  [
    'two rows of the broadcast',
    withRows('broadcast', { broadcast: {}, b: {} }),
    'rows_invalid',
    'collections.0.rows',
  ],
  [
    'another row of the broadcast',
    withRows('broadcast', { b: {} }),
    'row_key_invalid',
    'collections.0.rows.b',
  ],
  [
    'a row that reaches into objects',
    withRows('team', JSON.parse('{"__proto__": {}}')),
    'row_key_invalid',
    'collections.0.rows.__proto__',
  ],
  ['a row that is a list', withRows('driver', { 7: [] }), 'row_invalid', 'collections.0.rows.7'],
  [
    'a cell of no field',
    withRows('driver', { 7: { 'cd-x': 1 } }),
    'field_unknown',
    'collections.0.rows.7.cd-x',
  ],
  [
    'a short colour',
    withRows('driver', { 7: { 'cd-c': '#0f0' } }),
    'cell_type_invalid',
    'collections.0.rows.7.cd-c',
  ],
  [
    'a cell of a calculated field',
    [{ ...good, fields: [{ ...field, calculation: literal }], rows: { 7: { 'cd-f': 1 } } }],
    'calculated_cell_readonly',
    'collections.0.rows.7.cd-f',
  ],
  [
    'a calculation that reads a field that is gone',
    withFields({
      ...field,
      calculation: {
        kind: 'math',
        op: 'divide',
        left: literal,
        right: { kind: 'field', collectionId: 'cd-t', fieldId: 'cd-x' },
      },
    }),
    'calculation_unknown_field',
    'cd-t.cd-f$.right',
  ],
  [
    '33 calculated fields',
    [0, 1].map((i) => ({
      ...good,
      id: `cd-${i}`,
      rows: {},
      fields: Array.from({ length: 17 }, (_, f) => ({ ...field, id: `cd-${f}`, calculation: literal })),
    })),
    'calculation_field_limit',
    '$',
  ],
])('%s: %s', (_, collections, error, path) => {
  // For a valid input `error` is null and so is the whole expected value; else the path must match
  // too.
  expect(validateCollections(collections)).toEqual(error && { error, path });
});

test('the whole set has a size, unless the caller knows it', () => {
  const fields = Array.from({ length: 17 }, (_, i) => ({ id: `cd-${i}`, name: 'é', type: 'text' }) as const);
  // Each 'é' takes two bytes in UTF-8, so a row holds 17 × 512 × 2 = 17,408 bytes of text and 500
  // rows about 8.7 million.
  const cells = Object.fromEntries(fields.map(({ id }) => [id, 'é'.repeat(512)]));
  // Keys start from 1, since 0 is no valid driver key and would be reported before the size.
  const rows = Object.fromEntries(Array.from({ length: 500 }, (_, i) => [i + 1, cells]));
  const collections = [{ ...good, fields, rows }];
  expect(validateCollections(collections)).toEqual({ error: 'data_too_large', path: 'collections' });
  // The same tables pass without the size check, so nothing else in them is at fault.
  expect(validateCollections(collections, false)).toBeNull();
});

test('an expression of a newer version that cannot be written is refused', () => {
  const calculation: Record<string, unknown> = { kind: 'median' };
  // The expression contains itself. It gets through the compile step as an unknown kind and fails
  // only when JSON.stringify throws on the cycle.
  calculation.of = calculation;
  expect(validateCollections(withFields({ ...field, calculation }))).toEqual({
    error: 'collections_invalid',
    path: 'collections',
  });
});
