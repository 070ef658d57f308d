// Header names of the CSV files that leagues exchange, lower-cased and without blanks; a file may leave out the accents. The
// first name of a field is not special: the left-most column that carries any of its names counts. Beside the names of other
// programs they hold those that our own tables have in each language.
import { oncePer } from '../../lib/oncePer.ts';

type Headers<F extends string> = Readonly<Record<F, readonly string[]>>;

const driver = [
  ...['driver', 'name', 'drivername', 'displayname'],
  ...['fahrer', 'fahrername', 'piloto', 'conductor', 'condutor', 'nombre', 'nome'],
  ...['nombredelpiloto', 'nomedopiloto'],
];
/** As leagues write it. */
const memberId = [
  ...['custid', 'cust_id', 'customerid', 'customer_id', 'customernumber'],
  ...['iracingid', 'iracing_id', 'iracingcustid', 'iracingcustomerid', 'iracingnumber'],
  ...['memberid', 'member_id', 'membernumber', 'iracingmemberid'],
  ...['kundennummer', 'mitgliedsnummer', 'iracing-id', 'iracing-nummer', 'iracing-nr.'],
  ...['iddecliente', 'iddemiembro', 'idiracing', 'iddeiracing', 'iddemembro', 'iddoiracing'],
  ...['iracingno.', 'n.ºiracing', 'nºiracing'],
];
const custId = ['cust', 'id', 'custid#', ...memberId];
const carNumber = [
  ...['car', 'no', 'no.', '#', 'number', 'carnumber', 'car#'],
  ...['nr', 'nr.', 'startnummer', 'startnr', 'startnr.', 'dorsal', 'nº', 'n.º', 'número', 'numero'],
  ...['autonummer', 'númerodecoche', 'númerodelcoche', 'númerodocarro'],
];
const team = ['team', 'teamname', 'rennstall', 'mannschaft', 'equipo', 'escudería', 'equipe', 'equipa'];
const entrant = [...team, 'constructor', 'entrant'];
const carClass = ['class', 'carclass', 'klasse', 'fahrzeugklasse', 'clase', 'classe'];
const startPos = [
  ...['start', 'startposition', 'startplatz', 'salida', 'parrilla', 'posicióndesalida'],
  ...['largada', 'posiçãodelargada', 'grelha', 'posiçãodepartida'],
];
const place = [
  ...['pos', 'position', 'finish', 'finishpos', 'finpos', 'p', 'place', 'finishposition'],
  ...['pos.', 'platz', 'ziel', 'platzierung', 'rang', 'posición', 'puesto', 'meta', 'clasificación'],
  ...['posição', 'cheg.', 'chegada', 'classificação', 'lugar'],
];

