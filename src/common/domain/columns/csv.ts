// Header names of the CSV files that leagues exchange, lower-cased and without blanks. The first name of a field is not
// special: the left-most column that carries any of its names counts.

type Headers<F extends string> = Readonly<Record<F, readonly string[]>>;

const driver = ['driver', 'name', 'drivername', 'displayname'];
/** As leagues write it. */
const memberId = [
  ...['custid', 'cust_id', 'customerid', 'customer_id', 'customernumber'],
  ...['iracingid', 'iracing_id', 'iracingcustid', 'iracingcustomerid', 'iracingnumber'],
  ...['memberid', 'member_id', 'membernumber', 'iracingmemberid'],
  ...['kundennummer', 'mitgliedsnummer', 'iracing-id', 'iracing-nummer'],
  ...['iddecliente', 'iddemiembro', 'iddeiracing', 'iddemembro', 'iddoiracing'],
];
const custId = ['cust', 'id', 'custid#', ...memberId];
const carNumber = ['car', 'no', 'no.', '#', 'number', 'carnumber', 'car#'];
const team = ['team', 'constructor', 'entrant'];

/** Results of one race. */
export const resultHeaders = {
  finishPos: ['pos', 'position', 'finish', 'finishpos', 'finpos', 'p', 'place'],
  classPos: ['classpos', 'class', 'pic', 'classposition', 'clspos', 'carclass'],
  /** Many files have one column for both: whether it holds names or places tells what it is. */
  carClass: ['carclass', 'class'],
  carNumber,
  driver,
  custId,
  team,
  startPos: ['start', 'grid', 'qual', 'startpos', 'gridpos'],
  laps: ['laps', 'lapscompleted', 'lapscomplete', 'lapscomp', 'laps_complete'],
  lapsLed: ['ledlaps', 'lapsled', 'led', 'laps_led'],
  fastestLap: ['fl', 'fastestlap', 'fastest', 'fastest_lap'],
  dnf: ['dnf', 'ret', 'retired'],
  dns: ['dns', 'didnotstart', 'notstarted'],
  dsq: ['dsq', 'dq', 'disq', 'disqualified'],
} satisfies Headers<string>;

/** A championship table. */
export const standingsHeaders = {
  driver,
  custId,
  carNumber,
  team,
  points: ['points', 'pts', 'total', 'totalpoints', 'score'],
  wins: ['wins', 'w', 'victories', 'win'],
} satisfies Headers<string>;

/** A league's drivers. A bare "ID" may count the lines. */
export const rosterHeaders = {
  custId: memberId,
  iRating: ['irating'],
  displayName: driver,
  team: ['team'],
  country: ['country'],
  carClass: ['carclass'],
  division: ['division'],
  hometown: ['hometown'],
} satisfies Headers<string>;

/** First lines of the files that the program writes; it reads them back. */
export const writtenResultHeaders = [
  'pos',
  'classPos',
  'car',
  'driver',
  'custId',
  'team',
  'start',
  'lapsLed',
  'fastestLap',
  'dnf',
  'dsq',
] as const;
/** Behind them, as far as a race has any. */
export const addedResultHeaders = ['class', 'laps', 'dns'] as const;
export const writtenStandingsHeaders = ['rank', 'car', 'driver', 'team', 'points', 'wins'] as const;
export const writtenTeamHeaders = ['rank', 'team', 'points'] as const;

/** The column of each field that the header line names. */
export function csvColumns<F extends string>(
  headerCells: readonly string[],
  headers: Headers<F>,
): Partial<Record<F, number>> {
  const names = headerCells.map((cell) => cell.replace(/\s+/g, '').toLowerCase());
  const columns: Partial<Record<F, number>> = {};
  for (const field of Object.keys(headers) as F[]) {
    const column = names.findIndex((name) => headers[field].includes(name));
    if (column >= 0) columns[field] = column;
  }
  return columns;
}
