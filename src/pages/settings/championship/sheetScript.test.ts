import { runInNewContext } from 'node:vm';
import { expect, test } from 'vitest';
import { sheetScript } from './sheetScript.ts';

type Cells = unknown[][];

/** As much of a spreadsheet as the script asks for. */
function spreadsheet(tabs: Record<string, Cells>) {
  const sheet = (name: string) => {
    const cells = tabs[name];
    if (!cells) return null;
    const write = (row: number, column: number, values: Cells) => {
      for (const [down, line] of values.entries()) {
        cells[row - 1 + down] ??= [];
        // The sheet takes the sign of a text away, and runs a formula.
        for (const [right, value] of line.entries())
          (cells[row - 1 + down] ?? [])[column - 1 + right] =
            typeof value === 'string' && value.startsWith('=') ? '#RUN!' : String(value).replace(/^'/, '');
      }
    };
    return {
      getName: () => name,
      getLastRow: () => cells.length,
      getLastColumn: () => cells[0]?.length ?? 0,
      getDataRange: () => ({ getValues: () => structuredClone(cells) }),
      appendRow: (values: unknown[]) => write(cells.length + 1, 1, [values]),
      getRange: (row: number, column: number) => ({
        getValues: () => [cells[row - 1]],
        setValues: (values: Cells) => write(row, column, values),
        setValue: (value: unknown) => write(row, column, [[value]]),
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
  const context = {
    SpreadsheetApp: { getActiveSpreadsheet: () => book, flush() {} },
    LockService: { getScriptLock: () => ({ waitLock() {}, releaseLock() {} }) },
    ContentService: {
      MimeType: {},
      createTextOutput: (text: string) => ({ setMimeType: () => JSON.parse(text) }),
    },
    Utilities: {
      DigestAlgorithm: {},
      Charset: {},
      computeDigest: (_kind: unknown, text: string) => text,
      base64Encode: (text: string) => text,
    },
  };
  runInNewContext(sheetScript.replace("TOKEN = ''", "TOKEN = 'word'"), context);
  const { doGet, doPost } = context as unknown as Record<'doGet' | 'doPost', (event: object) => unknown>;
  return {
    tabs,
    get: (parameter: object) => doGet({ parameter: { token: 'word', ...parameter } }),
    post: (body: object) =>
      doPost({ postData: { contents: JSON.stringify({ token: 'word', sheet: 'GT3', ...body }) } }),
  };
}

const league = () =>
  spreadsheet({
    'GT3 Roster': [
      ['Driver', 'Cust ID', 'No', 'Team'],
      ['Kim', 4711, '007', 'Red'],
      ['', '', '', ''],
    ],
    'GT3 Points': [
      ['Position', 'Points'],
      [1, 25],
      ['fl', 1],
    ],
  });

test('a finish is written once, and comes back with the drivers and points', () => {
  const { get, post } = league();
  const row = { custId: 4711, carNumber: '007', driver: '=RUN()', finishPos: 1, startPos: 3, lapsLed: 9 };
  const round = {
    key: 'k1',
    label: 'Race 1',
    date: '2026-05-01',
    rows: [{ ...row, dnf: false, dsq: true, points: null }],
  };
  expect(post({ action: 'appendResults', round })).toEqual({ ok: true, appended: 1 });
  expect(post({ action: 'appendResults', round })).toEqual({ ok: true, appended: 0 });
  expect(get({ action: 'snapshot', sheet: 'GT3' })).toMatchObject({
    ok: true,
    snapshot: {
      name: 'League',
      roster: [{ custId: 4711, carNumber: '007', driver: 'Kim', team: 'Red' }],
      points: [
        { position: '1', points: 25 },
        { position: 'fl', points: 1 },
      ],
      results: [{ roundKey: 'k1', round: 'Race 1', ...row, dnf: false, dsq: true }],
    },
  });
  expect(get({ action: 'list' })).toEqual({
    ok: true,
    championships: [{ name: 'GT3', prefix: 'GT3', qualifiesFrom: '' }],
  });
});

test('drivers are only written into the sheet that was looked at', () => {
  const { get, post, tabs } = league();
  const { fingerprint } = get({ action: 'roster', sheet: 'GT3' }) as { fingerprint: string };
  const change = {
    ...{ action: 'upsertRoster', expect: fingerprint },
    adds: [{ custId: 5, car: '8', driver: 'Lee', team: 'Blue' }],
    updates: [{ row: 2, custId: 4711, field: 'team', value: 'Green' }],
  };
  expect(post(change)).toEqual({ ok: true, added: 1, updated: 1, skipped: [] });
  expect(tabs['GT3 Roster']?.map((cells) => cells.join())).toEqual([
    'Driver,Cust ID,No,Team',
    'Kim,4711,007,Green',
    ',,,',
    'Lee,5,8,Blue',
  ]);
  expect(post(change)).toEqual({ ok: false, error: 'stale' });
});

test('without the password the sheet tells nothing', () => {
  const refused = { ok: false, error: 'unauthorized' };
  expect(league().get({ action: 'snapshot', sheet: 'GT3', token: '' })).toEqual(refused);
});