/** Results of one race. */
export const resultHeaders = {
  finishPos: place,
  classPos: ['classpos', 'pic', 'classposition', 'clspos', ...carClass],
  /** Many files have one column for both: whether it holds names or places tells what it is. */
  carClass,
  carNumber,
  driver,
  custId,
  team: entrant,
  startPos: ['grid', 'qual', 'startpos', 'gridpos', ...startPos],
  laps: ['laps', 'lapscompleted', 'lapscomplete', 'lapscomp', 'laps_complete', 'runden', 'vueltas', 'voltas'],
  lapsLed: [
    ...['ledlaps', 'lapsled', 'led', 'laps_led', 'lapsinthelead', 'lapslead'],
    ...['geführt', 'führungsrunden', 'geführterunden', 'rundengeführt', 'rundeninführung'],
    ...['encabeza', 'vueltasencabeza', 'vueltaslideradas', 'vueltasliderando', 'vueltaslíder'],
    ...['lider.', 'voltasnaliderança', 'voltaslideradas', 'voltasliderando', 'voltaslíder'],
  ],
  fastestLap: [
    ...['fl', 'fastestlap', 'fastest', 'fastest_lap', 'schnellste', 'másrápida', 'maisrápida'],
    ...['schnellsterunde', 'vueltamásrápida', 'vueltarápida', 'voltamaisrápida', 'voltarápida'],
    ...['v.rápida', 'vr'],
  ],
  /** Everybody's, in the race. */
  bestLap: [
    ...['bestlap', 'bestlaptime', 'fastestlaptime', 'besttime', 'besterunde', 'bestzeit'],
    ...['mejorvuelta', 'mejortiempo', 'melhorvolta', 'melhortempo'],
  ],
  /** How the race ended for him, in a word that also heads one of the columns below. */
  status: ['status', 'out', 'estado', 'situación', 'situação', 'situacao'],
  /** Also who came home, but too far behind to be classified. */
  dnf: [
    ...['dnf', 'ret', 'retired', 'nc', 'n.c.', 'notclassified', 'ausfall', 'ausgefallen', 'nichtgewertet'],
    ...['abandono', 'abandonó', 'abandonou', 'noclasificado', 'nãoclassificado'],
  ],
  dns: ['dns', 'didnotstart', 'notstarted', 'nichtgestartet', 'nosalió', 'nãolargou'],
  dsq: [
    ...['dsq', 'dq', 'disq', 'disqualified', 'disqualifiziert'],
    ...['descalificado', 'desclassificado', 'desqualificado'],
  ],
} satisfies Headers<string>;

/** A championship table. */
export const standingsHeaders = {
  driver,
  custId,
  carNumber,
  team: entrant,
  carClass,
  points: [
    ...['points', 'pts', 'total', 'totalpoints', 'score', 'punkte', 'gesamtpunkte'],
    ...['puntos', 'puntuación', 'pontos', 'pontuação'],
  ],
  wins: ['wins', 'w', 'victories', 'win', 'siege', 'victorias', 'vitórias'],
  /** Follows from the points. */
  rank: ['rank', 'classrank', ...place],
} satisfies Headers<string>;

/** A league's drivers. A bare "ID" may count the lines. */
export const rosterHeaders = {
  custId: memberId,
  iRating: ['irating'],
  displayName: driver,
  team,
  country: [
    'country',
    'land',
    'país',
    'nation',
    'nationality',
    'nationalität',
    'nacionalidad',
    'nacionalidade',
  ],
  carClass,
  division: ['division', 'división', 'divisão'],
  hometown: ['hometown', 'heimatort', 'wohnort', 'ciudad', 'cidade'],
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
/** Behind them, where each class has a title. */
export const addedStandingsHeaders = ['class', 'classRank'] as const;
export const writtenTeamHeaders = ['rank', 'team', 'points'] as const;

/** The column of each field that the header line names. */
export function csvColumns<F extends string>(
  headerCells: readonly string[],
  headers: Headers<F>,
): Partial<Record<F, number>> {
  const names = headerCells.map(plainHead);
  const columns: Partial<Record<F, number>> = {};
  for (const field of Object.keys(headers) as F[]) {
    const known = plainHeads(headers[field]);
    const column = names.findIndex((name) => known.has(name));
    if (column >= 0) columns[field] = column;
  }
  return columns;
}

/** The columns that say nothing to us, as the file calls them. */
export function unknownHeads(headerCells: readonly string[], headers: Headers<string>): string[] {
  const isKnown = (cell: string) => Object.values(headers).some((names) => isHeadOf(cell, names));
  return headerCells.map((cell) => cell.trim()).filter((cell) => cell !== '' && !isKnown(cell));
}

export function isHeadOf(cell: string, names: readonly string[]): boolean {
  return plainHeads(names).has(plainHead(cell));
}

const plainHeads = oncePer((names: readonly string[]) => new Set(names.map(plainHead)));

function plainHead(cell: string): string {
  return cell.replace(/\s+/g, '').toLowerCase().normalize('NFD').replace(/\p{M}/gu, '');
}
