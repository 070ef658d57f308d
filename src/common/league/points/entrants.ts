// For whom the drivers of a championship race, and in which class. Results, files and the running race all ask here.
import { normaliseCarNumber } from '../../race/carNumber.ts';
import type { ChampionshipConfig, ChampionshipEntry, ChampionshipRound, RoundRow } from './types.ts';

type Driven = Pick<RoundRow, 'custId' | 'carNumber' | 'carClass' | 'finishPos'>;

/** The same for all who shared a car in a race. */
function carKey({ custId, carNumber = '', finishPos }: Driven): string {
  return carNumber.trim() && finishPos > 0 ? `${carNumber.trim()} P${finishPos}` : `${custId}`;
}

/** A simulator has team names of its own, often made up: the entry list's come first. */
export function withEnteredTeams<Row extends Driven & Pick<RoundRow, 'team'>>(
  config: Pick<ChampionshipConfig, 'entries'>,
  rows: readonly Row[],
): Row[] {
  const entryOf = carEntries(config, rows);
  return rows.map((row) => ({ ...row, team: entryOf(row)?.team.trim() || row.team }));
}

/** Files and sheets often name no teams, or only one driver's of each car. */
export function withMissingTeams<Row extends Driven & Pick<RoundRow, 'team'>>(
  config: Pick<ChampionshipConfig, 'entries'>,
  rows: readonly Row[],
): Row[] {
  const told = new Map(rows.flatMap((row) => (row.team ? [[carKey(row), row.team]] : [])));
  const entryOf = carEntries(config, rows);
  return rows.map((row) => ({
    ...row,
    team: row.team || told.get(carKey(row)) || (entryOf(row)?.team.trim() ?? ''),
  }));
}

/**
 * The entries whose team, or class, the cars of a race have: whoever drives one drives for its team, on the list or not.
 * Entries that don't tell it are passed over.
 */
export function carEntries(
  { entries }: Pick<ChampionshipConfig, 'entries'>,
  rows: readonly Driven[],
  asked: 'team' | 'carClass' = 'team',
): (row: Driven) => ChampionshipEntry | undefined {
  const known = entries.filter((entry) => entry[asked]?.trim());
  const racing = new Set(rows.map(({ custId }) => custId));
  const hasNumbers = hasEnteredNumbers(entries, rows);
  const numbers = new Set(listedIn(entries).map((entry) => entry.carNumber.trim()));
  const found = new Map<string, ChampionshipEntry>();
  for (const [key, crew] of Map.groupBy(rows, carKey)) {
    const [{ carNumber = '', carClass } = {}] = crew;
    const drivers = new Set(crew.map(({ custId }) => custId));
    const own = known.filter(({ custId }) => drivers.has(custId));
    /** Cars 7 and 07 are two, but the list may have zeros that the simulator leaves out. */
    const read = numbers.has(carNumber.trim()) ? (number: string) => number.trim() : normaliseCarNumber;
    const ofCar = (entry: ChampionshipEntry) => read(entry.carNumber) === read(carNumber);
    /** Classes can have the same numbers. */
    const ofClass = (entry: ChampionshipEntry) => !entry.carClass || !carClass || entry.carClass === carClass;
    const isListed = entries.some((entry) => !entry.enteredIn && ofCar(entry) && ofClass(entry));
    // Of those who stayed at home and let somebody else drive, the newest had the car. Who has but stood in never had it.
    const replaced = (entry: ChampionshipEntry) =>
      ofCar(entry) && ofClass(entry) && !racing.has(entry.custId) && !(isListed && entry.enteredIn);
    const isNumbered = hasNumbers && carNumber.trim() !== '';
    const entered = own.find(ofCar) ?? own[0] ?? (isNumbered ? known.findLast(replaced) : undefined);
    if (entered) found.set(key, entered);
    // Where each class counts its places from 1, two cars with the same number can have the same place.
    for (const entry of own.filter(ofCar).reverse())
      if (entry.carClass) found.set(`${key} ${entry.carClass}`, entry);
  }
  return (row) => found.get(`${carKey(row)} ${row.carClass}`) ?? found.get(carKey(row));
}

/** The team of a driver: that of the entry list, else the one that he last raced for. */
export function teamFinder(
  config: ChampionshipConfig,
  rounds: readonly ChampionshipRound[],
): (custId: number) => string {
  const entered = new Map(config.entries.map(({ custId, team }) => [custId, team]));
  const raced = new Map<number, string>();
  const hasTeams = !config.teamsDeclaredOnly || config.teams.length > 0;
  for (const { rows } of hasTeams ? rounds : [])
    for (const { custId, team, licenceCarrier } of rows)
      if (team.trim() && !licenceCarrier) raced.set(custId, team.trim());
  return (custId) => entered.get(custId) || raced.get(custId) || '';
}

/**
 * The class of a driver: that of the entry list, else the one that he last raced in. Whoever has yet to take the wheel from
 * a team-mate races in the class of their car.
 */
export function classFinder(
  { entries }: Pick<ChampionshipConfig, 'entries'>,
  rounds: readonly ChampionshipRound[],
): (custId: number) => string | undefined {
  const classes = new Map<number, string>();
  for (const { custId, carClass } of [...rounds.flatMap(({ rows }) => rows), ...entries])
    if (carClass) classes.set(custId, carClass);
  const ofCars = new Map<string, string>();
  for (const { rows } of rounds) {
    if (!hasEnteredNumbers(entries, rows)) continue;
    for (const [number, crew] of Map.groupBy(rows, ({ carNumber = '' }) => carNumber.trim())) {
      const [carClass, ...others] = new Set(crew.flatMap((row) => row.carClass || []));
      // Classes can have the same numbers.
      if (number && carClass) ofCars.set(number, others.length === 0 ? carClass : '');
    }
  }
  const numbers = new Map(entries.map(({ custId, carNumber }) => [custId, carNumber.trim()]));
  return (custId) => classes.get(custId) ?? (ofCars.get(numbers.get(custId) ?? '') || undefined);
}

/**
 * In a race of something else the cars have other numbers and other drivers. Once it counts, these are entries as well,
 * which say nothing of the cars of the others.
 */
function hasEnteredNumbers(entries: readonly ChampionshipEntry[], rows: readonly Driven[]): boolean {
  const numbers = new Map(
    listedIn(entries).map((entry) => [entry.custId, normaliseCarNumber(entry.carNumber)]),
  );
  return rows.some(({ custId, carNumber = '' }) => {
    return carNumber.trim() !== '' && numbers.get(custId) === normaliseCarNumber(carNumber);
  });
}

/** Without those whom results have brought in, where there are others. */
function listedIn(entries: readonly ChampionshipEntry[]): readonly ChampionshipEntry[] {
  const listed = entries.filter(({ enteredIn }) => !enteredIn);
  return listed.length > 0 ? listed : entries;
}
