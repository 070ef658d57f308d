import { keyHeads } from '#common/document/data/tableHeads.ts';
import type { CustomCellValue, CustomDataCollection } from '#common/document/data/types.ts';
import { writeCsv } from '#common/league/csv.ts';
import { writeNumber } from '../../../core/texts/numbers.ts';

interface Options {
  /** "," for English, ";" for languages with a decimal comma: spreadsheets read it then as a table. */
  readonly separator?: ',' | ';';
  readonly yes?: string;
  readonly no?: string;
  /** Keys of the rows that come first. */
  readonly order?: readonly string[];
}

/** The table as a spreadsheet reads it, and as it can be taken in again. Without rows it is an empty form to fill in. */
export function exportCustomDataCsv(
  { scope, fields, rows }: CustomDataCollection,
  { separator = ',', yes = 'true', no = 'false', order = [] }: Options = {},
): string {
  const columns = fields.filter(({ type, calculation }) => type !== 'image' && calculation === undefined);
  const keys = [...new Set([...order, ...Object.keys(rows)])].filter((key) => Object.hasOwn(rows, key));
  const [keyHead] = keyHeads[scope];
  const written = (value: CustomCellValue | undefined): string => {
    if (value == null) return '';
    if (typeof value === 'boolean') return value ? yes : no;
    return typeof value === 'number' ? writeNumber(value, separator !== ',') : String(value);
  };
  return writeCsv(
    [
      [...(keyHead ? [keyHead] : []), ...columns.map(({ name }) => name)],
      ...keys.map((key) => [...(keyHead ? [key] : []), ...columns.map(({ id }) => written(rows[key]?.[id]))]),
    ],
    separator,
  );
}
