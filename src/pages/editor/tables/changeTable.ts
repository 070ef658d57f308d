import type { CustomCellValue, CustomDataCollection, CustomDataField } from '#common/document/data/types.ts';
import { editCustomData } from '../data/customData.ts';
import { customData } from '../data/customDataStore.ts';

type Change = (table: CustomDataCollection) => CustomDataCollection;

/** Changes the table as it is now, not as it was last drawn: somebody may type faster than that. */
export function changeTable(id: string, change: Change): void {
  const { working } = customData.get();
  if (!working) return;
  const next = working.map((table) => (table.id === id ? change(table) : table));
  if (next.some((table, index) => table !== working[index])) editCustomData(next);
}

/** What can't be read stands in the cell as it was typed. The row comes with its first cell. */
export function setCell(rowKey: string, fieldId: string, value: CustomCellValue | undefined): Change {
  return (table) => {
    // A picture may be ready only after its column has gone.
    if (!table.fields.some(({ id }) => id === fieldId)) return table;
    const row = Object.hasOwn(table.rows, rowKey) ? table.rows[rowKey] : undefined;
    if (row && Object.hasOwn(row, fieldId) ? row[fieldId] === value : value === undefined) return table;
    const { [fieldId]: _, ...others } = row ?? {};
    const cells = value === undefined ? others : { ...row, [fieldId]: value };
    return { ...table, rows: { ...table.rows, [rowKey]: cells } };
  };
}

export function removeRow(rowKey: string): Change {
  return (table) => {
    const { [rowKey]: _, ...rows } = table.rows;
    return { ...table, rows };
  };
}

export function changeField(id: string, change: (field: CustomDataField) => CustomDataField): Change {
  return (table) => ({
    ...table,
    fields: table.fields.map((field) => (field.id === id ? change(field) : field)),
  });
}

/** The field with the same id, or a new one behind the others. */
export function putField(field: CustomDataField): Change {
  return (table) => ({
    ...table,
    fields: table.fields.some(({ id }) => id === field.id)
      ? table.fields.map((one) => (one.id === field.id ? field : one))
      : [...table.fields, field],
  });
}

/** A column that was taken out, with all that is needed to bring it back. */
export interface RemovedField {
  readonly field: CustomDataField;
  readonly index: number;
  /** By row. */
  readonly cells: ReadonlyMap<string, CustomCellValue>;
}

export function takeField(table: CustomDataCollection, id: string): RemovedField | null {
  const index = table.fields.findIndex((field) => field.id === id);
  const field = table.fields[index];
  if (!field) return null;
  const cells = Object.entries(table.rows).flatMap(([key, row]): [string, CustomCellValue][] => {
    const cell = row[id];
    return cell === undefined ? [] : [[key, cell]];
  });
  return { field, index, cells: new Map(cells) };
}

export function removeField(id: string): Change {
  return (table) => ({
    ...table,
    fields: table.fields.filter((field) => field.id !== id),
    rows: Object.fromEntries(
      Object.entries(table.rows).map(([key, row]) => {
        if (!Object.hasOwn(row, id)) return [key, row];
        const { [id]: _, ...cells } = row;
        return [key, cells];
      }),
    ),
  });
}

/** Rows that are gone by now stay gone. */
export function bringFieldBack({ field, index, cells }: RemovedField): Change {
  return (table) => ({
    ...table,
    fields: table.fields.toSpliced(index, 0, field),
    rows: Object.fromEntries(
      Object.entries(table.rows).map(([key, row]) => {
        const cell = cells.get(key);
        return [key, cell === undefined ? row : { ...row, [field.id]: cell }];
      }),
    ),
  });
}
