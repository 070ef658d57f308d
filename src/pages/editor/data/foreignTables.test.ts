/*
 * Checks how foreign tables are joined with own ones by id, how their fields are mapped to new or
 * own places, and how the users of a field are found. Two builders make small tables whose ids
 * start with "cd-", and the cases change only the parts they are about. The mapping case feeds its
 * result on into `remapCustomFieldRefs`, so the mappings are tested together with what they are
 * made for.
 */
import { expect, test } from 'vitest';
import type { CustomDataCollection, CustomDataField } from '#common/document/data/types.ts';
import { fieldUsers } from './fieldUsers.ts';
import { mapImportedCollections, mergeCustomDataCollections, remapCustomFieldRefs } from './foreignTables.ts';

const number = (id: string, change: Partial<CustomDataField> = {}): CustomDataField => ({
  id: `cd-${id}`,
  name: id,
  type: 'number',
  ...change,
});
const table = (change: Partial<CustomDataCollection> = {}): CustomDataCollection => ({
  ...{ id: 'cd-t', name: 'Stars', scope: 'driver', fields: [number('a')], rows: { 5: { 'cd-a': 1 } } },
  ...change,
});

test('tables join by id: own cells stay, missing ones come along only when they are wanted', () => {
  const own = [table()];
  const more = [
    table({ fields: [number('a'), number('b')], rows: { 5: { 'cd-a': 9, 'cd-b': 2 }, 6: { 'cd-b': 3 } } }),
    table({ id: 'cd-u' }),
  ];
  // Joining tables with themselves changes nothing: the ids match, the fields fit, and no field is
  // added twice.
  expect(mergeCustomDataCollections(own, own)).toEqual({ ok: true, tables: own });
  expect(mergeCustomDataCollections(own, more)).toMatchObject({
    tables: [
      { fields: [{ id: 'cd-a' }, { id: 'cd-b' }], rows: { 5: { 'cd-a': 1 } } },
      { id: 'cd-u', rows: {} },
    ],
  });
  // Row 5 has 1 here and 9 there for cd-a: the own 1 stays, and just the missing cd-b comes along.
  // Row 6 is new as a whole.
  expect(mergeCustomDataCollections(own, more, true)).toMatchObject({
    tables: [{ rows: { 5: { 'cd-a': 1, 'cd-b': 2 }, 6: { 'cd-b': 3 } } }, { rows: { 5: { 'cd-a': 1 } } }],
  });
});

// An undefined error means that the join must succeed: a field without a unit counts as scalar.
test.each([
  ['another unit', table({ fields: [number('a', { unit: 'seconds' })] }), 'custom_data_conflict'],
  ['another scope', table({ scope: 'team', rows: {} }), 'custom_data_conflict'],
  ['broken tables', table({ name: '' }), 'custom_data_invalid'],
  ['the same unit, written out', table({ fields: [number('a', { unit: 'scalar' })] }), undefined],
])('tables with %s', (_, other, error) => {
  expect(mergeCustomDataCollections([table()], [other])).toMatchObject(error ? { error } : { ok: true });
});

test('foreign fields take new places or those of own fields, and what reads them follows', () => {
  const read = (fieldId: string) => ({ kind: 'field', collectionId: 'cd-f', fieldId });
  const sum = { kind: 'math', op: 'add', left: read('cd-x'), right: read('cd-y') };
  const foreign = [
    table({
      id: 'cd-f',
      fields: [number('x'), number('y'), number('sum', { calculation: sum })],
      rows: { 5: { 'cd-x': 1 }, 6: { 'cd-y': 2 } },
    }),
  ];
  // An own field for cd-x, null for new places: cd-x gets no copy, while cd-y and cd-sum do.
  const choices = {
    'cd-f/cd-x': { collectionId: 'cd-t', fieldId: 'cd-a' },
    'cd-f/cd-y': null,
    'cd-f/cd-sum': null,
  };
  // Counted ids make the order visible: the new table takes cd-new0, then cd-y takes cd-new1 and
  // cd-sum cd-new2.
  let ids = 0;
  const makeId = () => `cd-new${ids++}`;
  // Takes the first name that the import would choose, so the new table has to become "Stars
  // imported 2".
  const own = [table({ name: 'Stars imported' })];
  const result = mapImportedCollections(own, foreign, choices, { copyRows: true, makeId });
  if (!result.ok) throw new Error(result.error);
  expect(result).toMatchObject({ newFields: 2, connectedFields: 1 });
  expect(result.tables[0]).toEqual(own[0]);
  expect(result.tables[1]).toMatchObject({
    name: 'Stars imported 2',
    fields: [
      { id: 'cd-new1', name: 'y' },
      {
        id: 'cd-new2',
        calculation: {
          left: { collectionId: 'cd-t', fieldId: 'cd-a' },
          right: { collectionId: 'cd-new0', fieldId: 'cd-new1' },
        },
      },
    ],
    rows: { 6: { 'cd-new1': 2 } },
  });
  const graphic = { elements: [{ binding: { scope: 'car', field: 'custom.number.cd-f.cd-y' } }] };
  const moved = remapCustomFieldRefs(graphic, result.mappings);
  expect(moved.elements[0]?.binding.field).toBe('custom.number.cd-new0.cd-new1');

  // A key that is left out is not the same as null: the import stops instead of making a field
  // nobody asked for.
  const { 'cd-f/cd-y': _, ...some } = choices;
  expect(mapImportedCollections(own, foreign, some)).toMatchObject({
    error: 'custom_data_mapping_incomplete',
  });
  // The foreign tables use cd-x themselves, so it can't serve as a new id.
  expect(mapImportedCollections(own, foreign, choices, { makeId: () => 'cd-x' })).toMatchObject({
    error: 'custom_data_id_collision',
  });
  const wrong = { ...choices, 'cd-f/cd-x': { collectionId: 'cd-t', fieldId: 'cd-gone' } };
  expect(mapImportedCollections(own, foreign, wrong)).toMatchObject({
    error: 'custom_data_mapping_incompatible',
  });
});

test('a field is used by whatever shows it, not by what shows one with a similar name', () => {
  const doc = (table: string) => ({
    elements: [{ binding: { scope: 'car', field: `custom.text.${table}.cd-a` } }],
  });
  // g1 stands here twice and its first entry has no name, so it is listed once, under its id.
  // "cd-lap" is merely the beginning of "cd-laps" and must not match.
  const items = [
    { kind: 'graphic', id: 'g1', name: '', doc: doc('cd-laps') },
    { kind: 'graphic', id: 'g1', name: 'again', doc: doc('cd-laps') },
    { kind: 'template', id: 'g2', name: 'Other', doc: doc('cd-lap') },
  ];
  expect(fieldUsers(items, { collectionId: 'cd-laps', fieldId: 'cd-a' })).toEqual([
    { kind: 'graphic', id: 'g1', name: 'g1' },
  ]);
});
