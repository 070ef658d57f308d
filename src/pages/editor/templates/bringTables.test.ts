/*
 * Checks withTables against one table that a template really brings: joined to a shorter own
 * table, refused by one of another scope, and taken whole where there is none.
 */
import { expect, test } from 'vitest';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { drivingFactorsCollections } from '#common/templates/kelp/collections.ts';
import { withTables } from './bringTables.ts';

test("a template brings the columns that the operator's table lacks, and leaves his own alone", () => {
  const brought = drivingFactorsCollections((key) => key);
  const [whole] = brought as [CustomDataCollection];
  // Same table, cut to its first two columns and with a row of its own, so that lost columns and
  // overwritten rows would both show.
  const own = { ...whole, fields: whole.fields.slice(0, 2), rows: { broadcast: { 'cd-kelp-df-1': 'Mine' } } };
  const [grown] = withTables([own], brought);
  expect(grown).toEqual({ ...whole, rows: own.rows });
  // With the scope 'team' the two don't merge, so the own table stays at its two columns.
  expect(withTables([{ ...own, scope: 'team', rows: {} }], brought)[0]?.fields).toHaveLength(2);
  expect(withTables([], brought)).toEqual(brought);
});
