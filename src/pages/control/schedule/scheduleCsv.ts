// The season as a table that leagues keep in their spreadsheets.
import type { ScheduleRound } from '#common/domain/scene/leagueSchedule.ts';
import { readCsv, writeCsv } from '#common/league/csv.ts';
import { normalizeSearchText } from '#common/lib/searchText.ts';

/**
 * Matched against the whole cell in lower case, so the words here must be lower case too; "race
 * track" is not "track". If two cells fit one column, the leftmost counts.
 */
const headers = {
  round: ['round', 'rnd', 'no', 'no.', '#', 'r'],
  date: ['date', 'when'],
  name: ['name', 'event', 'track', 'circuit', 'venue', 'title'],
  completed: ['completed', 'done', 'complete', 'finished'],
  trackId: ['trackid', 'track id', 'track_id', 'track-id'],
  extra: ['extra', 'notes', 'note', 'info', 'winner', 'result', 'format'],
} as const;
type Columns = { readonly [C in keyof typeof headers]?: number };

/**
 * A larger number in a cell is not taken as a round; the row then gets its number by position.
 */
const MAX_ROUND = 999;

/**
 * Compared in lower case. Anything else, an empty cell included, leaves the round open.
 */
const yes: ReadonlySet<string> = new Set([
  ...['1', 'true', 'yes', 'y', 'x', '✓'],
  ...['done', 'complete', 'completed'],
]);

/** Read back by `parseScheduleCsv`. */
export const SCHEDULE_TEMPLATE = scheduleToCsv([
  { round: 1, date: '14 March', name: 'Season opener', completed: true },
  { round: 2, date: '28 March', name: 'Night race', completed: false },
]);

/**
 * The rounds of a CSV text. Without a header its first three columns are number, date and name. `known` rounds give their
 * tracks to those of the same number and name when the file has no column for them.
 */
export function parseScheduleCsv(
  text: string,
  extraLabel = '',
  known: readonly ScheduleRound[] = [],
): ScheduleRound[] {
  // The default gives an empty text an empty first row, so the header search below still has
  // something to work on.
  const [first = [], ...rest] = readCsv(text).map((line) => line.map((cell) => cell.trim()));
  const found = columnsOf(first, extraLabel);
  // Only these three prove a header. A word such as "done" can also stand in a row of data and
  // would otherwise cost that row.
  const hasHeader = [found.round, found.date, found.name].some((column) => column !== undefined);
  // In "1,1 May,Elan,done" without a header, "done" makes the fourth column the one for completed
  // rounds, for the first row and those after it.
  const columns: Columns = hasHeader ? found : { round: 0, date: 1, name: 2, completed: found.completed };

  const rounds: ScheduleRound[] = [];
  for (const line of hasHeader ? rest : [first, ...rest]) {
    // A missing column looks up index -1 and a short row runs past its end; both give an empty
    // text.
    const cell = (column: keyof Columns) => line[columns[column] ?? -1] ?? '';
    const [date, name, extra] = [cell('date'), cell('name'), cell('extra')];
    // A row with nothing but an extra text, a track or a done mark is not a round.
    if (!cell('round') && !date && !name) continue;
    // The fallback counts the rounds kept so far, so skipped rows leave no gap.
    const round = readRoundNumber(cell('round')) ?? rounds.length + 1;
    // Once the file has a track column, it decides alone: a blank cell there means no track, even
    // if the known round has one.
    const trackId =
      columns.trackId === undefined ? knownTrack(known, round, name) : readTrackId(cell('trackId'));
    // Empty optional values are left out as keys, while `date` is kept as an empty text.
    rounds.push({
      round,
      date,
      ...(name && { name }),
      ...(extra && { extra }),
      ...(trackId && { trackId }),
      completed: yes.has(cell('completed').toLowerCase()),
    });
  }
  return rounds;
}

/** As `parseScheduleCsv` reads it. The extra column is there when it has a label. */
export function scheduleToCsv(rounds: readonly ScheduleRound[], extraLabel = ''): string {
  // This also runs while the module loads, for `SCHEDULE_TEMPLATE`, so it may only use constants
  // that are set before that one.
  const label = extraLabel.trim();
  const hasTracks = rounds.some(({ trackId }) => trackId);
  const head = [
    'round',
    'date',
    'name',
    'completed',
    ...(hasTracks ? ['trackId'] : []),
    ...(label ? [label] : []),
  ];
  // The optional cells follow the same two conditions as `head`, in the same order; otherwise the
  // values would slip under the wrong heads.
  const lines = rounds.map(({ round, date, name = '', extra = '', trackId = '', completed }) => [
    round,
    date,
    name,
    completed ? '1' : '',
    ...(hasTracks ? [trackId] : []),
    ...(label ? [extra] : []),
  ]);
  return writeCsv([head, ...lines]);
}

/** "R3" → 3; null without a number that a season can have. */
export function readRoundNumber(text: string): number | null {
  const number = Number.parseInt(text.replace(/\D/g, ''), 10);
  // Without digits the number is NaN, which fails the comparison and so gives null too.
  return number <= MAX_ROUND ? number : null;
}

function columnsOf(cells: readonly string[], extraLabel: string): Columns {
  const names = cells.map((cell) => cell.toLowerCase());
  const columnOf = (words: readonly string[]) => {
    // Turns -1 into undefined, on which the header check and the `??` fallbacks depend.
    const column = names.findIndex((name) => words.includes(name));
    return column < 0 ? undefined : column;
  };
  const label = extraLabel.trim().toLowerCase();
  // `extra` comes after the spread and replaces its entry: the operator's own label is tried
  // first, then the usual words, so a "Notes" column is still found under another label.
  return {
    ...Object.fromEntries(Object.entries(headers).map(([column, words]) => [column, columnOf(words)])),
    extra: (label ? columnOf([label]) : undefined) ?? columnOf(headers.extra),
  };
}

function readTrackId(text: string): number | null {
  const id = Number(text);
  // A blank cell becomes 0 and "12a" NaN; both end as null, like negative and fractional numbers.
  return Number.isSafeInteger(id) && id > 0 ? id : null;
}

function knownTrack(known: readonly ScheduleRound[], round: number, name: string): number | undefined {
  // Case and accents don't count, so "elan" finds "Élan". A round without a name matches only a
  // known one without a name.
  const wanted = normalizeSearchText(name);
  return known.find((one) => one.round === round && normalizeSearchText(one.name ?? '') === wanted)?.trackId;
}
