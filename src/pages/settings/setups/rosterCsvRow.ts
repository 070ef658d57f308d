// Changes one driver in the operator's list; all that the file holds beside that stays as it was written.
import { isHeadOf, rosterHeaders } from '#common/domain/columns/csv.ts';
import { separatorOf } from '#common/league/csv.ts';
import { type RosterRow, rosterTextLength, wholeNumber } from '#common/league/roster/parseRosterCsv.ts';
import { messageOf } from '#common/lib/messageOf.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { announceChange } from '../../core/windows/leagueChanges.ts';
import { rosterDriver } from '../roster/rosterCsv.ts';
import { inTurn } from './inTurn.ts';

type RosterField = Exclude<keyof RosterRow, 'custId'>;
/**
 * A field that is absent stays as it is; an empty string empties its cell.
 */
export type RosterFields = Partial<Record<RosterField, string>>;
export type RowEdited =
  { ok: true; csv: string; changed: boolean } | { ok: false; error: 'badId' | 'noIdColumn' | 'tooLarge' };

/** As they are written, quotes and all, with the line's end. */
interface Line {
  /**
   * Joined with the separator and followed by `end`, they give the line back exactly.
   */
  readonly cells: readonly string[];
  /**
   * Empty for a last line that just stops.
   */
  readonly end: string;
}

/**
 * Splits the text into raw cells, changes the cells whose decoded value differs, and joins it all
 * again. Nothing is stored here: `editRosterDriver` does that.
 */
export function editRosterCsvRow(csv: string | null, custId: number, fields: RosterFields): RowEdited {
  if (!Number.isSafeInteger(custId) || custId <= 0) return { ok: false, error: 'badId' };
  const text = csv ?? '';
  // Line breaks within a value become single blanks here, so a driver stays on one line.
  const given = Object.entries(fields).flatMap(([field, value]) =>
    typeof value === 'string' ? [[field as RosterField, value.replace(/\s+/g, ' ').trim()] as const] : [],
  );
  const hasValue = given.some(([, value]) => value !== '');
  // The limit holds for a text that stays unchanged, too.
  const result = (next: string): RowEdited =>
    next.length > rosterTextLength
      ? { ok: false, error: 'tooLarge' }
      : { ok: true, csv: next, changed: next !== text };

  if (text.trim() === '') {
    if (!hasValue) return result(text);
    const { displayName = '', team = '' } = Object.fromEntries(given);
    const cells = [String(custId), displayName, team].map((cell) => encode(cell, ','));
    return result(`custId,displayName,team\n${cells.join(',')}\n`);
  }

  // A byte order mark, blank space and a "sep=;" line are set aside, so that the header is the
  // first line of `body`. They are put back in front at the end.
  const mark = /^\uFEFF?\s*(?:sep=.\r?\n)?/i.exec(text)?.[0] ?? '';
  const body = text.slice(mark.length);
  const separator = /sep=(.)/i.exec(mark)?.[1] ?? separatorOf(body);
  const lines = linesOf(body, separator);
  const [header = { cells: [], end: '' }] = lines;
  const names = header.cells.map(decode);
  // Gives each matching column, as a header may name a field twice: "Cust ID;Team;TEAM" gives 1
  // and 2 for the team, and both are written.
  const columnsOf = (field: keyof typeof rosterHeaders) =>
    names.flatMap((name, column) => (isHeadOf(name, rosterHeaders[field]) ? column : []));
  const idColumn = columnsOf('custId')[0];
  if (idColumn === undefined) return { ok: false, error: 'noIdColumn' };

  // Where a driver is listed twice, the last row is changed. The header never counts as a driver.
  const at = lines.findLastIndex(
    ({ cells }, index) => index > 0 && wholeNumber(decode(cells[idColumn] ?? '')) === custId,
  );
  // Emptying the fields of a driver who isn't listed must not add a row for him.
  if (at < 0 && !hasValue) return result(text);
  const cells = [
    ...(lines[at]?.cells ?? names.map((_, column) => (column === idColumn ? String(custId) : ''))),
  ];
  const heads = [...header.cells];
  for (const [field, value] of given) {
    const known = columnsOf(field);
    // `push` returns the new length: after "custId" alone, "team" makes it 2, so the column is 1.
    // An empty value adds no column.
    const columns = known.length > 0 || value === '' ? known : [heads.push(field) - 1];
    for (const column of columns) {
      // Comparing what is decoded leaves a cell like ` "Ann" ` as it was typed when the name is
      // still Ann.
      if (decode(cells[column] ?? '') === value) continue;
      // A row may be shorter than the header; without the filling, the array would have holes.
      while (cells.length <= column) cells.push('');
      cells[column] = encode(value, separator);
    }
  }
  const lineEnd = header.end || '\n';
  const next = lines.map((line, index) => {
    if (index === 0) return { ...line, cells: heads };
    return index === at ? { ...line, cells } : line;
  });
  if (at < 0) {
    // Blank lines at the end stay behind the new driver. The header has an id column, so a line is
    // found in any case.
    const last = next.findLastIndex((line) => line.cells.some((cell) => cell.trim() !== ''));
    const before = next[last];
    // The last line of a file may lack its end.
    if (before && before.end === '') next[last] = { ...before, end: lineEnd };
    // A file without a last line end stays so: the line before gets one, and the new row goes
    // without.
    next.splice(last + 1, 0, { cells, end: before?.end === '' ? '' : lineEnd });
  }
  return result(mark + next.map((line) => line.cells.join(separator) + line.end).join(''));
}

