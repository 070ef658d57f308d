// Tables as spreadsheets write, copy and read them.
import papa from 'papaparse';

/** A larger file is no league's list, and reading it would hold up the whole window. */
export const csvFileBytes = 1_000_000;

type Cells = readonly (readonly string[])[];

/** The text of a file: programs on Windows still write their old code page. */
export function decodeText(bytes: Uint8Array): string {
  const isWide = bytes[0] === 0xff && bytes[1] === 0xfe;
  if (isWide) return new TextDecoder('utf-16le').decode(bytes);
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return new TextDecoder('windows-1252').decode(bytes);
  }
}

/** The file of a spreadsheet program, new or old, whatever it is called: its text says nothing to a person either. */
export function isWorkbook(text: string): boolean {
  return text.startsWith('PK\u0003\u0004') || text.startsWith('\u00d0\u00cf\u0011\u00e0');
}

/** The lines of a CSV text that say something, cell by cell; what separates the cells is up to the file. */
export function readCsv(text: string): string[][] {
  const bare = text.replace(/^\uFEFF/, '').trimStart();
  const [mark, named] = /^sep=(.)\r?\n/i.exec(bare) ?? [''];
  const lines = readCells(bare.slice(mark.length), named ?? separatorOf(bare));
  return lines
    .filter((cells) => cells.some((cell) => cell.trim() !== ''))
    .map((cells) => cells.map(readCsvCell));
}

/** Without the mark that keeps spreadsheets from running it as a formula. */
export function readCsvCell(cell: string): string {
  return cell.replace(/^'(?=[=+\-@])/, '');
}

/** Cells that were copied from a sheet: one that holds a line break stands in quotes. */
export function readCopiedCells(text: string): Cells {
  return readCells(text.replace(/\r?\n$/, ''), '\t');
}

/** Begins like a formula, and is no number, however that is written. */
const formulaForm = /^(?![+-][\d.,]+$)[=+\-@\t\r]/;

/** Ends with a line break. A text that a spreadsheet would run as a formula is marked; `readCsv` takes the mark away. */
export function writeCsv(rows: readonly (readonly (string | number)[])[], delimiter = ','): string {
  return `${papa.unparse(rows, { delimiter, newline: '\r\n', escapeFormulae: formulaForm })}\r\n`;
}

/** Nobody sees them: they come along when names are copied from pages and chats, part a line or turn what follows. */
const unseenMarks = /[\u061c\u200b\u200e\u200f\u202a-\u202e\u2060\u2066-\u2069\ufeff]/g;

function readCells(text: string, delimiter: string): Cells {
  const options = { delimiter, newline: '\n' };
  const plain = text.replace(/\r\n?/g, '\n').replace(unseenMarks, '');
  const { data, errors } = papa.parse(plain, options);
  // A quote that never ends is part of a name: else all that follows would be one cell.
  const isOpen = errors.some(({ code }) => code === 'MissingQuotes');
  return isOpen ? papa.parse(plain, { ...options, quoteChar: '\0' }).data : data;
}

/** Spreadsheets write what their country uses: the one that the header has most of. */
export function separatorOf(text: string): string {
  const [header = ''] = text.split(/[\r\n]/, 1);
  const count = (separator: string) => header.split(separator).length;
  return [',', ';', '\t'].reduce((best, other) => (count(other) > count(best) ? other : best));
}
