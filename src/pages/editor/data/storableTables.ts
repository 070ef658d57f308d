import { isCustomCellValue } from '#common/document/data/cells.ts';
import type { CustomCellValue, CustomDataCollection } from '#common/document/data/types.ts';
import { type CollectionsFault, validateCollections } from '#common/document/data/validateCollections.ts';

type Tables = readonly CustomDataCollection[];

/**
 * The tables as the service takes them: a cell that can't be read keeps its stored value, and what was typed stays in
 * the page. `isWhole`: nothing was left out.
 */
export function storableTables(working: Tables, stored: Tables): { tables: Tables; isWhole: boolean } {
  let isWhole = true;
  const tables = working.map((table) => {
    const types = new Map(table.fields.map(({ id, type }) => [id, type]));
    const before = stored.find(({ id }) => id === table.id);
    const isFit = (id: string, value: unknown) => {
      const type = types.get(id);
      return type === undefined || isCustomCellValue(type, value);
    };
    const bad = Object.entries(table.rows).filter(([, row]) =>
      Object.entries(row).some(([id, value]) => !isFit(id, value)),
    );
    if (bad.length === 0) return table;
    isWhole = false;
    const mended = bad.map(([key, row]) => {
      const cells = Object.entries(row).flatMap(([id, value]): [string, CustomCellValue][] => {
        if (isFit(id, value)) return [[id, value]];
        const last = before?.rows[key]?.[id];
        return last !== undefined && isFit(id, last) ? [[id, last]] : [];
      });
      return [key, Object.fromEntries(cells)] as const;
    });
    return { ...table, rows: { ...table.rows, ...Object.fromEntries(mended) } };
  });
  return { tables, isWhole };
}

/** Why the service wouldn't take the tables. A cell that can't be read keeps nothing but itself back. */
export function storeFault(tables: Tables): CollectionsFault | null {
  return validateCollections(storableTables(tables, []).tables);
}
