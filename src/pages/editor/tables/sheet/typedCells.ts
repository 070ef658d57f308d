import type { CustomDataCollection, CustomDataField } from '#common/document/data/types.ts';
import { typedCell } from '../cells/cellText.ts';

/** Cells that were copied from a spreadsheet, for those rows and columns from the first on. What finds no place is left. */
export function typedCells(
  rowKeys: readonly string[],
  fields: readonly CustomDataField[],
  texts: readonly (readonly string[])[],
  decimalComma: boolean,
) {
  return (table: CustomDataCollection): CustomDataCollection => {
    const rows = { ...table.rows };
    for (const [line, key] of rowKeys.slice(0, texts.length).entries()) {
      const cells = { ...(Object.hasOwn(rows, key) && rows[key]) };
      for (const [column, text] of (texts[line] ?? []).entries()) {
        const field = fields[column];
        if (field && field.calculation === undefined && field.type !== 'image')
          cells[field.id] = typedCell(field, text, decimalComma);
      }
      rows[key] = cells;
    }
    return { ...table, rows };
  };
}
