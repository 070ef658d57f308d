// A league's spreadsheet with its web app, as far as the script in it asks for one.
import { runInNewContext } from 'node:vm';
import { sheetScript } from '../../src/pages/settings/championship/sheetScript.ts';

/**
 * Rows, then columns, both counted from 0 here, while the script counts both from 1.
 */
export type Cells = unknown[][];

/** By tab; its first line holds the headings. The password is "word". */
export function spreadsheet(tabs: Record<string, Cells>) {
  // It gives null for a tab that doesn't exist. Writes go straight into the caller's arrays, so a
  // test can look at its own `tabs` afterwards.
  const sheet = (name: string) => {
    const cells = tabs[name];
    if (!cells) return null;
    // Row 3, column 2 lands in `cells[2][1]`. A row that isn't there yet is made first, which is
    // how `appendRow` grows the sheet.
    const write = (row: number, column: number, values: Cells) => {
      for (const [down, line] of values.entries()) {
        cells[row - 1 + down] ??= [];
        for (const [right, value] of line.entries())
          (cells[row - 1 + down] ?? [])[column - 1 + right] = taken(value);
      }
    };
    return {
      getName: () => name,
      getLastRow: () => cells.length,
      // The headings alone decide the width; a longer line below them doesn't count.
      getLastColumn: () => cells[0]?.length ?? 0,
      getDataRange: () => ({
        // A copy, so that what the script does to its values reaches the tab only by a write.
        getValues: () => structuredClone(cells),
        getDisplayValues: () => cells.map((line) => line.map(shown)),
      }),
      appendRow: (values: unknown[]) => write(cells.length + 1, 1, [values]),
      getRange: (row: number, column: number) => ({
        getValues: () => [cells[row - 1]],
        setValues: (values: Cells) => write(row, column, values),
        setValue: (value: unknown) => write(row, column, [[value]]),
        // Column 3 of row 5 gives "C5", as 64 + 3 is the code of C. It holds up to column 26.
        getA1Notation: () => `${String.fromCharCode(64 + column)}${row}`,
      }),
    };
  };
  const book = {
    getName: () => 'League',
    getSheetByName: sheet,
    getSheets: () => Object.keys(tabs).map(sheet),
    insertSheet(name: string) {
      tabs[name] = [];
      return sheet(name);
    },
  };
  // `Date` is shared with the script, or its times would fail the `instanceof` in `shown`.
  const context = {
    Date,
    Session: { getScriptTimeZone: () => 'UTC' },
    SpreadsheetApp: { getActiveSpreadsheet: () => book, flush() {} },
    LockService: { getScriptLock: () => ({ waitLock() {}, releaseLock() {} }) },
    ContentService: {
      MimeType: {},
      createTextOutput: (text: string) => ({ setMimeType: () => JSON.parse(text) }),
    },
    Utilities: {
      formatDate: (date: Date) => date.toISOString().slice(0, 10),
      DigestAlgorithm: {},
      Charset: {},
      computeDigest: (_kind: unknown, text: string) => text,
      base64Encode: (text: string) => text,
    },
  };
  // The password has to be in the text before it runs. The functions that the script declares then
  // become properties of `context`.
  runInNewContext(sheetScript.replace("TOKEN = ''", "TOKEN = 'word'"), context);
  const { doGet, doPost } = context as unknown as Record<'doGet' | 'doPost', (event: object) => unknown>;
  return {
    tabs,
    // What the caller gives comes last, so a test can send another password.
    get: (parameter: object) => doGet({ parameter: { token: 'word', ...parameter } }),
    post: (body: object) =>
      doPost({ postData: { contents: JSON.stringify({ token: 'word', sheet: 'GT3', ...body }) } }),
  };
}

/** A cell runs a formula and makes a number of digits, unless the text begins with a sign that it takes away. */
function taken(value: unknown): unknown {
  if (typeof value !== 'string') return value;
  // "=1+1" becomes "#RUN!", "007" becomes 7, and "'007" stays the text "007", since its sign keeps
  // it from being all digits.
  if (value.startsWith('=')) return '#RUN!';
  return /^\d+$/.test(value) ? Number(value) : value.replace(/^'/, '');
}

/** A time as lap times are written, "1:23.456". */
function shown(value: unknown): string {
  // 83,456 ms after midnight is "…T00:01:23.456Z", of which places 15 to 22 are "1:23.456". The
  // tens of minutes are left out, so it holds below ten minutes.
  return value instanceof Date ? value.toISOString().slice(15, 23) : String(value);
}
