// Results and standings as leagues keep them in spreadsheets.
import {
  addedResultHeaders,
  addedStandingsHeaders,
  csvColumns,
  resultHeaders,
  standingsHeaders,
  unknownHeads,
  writtenResultHeaders,
  writtenStandingsHeaders,
  writtenTeamHeaders,
} from '#common/domain/columns/csv.ts';
import { readCsv, writeCsv } from '#common/league/csv.ts';
import { withClassPlaces } from '#common/league/points/classPlaces.ts';
import type { CapturedFinishRow } from '#common/league/points/liveRound.ts';
import { missedPlayoff } from '#common/league/points/ranking.ts';
import type { StandingsTable } from '#common/league/points/types.ts';
import { withWholeNames } from '#common/league/wholeNames.ts';
import { spokenNames } from '#common/race/driverNames.ts';
import { readForeignNumber } from '../../core/texts/numbers.ts';
import { plainCell } from './pastedLines.ts';

/** A result before it is counted; `custId` 0: not given. */
export type ResultRow = CapturedFinishRow;

/** A place in standings that were reckoned elsewhere. */
export interface CarriedStanding {
  readonly custId: number;
  readonly carNumber: string;
  readonly driverName: string;
  readonly team: string;
  readonly carClass?: string;
  /** NaN: can't be read. */
  readonly points: number;
  readonly wins: number;
}

const yes = new Set([
  ...['1', 'true', 'yes', 'y', 'x', '✓', 'ja', 'wahr', 'sí', 'si', 'verdadero', 'sim', 'verdadeiro'],
  ...[...resultHeaders.fastestLap, ...resultHeaders.dnf, ...resultHeaders.dns, ...resultHeaders.dsq],
]);

export function readResults(text: string): ResultRow[] {
  const { lines, has, areApart } = readTable(text, resultHeaders);
  const hasClasses = areApart('carClass', 'classPos');
  const rows: ResultRow[] = [];
  let lastPlace = 0;
  // The column for the mark may hold everybody's best lap, or be missing.
  const lapColumn = lines.some((cell) => cell('fastestLap')) ? 'fastestLap' : 'bestLap';
  const says = (cell: (typeof lines)[number], field: 'fastestLap' | 'dnf' | 'dns' | 'dsq') =>
    yes.has(cell(field).toLowerCase()) ||
    // Many lists write "DNF" in place of the place.
    csvColumns([cell('finishPos'), cell('status')], resultHeaders)[field] !== undefined;
  const counted = lines.filter((cell) => !says(cell, 'dsq'));
  const fastestSec = Math.min(...counted.map((cell) => lapSecOf(cell(lapColumn))).filter(Number.isFinite));
  /** The car of the row before, if that has no place. */
  let unplacedCar = '';
  for (const cell of lines) {
    const custId = wholeOf(cell('custId'));
    const [carNumber, driverName] = [cell('carNumber'), cell('driver')];
    if (!carNumber && !driverName && custId === 0 && !has('finishPos')) continue;
    const place = wholeOf(cell('finishPos'));
    // Drivers who share a car share its place: else it would count for their team once for each.
    const isShared = has('finishPos') && carNumber !== '' && carNumber === unplacedCar;
    const finishPos = place || (isShared ? lastPlace : lastPlace + 1);
    lastPlace = Math.max(lastPlace, finishPos);
    unplacedCar = place ? '' : carNumber;
    const inClass = cell('classPos');
    // Many files name the class in that column, too. One of its own may hold "P2" or "3".
    const named = [cell('carClass'), inClass].find((text) => !isPlace(text)) ?? '';
    const carClass = (hasClasses && cell('carClass')) || named;
    const isSet = (field: Parameters<typeof says>[1]) => says(cell, field);
    // Whoever is out in the first lap has run none.
    const laps = /^\d/.test(cell('laps')) ? wholeOf(cell('laps')) : undefined;
    const bestLapSec = lapSecOf(cell('bestLap')) || lapSecOf(cell('fastestLap'));
    rows.push({
      custId,
      carNumber,
      driverName,
      team: cell('team'),
      finishPos,
      classPos: (!carClass && wholeOf(inClass)) || finishPos,
      ...(carClass && { carClass }),
      startPos: wholeOf(cell('startPos')),
      lapsLed: wholeOf(cell('lapsLed')),
      fastestLap: isSet('fastestLap') || (!isSet('dsq') && lapSecOf(cell(lapColumn)) === fastestSec),
      ...(bestLapSec > 0 && { bestLapSec }),
      ...(laps !== undefined && { laps }),
      dnf: isSet('dnf') || isSet('dns'),
      ...(isSet('dns') && { dns: true }),
      dsq: isSet('dsq'),
    });
  }
  return withClassPlaces(withoutRepeats(rows));
}

