// The operator's list of drivers as a CSV text.
import { csvColumns, rosterHeaders } from '../../domain/columns/csv.ts';
import { parseCountryCode } from '../../domain/countries.ts';
import { spokenNames } from '../../race/driverNames.ts';
import { readCsv } from '../csv.ts';
import { teamCell } from '../teamCell.ts';

/** The longest list that is kept. */
export const rosterTextLength = 1_000_000;

/** A driver of the operator's own list, or of the scoring service's. */
export interface RosterRow {
  custId: number;
  iRating?: number;
  displayName?: string;
  team?: string;
  country?: string;
  carClass?: string;
  division?: string;
  hometown?: string;
}

/** By customer id. Without a header line and an id there is none. */
export function parseRosterCsv(text: string): Map<number, RosterRow> {
  const [header = [], ...lines] = readCsv(text);
  const columns = csvColumns(header, rosterHeaders);
  const spoken = spokenNames(lines.map((cells) => cells[columns.displayName ?? -1] ?? ''));
  const drivers = new Map<number, RosterRow>();
  for (const cells of lines) {
    const cell = (field: keyof typeof rosterHeaders) =>
      cells[columns[field] ?? -1]?.replace(/\s+/g, ' ').trim() || undefined;
    const custId = wholeNumber(cell('custId'));
    if (!Number.isSafeInteger(custId) || custId <= 0) continue;
    const country = cell('country');
    drivers.set(custId, {
      custId,
      iRating: wholeNumber(cell('iRating')) || undefined,
      displayName: spoken(cell('displayName') ?? '') || undefined,
      team: teamCell(cell('team') ?? '') || undefined,
      country: parseCountryCode(country) ?? country,
      carClass: cell('carClass'),
      division: cell('division'),
      hometown: cell('hometown'),
    });
  }
  return drivers;
}

/** A list without drivers has them, too; what was damaged or is no list doesn't. */
export function hasRosterHeads(text: string): boolean {
  const [header = []] = readCsv(text);
  return csvColumns(header, rosterHeaders).custId !== undefined;
}

/** Tables write thousands with a dot, a comma, a space or an apostrophe: "2.500". */
export function wholeNumber(text = ''): number {
  return Number(/^\d{1,3}([.,'’ ]\d{3})+$/.test(text) ? text.replace(/\D/g, '') : text);
}
