/*
 * Exports small tables that read one another and checks which come along, in which order and with
 * which rows, or which error is given.
 */
import { expect, test } from 'vitest';
import { collectionsForExport } from './collectionsForExport.ts';
import type { CustomDataCollection } from './types.ts';

/**
 * With "reads" the points are calculated from the points of that table and there are no rows;
 * without it they are stored.
 */
const table = (id: string, reads?: string): CustomDataCollection => ({
  id: `cd-${id}`,
  name: id,
  scope: 'driver',
  fields: [
    {
      id: 'cd-points',
      name: 'Points',
      type: 'number',
      ...(reads && { calculation: { kind: 'field', collectionId: `cd-${reads}`, fieldId: 'cd-points' } }),
    },
  ],
  rows: reads ? {} : { 123: { 'cd-points': 5 } },
});
/**
 * Each table stands before the one that reads it, so the walk from a to b to c runs against the
 * list. The result keeps the order of the list.
 */
const tables = [table('c'), table('other'), table('b', 'c'), table('a', 'b')];
const binding = (id: string) => ({ binding: { scope: 'car', field: `custom.number.cd-${id}.cd-points` } });
const idsOf = (result: ReturnType<typeof collectionsForExport>) =>
  result.ok ? result.collections.map(({ id }) => id) : result.error;

test('an export brings the tables along that its calculated fields read, however far', () => {
  const result = collectionsForExport([binding('a')], tables);
  expect(idsOf(result)).toEqual(['cd-c', 'cd-b', 'cd-a']);
  expect(result).toHaveProperty('collections.0.rows', {});
  expect(collectionsForExport([binding('c')], tables, true)).toEqual({ ok: true, collections: [tables[0]] });
});

// The first document names a table that doesn't exist; the second names one whose formula can't be
// compiled.
test.each([
  ['custom_data_missing', 'd', tables],
  ['custom_data_invalid', 'a', [table('a', 'gone')]],
])('%s', (error, id, collections) =>
  expect(idsOf(collectionsForExport(binding(id), collections))).toBe(error),
);
