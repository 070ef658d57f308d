import { csvColumns, rosterHeaders } from '#common/domain/columns/csv.ts';
import { parseCountryCode } from '#common/domain/countries.ts';
import type { RosterRow } from '../contracts.ts';

/** The drivers of a CSV text, by customer id. Without a header line and an id there is none. */
export function parseRosterCsv(text: string): Map<number, RosterRow> {
  const [header = '', ...lines] = text.split(/\r?\n/).filter((line) => line.trim() !== '');
  const separator = separatorOf(header);
  // White space in JavaScript includes the mark with which some programs begin a file.
  const names = splitLine(header, separator).map((name) => name.replace(/\s/g, ''));
  const columns = csvColumns(names, rosterHeaders);
  const rows = new Map<number, RosterRow>();
  for (const line of lines) {
    const cells = splitLine(line, separator);
    const cell = (field: keyof typeof rosterHeaders) => cells[columns[field] ?? -1]?.trim() || undefined;
    const custId = Number(cell('custId'));
    if (!Number.isSafeInteger(custId) || custId <= 0) continue;
    const country = cell('country');
    const row = {
      custId,
      iRating: Number(cell('iRating')) || undefined,
      displayName: cell('displayName'),
      team: cell('team'),
      country: parseCountryCode(country) ?? country,
      carClass: cell('carClass'),
      division: cell('division'),
      hometown: cell('hometown'),
    };
    rows.set(custId, row);
  }
  return rows;
}

/** Spreadsheets write what their country uses. */
function separatorOf(header: string): string {
  const count = (separator: string) => header.split(separator).length;
  return [',', ';', '\t'].reduce((best, other) => (count(other) > count(best) ? other : best));
}

/** A quoted cell may hold the separator, and a quote as two. */
function splitLine(line: string, separator: string): string[] {
  const cells: string[] = [];
  let cell = '';
  let isQuoted = false;
  for (let at = 0; at < line.length; at++) {
    const char = line.charAt(at);
    if (char === '"' && isQuoted && line[at + 1] === '"') {
      cell += '"';
      at++;
    } else if (char === '"' && (isQuoted || cell.trim() === '')) {
      isQuoted = !isQuoted;
    } else if (char === separator && !isQuoted) {
      cells.push(cell);
      cell = '';
    } else {
      cell += char;
    }
  }
  return [...cells, cell];
}