export function readStandings(text: string): CarriedStanding[] {
  const { lines } = readTable(text, standingsHeaders);
  // Exports give all points the same decimals, "25.000"; among whole ones those three digits are of a thousand, "1.250".
  const behindPoint = lines
    .map((cell) => cell('points'))
    .filter((points) => /[1-9]/.test(points))
    .map((points) => /\.(\d+)/.exec(points)?.[1]?.length ?? 0);
  const hasThousands = behindPoint.includes(0) && behindPoint.every((digits) => digits === 0 || digits === 3);
  const rows: CarriedStanding[] = [];
  for (const cell of lines) {
    const custId = wholeOf(cell('custId'));
    const [carNumber, driverName] = [cell('carNumber'), cell('driver')];
    if (!carNumber && !driverName && custId === 0) continue;
    const [points, wins] = [pointsOf(cell('points'), hasThousands), wholeOf(cell('wins'))];
    const carClass = isPlace(cell('carClass')) ? '' : cell('carClass');
    rows.push({
      ...{ custId, carNumber, driverName, team: cell('team'), points, wins },
      ...(carClass && { carClass }),
    });
  }
  return withoutRepeats(rows);
}

/** A line that was pasted twice would count twice. Without names the lines of one car are those of its drivers. */
function withoutRepeats<R extends ResultRow | CarriedStanding>(rows: readonly R[]): R[] {
  const seen = new Set<string>();
  return rows.filter((row) => {
    const said = JSON.stringify(row);
    const isRepeat = seen.has(said) && (row.driverName !== '' || row.custId > 0);
    seen.add(said);
    return !isRepeat;
  });
}

/** The names of the columns that a file of results or standings has for nothing. */
export function passedOver(text: string, kind: 'results' | 'standings'): string[] {
  const headers = kind === 'results' ? resultHeaders : standingsHeaders;
  return unknownHeads(splitTable(text, headers)[0], headers);
}

/** `readResults` gives the same rows again. */
export function writeResults(rows: readonly ResultRow[]): string {
  const orEmpty = (value: number) => value || '';
  const mark = (isSet: boolean | undefined) => (isSet ? 1 : '');
  const addedCells: Record<(typeof addedResultHeaders)[number], (row: ResultRow) => string | number> = {
    class: ({ carClass = '' }) => carClass,
    laps: ({ laps }) => laps ?? '',
    dns: ({ dns }) => mark(dns),
  };
  const added = addedResultHeaders.filter((name) => rows.some((row) => addedCells[name](row) !== ''));
  return writeCsv([
    [...writtenResultHeaders, ...added],
    ...rows.map((row) => [
      ...[row.finishPos, row.classPos, row.carNumber, row.driverName, orEmpty(row.custId), row.team],
      ...[orEmpty(row.startPos), orEmpty(row.lapsLed), mark(row.fastestLap), mark(row.dnf), mark(row.dsq)],
      ...added.map((name) => addedCells[name](row)),
    ]),
  ]);
}

