// What is different between two states of the tables, in the words of their names: viewers see it with the next update.
import equal from 'fast-deep-equal';
import type { CustomDataCollection, CustomDataField } from '#common/document/data/types.ts';
import { nameColumnField } from '../driverNames.ts';

type Tables = readonly CustomDataCollection[];

/**
 * `table` is the name after the change, except for a removed table, which has only its old one.
 */
export type CustomDataChange =
  | { readonly kind: 'tableAdded' | 'tableRemoved' | 'namesAdded'; readonly table: string }
  | { readonly kind: 'tableRenamed'; readonly from: string; readonly to: string }
  /** "values": of the one row that a table of the broadcast has. */
  | {
      readonly kind: 'fieldsAdded' | 'fieldsRemoved' | 'fieldsChanged' | 'values';
      readonly table: string;
      readonly names: readonly string[];
    }
  | ({ readonly kind: 'rows'; readonly table: string } & RowCounts);

interface RowCounts {
  readonly added: number;
  readonly changed: number;
  readonly removed: number;
}

/**
 * Tables are matched by id, so another name is a rename and not a removal with an addition.
 * Changes come in the order of `after`, with the removed tables last.
 */
export function customDataChanges(before: Tables, after: Tables): readonly CustomDataChange[] {
  // A shortcut for the same object. Equal copies take the long way and come out empty too.
  if (before === after) return [];
  const old = new Map(before.map((table) => [table.id, table]));
  const kept = new Set(after.map(({ id }) => id));
  return [
    ...after.flatMap((table) => {
      const known = old.get(table.id);
      return known ? changesOf(known, table) : [{ kind: 'tableAdded' as const, table: table.name }];
    }),
    ...before
      .filter(({ id }) => !kept.has(id))
      .map(({ name }) => ({ kind: 'tableRemoved' as const, table: name })),
  ];
}

function changesOf(before: CustomDataCollection, after: CustomDataCollection): readonly CustomDataChange[] {
  if (before === after) return [];
  const { name: table } = after;
  const known = new Map(before.fields.map((field) => [field.id, field]));
  const added = after.fields.filter(({ id }) => !known.has(id));
  const shared = after.fields.filter(({ id }) => known.has(id));
  // A names column that is new is told as 'namesAdded' and kept out of 'fieldsAdded', so it isn't
  // listed twice. Both checks compare objects, so they count on `nameColumnField` giving a field
  // out of `after.fields`.
  const names = nameColumnField(after);
  const hasNames = names !== undefined && added.includes(names);
  // Gives an empty list for no fields, so the spreads below add no line without names.
  const listed = (
    kind: 'fieldsAdded' | 'fieldsRemoved' | 'fieldsChanged' | 'values',
    fields: readonly CustomDataField[],
  ) => (fields.length > 0 ? [{ kind, table, names: fields.map(({ name }) => name) }] : []);
  return [
    ...(before.name === after.name
      ? []
      : [{ kind: 'tableRenamed' as const, from: before.name, to: after.name }]),
    ...(hasNames ? [{ kind: 'namesAdded' as const, table }] : []),
    ...listed(
      'fieldsAdded',
      added.filter((field) => field !== names),
    ),
    ...listed(
      'fieldsRemoved',
      before.fields.filter(({ id }) => !after.fields.some((field) => field.id === id)),
    ),
    ...listed(
      'fieldsChanged',
      shared.filter((field) => !equal(known.get(field.id), field)),
    ),
    ...(after.scope === 'broadcast'
      ? listed(
          'values',
          shared.filter(({ id }) => !isSameCell(before, after, 'broadcast', id)),
        )
      : rowChanges(before, after, shared)),
  ];
}

function isSameCell(
  before: CustomDataCollection,
  after: CustomDataCollection,
  key: string,
  id: string,
): boolean {
  // A missing row, a missing cell and null all count as empty: going from `{}` to `{ 'cd-t': null
  // }` is no change.
  return (before.rows[key]?.[id] ?? null) === (after.rows[key]?.[id] ?? null);
}

/** Columns that are new or gone say that themselves. */
function rowChanges(
  before: CustomDataCollection,
  after: CustomDataCollection,
  shared: readonly CustomDataField[],
): readonly CustomDataChange[] {
  // With rows 1, 2 and 3 before and 1, 3, 4 and 5 after, two are added and row 2 is removed. Rows
  // 1 and 3 count as changed only if a cell of a shared field differs, so a row that merely got a
  // value in a new column isn't counted.
  const counts = { added: 0, changed: 0, removed: 0 };
  for (const [key, row] of Object.entries(after.rows)) {
    // `hasOwn` looks for the row itself: one without any cells still exists, and adding it counts.
    if (!Object.hasOwn(before.rows, key)) counts.added += 1;
    else if (before.rows[key] !== row && shared.some(({ id }) => !isSameCell(before, after, key, id)))
      counts.changed += 1;
  }
  for (const key of Object.keys(before.rows)) if (!Object.hasOwn(after.rows, key)) counts.removed += 1;
  const isSame = counts.added + counts.changed + counts.removed === 0;
  return isSame ? [] : [{ kind: 'rows', table: after.name, ...counts }];
}
