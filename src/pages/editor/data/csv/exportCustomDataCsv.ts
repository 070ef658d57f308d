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
  const [key] = keyHeads[scope];
  const heads = headsOf([...columns.map(({ name }) => name), ...(key ? [key] : [])]);
  const keyHead = key && heads.pop();
  const written = (value: CustomCellValue | undefined): string => {
    if (value == null) return '';
    if (typeof value === 'boolean') return value ? yes : no;
    return typeof value === 'number' ? writeNumber(value, separator !== ',') : String(value);
  };
  return writeCsv(
    [
      [...(keyHead ? [keyHead] : []), ...heads],
      ...keys.map((row) => [...(keyHead ? [row] : []), ...columns.map(({ id }) => written(rows[row]?.[id]))]),
    ],
    separator,
  );
}

/** Each once: a file with two equal heads can't be taken in. What reads them overlooks the stroke. */
function headsOf(names: readonly string[]): string[] {
  const taken = new Set<string>();
  return names.map((name) => {
    let head = name;
    while (taken.has(head.trim().toLowerCase())) head = `${head.trim()}_`;
    taken.add(head.trim().toLowerCase());
    return head;
  });
}