/** The drivers, then the teams under a header of their own. */
export function writeStandings({ drivers, teams }: Pick<StandingsTable, 'drivers' | 'teams'>): string {
  const hasTitles = drivers.some(({ carClass, classRank }) => carClass && classRank);
  const driverTable = writeCsv([
    [...writtenStandingsHeaders, ...(hasTitles ? addedStandingsHeaders : [])],
    ...drivers.map((row) => [
      ...[row.rank, row.carNumber, row.displayName, row.team],
      ...[missedPlayoff(row, row.confirmedPoints) ? '' : row.confirmedPoints, row.wins],
      ...(hasTitles ? [row.carClass ?? '', row.classRank ?? ''] : []),
    ]),
  ]);
  if (teams.length === 0) return driverTable;
  const teamRows = teams.map((row) => [row.rank, row.displayName, row.confirmedPoints]);
  return `${driverTable}\r\n${writeCsv([writtenTeamHeaders, ...teamRows])}`;
}

/** The lines below the header, each as a function that gives the text of a field; "" where the file lacks it. */
function readTable<F extends string>(text: string, headers: Readonly<Record<F, readonly string[]>>) {
  const [header, lines] = splitTable(text, headers);
  const columns: Partial<Record<string, number>> = csvColumns(header, headers);
  const numbers = carNumberColumn(header, lines);
  if (numbers >= 0) columns.carNumber = numbers;
  const teams = lines.findIndex((cells) => cells.filter(Boolean).join() === writtenTeamHeaders.join());
  const spoken = spokenNames(lines.map((cells) => cells[columns.driver ?? -1] ?? ''));
  return {
    has: (field: F) => columns[field] !== undefined,
    areApart: (one: F, other: F) => columns[one] !== columns[other],
    lines: lines.slice(0, teams < 0 ? undefined : teams).map((cells) => (field: F) => {
      const text = (cells[columns[field] ?? -1] ?? '').replace(/\s+/g, ' ').trim();
      return field === 'driver' ? spoken(text) : plainCell(field === 'carNumber' ? 'car' : field, text);
    }),
  };
}

function splitTable(
  text: string,
  headers: Readonly<Record<string, readonly string[]>>,
): [header: string[], lines: string[][]] {
  const all = withWholeNames(readCsv(text));
  // Some files begin with the event, and name their columns further down.
  const isHeader = (cells: readonly string[]) => Object.keys(csvColumns(cells, headers)).length > 1;
  const [header = [], ...lines] = all.slice(Math.max(0, all.findIndex(isHeader)));
  return [header, lines];
}

/** "Car" may hold the model, and the number stand in a later column; below 0 when none holds numbers. */
function carNumberColumn(header: readonly string[], lines: readonly (readonly string[])[]): number {
  const { carNumber } = resultHeaders;
  const isNumber = (cell = '') => /^#?\s*\d+\s?\p{L}?$/u.test(cell.trim());
  return header.findIndex(
    (name, column) =>
      csvColumns([name], { carNumber }).carNumber === 0 && lines.some((cells) => isNumber(cells[column])),
  );
}

/** Also an empty cell. */
function isPlace(cell: string): boolean {
  return /^[#p]?\s*\d*\.?$/i.test(cell);
}

/** "P3", "#12" and "4." are numbers too; 0 for what is none. */
function wholeOf(cell: string): number {
  const [, digits = '0'] = /^[#p]?\s*(-?\d+)/i.exec(cell) ?? [];
  const value = Number(digits);
  return Number.isSafeInteger(value) ? value : 0;
}

/** "1:23.456" or "83,456"; NaN for what is no lap time. */
function lapSecOf(cell: string): number {
  const [, minutes = '0', seconds = '0'] = /^(?:(\d+):)?(\d+[.,]\d+)$/.exec(cell) ?? [];
  // Without a lap some files say "0:00.000".
  return Number(minutes) * 60 + Number(seconds.replace(',', '.')) || Number.NaN;
}

/** Points may be fractions, with the country's own comma: "12,5 pts", "20 (2)". NaN for what could be several numbers, as "25+1". */
function pointsOf(cell: string, hasThousands: boolean): number {
  const bare = cell.replace(/\(.*?\)/g, '').trim();
  if (!/\d/.test(bare)) return 0;
  const [, number = ''] = /^[^\d=]*?([-−–]?\s*\d[\d.,\s'’]*)\P{N}*$/u.exec(bare) ?? [];
  return readForeignNumber(number, hasThousands && /\.\d{3}$/.test(number)) ?? Number.NaN;
}
