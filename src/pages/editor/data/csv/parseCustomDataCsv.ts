// Reads a table from a spreadsheet, strictly: half a file in the wrong columns would go on air.
import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import { readCsvCell, separatorOf } from '#common/league/csv.ts';
import { type CsvFailure, type CsvIssue, failed } from './issues.ts';

/**
 * `rows` and `rowNumbers` run side by side: the line of `rows[i]` is `rowNumbers[i]`.
 */
export interface ParsedCsv {
  readonly ok: true;
  readonly headers: readonly string[];
  /** A cell for each header. */
  readonly rows: readonly (readonly string[])[];
  /** Where each of them stands in the file. */
  readonly rowNumbers: readonly number[];
  readonly separator: string;
  /** Where commas don't separate cells, they stand in numbers. */
  readonly decimalComma: boolean;
}

/** The fields of a table and the key of its rows. */
const MAX_COLUMNS = customDataLimits.fields + 1;
/**
 * The header and the data rows. `scan` holds its records against this before blank ones are
 * dropped.
 */
const MAX_RECORDS = customDataLimits.rows + 1;

export function parseCustomDataCsv(text: string): ParsedCsv | CsvFailure {
  // The limit is in bytes of UTF-8, not letters: "ä" counts as two.
  if (new TextEncoder().encode(text).length > customDataLimits.csvBytes)
    return failed({ error: 'file_too_large', row: 1 });
  // Left in, the mark would stand before a quoted first header, and `scan` would report its quote
  // as unexpected.
  const bare = text.replace(/^\uFEFF/, '');
  if (bare.trim() === '') return failed({ error: 'file_empty', row: 1 });
  // Some programs name the separator in a line of its own.
  const named = /^\s*sep=(.)\r?\n/i.exec(bare)?.[1];
  const separator = named ?? separatorOf(withoutQuoted(bare.trimStart()));
  const scanned = scan(bare, separator);
  if (!scanned.ok) return scanned;

  // Numbered before blank records are dropped, so that a fault names the right place. "sep=;",
  // "id;Points", a blank line and "7;3" are 1 to 4; the first is sliced off after the filter, and
  // the data row keeps number 4.
  const records = scanned.records
    .map((cells, index) => ({ cells, row: index + 1 }))
    .filter(({ cells }) => cells.some((cell) => cell.trim() !== ''))
    .slice(named ? 1 : 0);
  const [first, ...lines] = records;
  // Empty headers at the end go, one in the middle stays to be reported: "a,,b,," leaves three,
  // and column 2 is `header_empty`.
  const headers = withoutBlankEnd(first?.cells ?? [], 0).map((header) => header.trim());
  const fault = headerFault(headers);
  if (fault) return failed(fault);
  if (lines.length > customDataLimits.rows) return failed({ error: 'too_many_rows', row: lines.length + 1 });
  // Only blank cells beyond the headers are cut. Under three headers "7,,,," becomes three cells,
  // while "7,5" stays at two and is uneven.
  const rows = lines.map(({ cells }) => withoutBlankEnd(cells, headers.length));
  const expected = headers.length;
  const uneven = lines.flatMap(({ row }, index): CsvIssue[] => {
    const found = rows[index]?.length ?? 0;
    return found === expected ? [] : [{ error: 'column_count_mismatch', row, expected, found }];
  });
  // Uneven lines are reported together, where `scan` stops at its first fault.
  if (uneven.length > 0) return failed(...uneven);
  return {
    ok: true,
    headers,
    rows,
    separator,
    rowNumbers: lines.map(({ row }) => row),
    decimalComma: separator !== ',',
  };
}

/** The first line may have a comma in a name. */
function withoutQuoted(text: string): string {
  // Goes before the separator is guessed: "Miller, Jr";Points leaves ;Points, without the comma of
  // the name. A doubled quote doesn't end the quoted part.
  return text.slice(0, 20_000).replace(/"(?:[^"]|"")*"/g, '');
}

function headerFault(headers: readonly string[]): CsvIssue | null {
  if (headers.length === 0 || headers.length > MAX_COLUMNS) return { error: 'headers_invalid', row: 1 };
  const seen = new Set<string>();
  for (const [index, header] of headers.entries()) {
    const column = index + 1;
    if (header === '') return { error: 'header_empty', row: 1, column };
    // Case makes no difference: "Points" and "points" are duplicates, and the second one's column
    // is reported.
    const name = header.toLowerCase();
    if (seen.has(name)) return { error: 'header_duplicate', row: 1, column, header };
    seen.add(name);
  }
  return null;
}

function withoutBlankEnd(cells: readonly string[], keep: number): readonly string[] {
  let end = cells.length;
  while (end > keep && cells[end - 1]?.trim() === '') end -= 1;
  return cells.slice(0, end);
}

/** Letter by letter, so that a fault has its place. */
function scan(text: string, separator: string): { ok: true; records: string[][] } | CsvFailure {
  const records: string[][] = [];
  let record: string[] = [];
  let field = '';
  // In "quoted", separators and line breaks belong to the cell; after "closed", only one of these
  // may follow.
  let state: 'plain' | 'quoted' | 'closed' = 'plain';
  // Counts what is finished, plus one: after two records and one cell the fault is in row 3,
  // column 2.
  const fault = (error: string) => failed({ error, row: records.length + 1, column: record.length + 1 });
  const endField = () => {
    record.push(readCsvCell(field));
    field = '';
    state = 'plain';
  };
  const endRecord = () => {
    endField();
    records.push(record);
    record = [];
  };

  for (let at = 0; at < text.length; at++) {
    const letter = text[at] as string;
    if (state === 'quoted') {
      if (letter !== '"') field += letter;
      else if (text[at + 1] === '"') {
        field += letter;
        // Skips the second quote of a pair, which would otherwise close the cell.
        at += 1;
      } else state = 'closed';
    } else if (letter === separator) endField();
    else if (letter === '\r' || letter === '\n') {
      // A Windows line break counts once; otherwise a blank record would follow each line and
      // shift the row numbers.
      if (letter === '\r' && text[at + 1] === '\n') at += 1;
      endRecord();
    } else if (state === 'closed') return fault('characters_after_quote');
    else if (letter !== '"') field += letter;
    else if (field !== '') return fault('quote_unexpected');
    else state = 'quoted';
    // Tested after each letter, so that an oversized file stops here instead of being read to its
    // end.
    if (record.length > MAX_COLUMNS) return failed({ error: 'too_many_columns', row: records.length + 1 });
    if (records.length > MAX_RECORDS) return failed({ error: 'too_many_rows', row: records.length });
  }
  if (state === 'quoted') return fault('quote_unclosed');
  // The last line may lack a line break. "closed" matters for a lone "" at the end, which leaves
  // neither letters nor cells behind.
  if (field !== '' || record.length > 0 || state === 'closed') endRecord();
  return { ok: true, records };
}