export type DriverEdited =
  | { ok: true; changed: boolean }
  | { ok: false; error: 'unavailable' | 'conflict' | 'badId' | 'noIdColumn' | 'tooLarge' }
  | { ok: false; error: 'failed'; detail: string };

/** `expected`: what the caller has shown; when the list says otherwise by now, somebody else was faster. */
export async function editRosterDriver(
  custId: number,
  fields: Pick<RosterFields, 'displayName' | 'team'>,
  expected: Pick<RosterFields, 'displayName' | 'team'>,
): Promise<DriverEdited> {
  const { getRosterCsv, editRoster } = getBridge();
  if (!getRosterCsv || !editRoster) return { ok: false, error: 'unavailable' };
  try {
    // Reading, comparing and writing belong in one turn: a change stored between them would be
    // overwritten with the older text.
    return await inTurn(async () => {
      const csv = await getRosterCsv();
      const now = rosterDriver(csv, custId);
      // Fields that aren't being changed may differ. A driver who isn't listed counts as having
      // empty ones, so he can be added when the caller has shown none.
      const isStale = (['displayName', 'team'] as const).some(
        (field) => fields[field] !== undefined && (now?.[field] ?? '') !== (expected[field] ?? ''),
      );
      if (isStale) return { ok: false, error: 'conflict' };
      const edited = editRosterCsvRow(csv, custId, fields);
      if (!edited.ok) return edited;
      if (edited.changed) {
        await editRoster(edited.csv);
        announceChange('roster');
      }
      return { ok: true, changed: edited.changed };
    });
  } catch (error) {
    return { ok: false, error: 'failed', detail: messageOf(error) };
  }
}

/** A quote that never ends is part of a name, as for whoever reads the list. */
function linesOf(text: string, separator: string, quotes = true): Line[] {
  const lines: Line[] = [];
  let cells: string[] = [];
  let start = 0;
  let isQuoted = false;
  for (let at = 0; at < text.length; at++) {
    const char = text[at];
    if (quotes && char === '"') {
      // Inside quotes, a doubled quote is skipped as content. Outside, a quote opens a cell only
      // when nothing but blanks stands before it.
      if (isQuoted && text[at + 1] === '"') at++;
      else if (isQuoted || text.slice(start, at).trim() === '') isQuoted = !isQuoted;
    }
    if (isQuoted) continue;
    if (char === separator) {
      cells.push(text.slice(start, at));
      start = at + 1;
    } else if (char === '\n' || char === '\r') {
      const end = char === '\r' && text[at + 1] === '\n' ? '\r\n' : char;
      lines.push({ cells: [...cells, text.slice(start, at)], end });
      cells = [];
      // Steps over the second half of "\r\n", which would otherwise count as another, empty line.
      at += end.length - 1;
      start = at + 1;
    }
  }
  // Splits the whole text again with quotes as plain characters; that pass can't get here a second
  // time.
  if (isQuoted) return linesOf(text, separator, false);
  // A text that ends with a line end gives no further line, but one that ends in a separator keeps
  // its last empty cell.
  if (start < text.length || cells.length > 0) lines.push({ cells: [...cells, text.slice(start)], end: '' });
  return lines;
}

/**
 * Undoes `encode`: outer quotes go, doubled ones become single, and the mark before a formula is
 * dropped.
 */
function decode(cell: string): string {
  const bare = cell.trim();
  const inner = /^"([\s\S]*)"$/.exec(bare)?.[1]?.replaceAll('""', '"') ?? bare;
  return inner
    .replace(/^'(?=[=+\-@])/, '')
    .replace(/\s+/g, ' ')
    .trim();
}

/** Spreadsheets would run some texts as formulas: those are marked. */
function encode(value: string, separator: string): string {
  const safe = /^[=+\-@]/.test(value) ? `'${value}` : value;
  // Quotes come only where they are needed: a;b is quoted in a list with semicolons and stays bare
  // in one with commas.
  return /["\r\n]/.test(safe) || safe.includes(separator) ? `"${safe.replaceAll('"', '""')}"` : safe;
}
