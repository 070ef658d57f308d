// How results become rounds of a championship.
import { withClassPlaces } from '#common/league/points/classPlaces.ts';
import { entryIdForRow, idsByCarNumber, nameKey } from '#common/league/points/entryIds.ts';
import { SHEET_ROUND } from '#common/league/points/sheetRounds.ts';
import type {
  ChampionshipEntry,
  ChampionshipRound,
  ChampionshipStore,
  RoundRow,
} from '#common/league/points/types.ts';
import { lastNameOf } from '../../core/drivers/names.ts';
import { randomUuid } from '../../core/page/randomUuid.ts';
import { normalizeSearchText } from '../../core/ui/fuzzySearch.ts';
import type { CarriedStanding, ResultRow } from './championshipCsv.ts';
import { withConfig, withEntryId } from './changes.ts';

/** A round that the operator still corrects. */
export interface StagedRound {
  readonly roundId: string;
  readonly label: string;
  readonly seasonRound: number;
  /** Null for a regular round. */
  readonly playoffStage: number | null;
  readonly multiplier: number;
  readonly rows: readonly ResultRow[];
}

/** Holds the standings of before this championship was kept here. */
export const CARRIED_ROUND = 'carried';

/** Of a driver who is still to be named. */
export function emptyResult(place: number): ResultRow {
  return { custId: 0, carNumber: '', driverName: '', team: '', finishPos: place, classPos: place, ...newRow };
}

const newRow = { startPos: 0, lapsLed: 0, fastestLap: false, dnf: false, dsq: false };

export function nextRoundNumber({ rounds }: ChampionshipStore): number {
  return Math.max(0, ...rounds.map(({ seasonRound }) => seasonRound ?? 0)) + 1;
}

/** With the results of a file, or with `entrants` in their order. */
export function stageRound(
  championship: ChampionshipStore,
  label: string,
  rows?: readonly ResultRow[],
  entrants: readonly Entrant[] = championship.config.entries.filter(({ excluded }) => !excluded),
): StagedRound {
  return {
    roundId: randomUuid(),
    label,
    seasonRound: nextRoundNumber(championship),
    playoffStage: null,
    multiplier: 1,
    rows:
      (rows && withKnownClasses(championship, rows)) ??
      withClassPlaces(
        entrants.map(({ custId, carNumber, displayName: driverName, team, carClass }, index) => ({
          ...emptyResult(index + 1),
          custId,
          carNumber,
          driverName,
          team,
          ...(carClass && { carClass }),
        })),
      ),
  };
}

/** Results often tell no classes: those of the entries serve. */
function withKnownClasses({ config }: ChampionshipStore, rows: readonly ResultRow[]): ResultRow[] {
  if (rows.some(({ carClass }) => carClass)) return [...rows];
  const { ids, entries } = enterDrivers(config.entries, rows);
  const classes = new Map(entries.map(({ custId, carClass }) => [custId, carClass]));
  return withClassPlaces(
    rows.map((row, index) => {
      const carClass = classes.get(ids[index] ?? row.custId);
      return carClass ? { ...row, carClass } : row;
    }),
  );
}

type Entrant = Pick<ChampionshipEntry, 'custId' | 'carNumber' | 'displayName' | 'team' | 'carClass'>;

/** Whether all of its points follow from what the operator can correct, and nobody else keeps it. */
export function isOwnRound({ roundId, pointsOff, rows }: ChampionshipRound): boolean {
  return !pointsOff && !roundId.startsWith(SHEET_ROUND) && rows.every((row) => row.pointsOverride === null);
}

/** A round that counts, to be corrected: it takes its own place again. */
export function restageRound(championship: ChampionshipStore, round: ChampionshipRound): StagedRound {
  const { roundId, label, playoffStage, multiplier = 1 } = round;
  const results = resultsOf(championship, round);
  return {
    roundId,
    label,
    playoffStage,
    multiplier,
    seasonRound: round.seasonRound ?? nextRoundNumber(championship),
    // With what the table doesn't show, such as the laps of a car.
    rows: results.map((result, index) => ({ ...round.rows[index], ...result })),
  };
}

/** With its drivers among the entries. Of a round of the same id stays what nobody can correct here. */
export function commitRound(
  championship: ChampionshipStore,
  staged: StagedRound,
  names: { readonly label: string; readonly recordedAt: string },
): ChampionshipStore {
  const known = withKnownIds(championship, staged.rows);
  const { entries, ids } = enterDrivers(known.config.entries, staged.rows);
  const teams = new Map(entries.map(({ custId, team }) => [custId, team]));
  const rows = staged.rows.map(({ carNumber, driverName, ...row }, index) => {
    const custId = ids[index] ?? row.custId;
    return {
      ...row,
      custId,
      // Drivers who share a car count once for their team.
      ...(carNumber.trim() && { carNumber: carNumber.trim() }),
      // A file without teams is no race without them.
      team: row.team || (teams.get(custId) ?? ''),
      pointsOverride: null,
    };
  });
  const before = known.rounds.find(({ roundId }) => roundId === staged.roundId);
  const { roundId, playoffStage, multiplier, seasonRound } = staged;
  return withRound(
    { ...known, config: { ...known.config, entries } },
    {
      ...(before && keptOf(before, rows)),
      roundId,
      playoffStage,
      rows,
      ...names,
      seasonRound: playoffStage === null ? seasonRound : null,
      multiplier: multiplier || 1,
    },
  );
}

/** Who had the pole and where the others qualified counts as long as the grid is the same. */
function keptOf(
  { poleCustIds, qualifyingPos, ...round }: ChampionshipRound,
  rows: readonly RoundRow[],
): ChampionshipRound {
  const starts = new Map(round.rows.map(({ custId, startPos }) => [custId, startPos]));
  if (rows.some(({ custId, startPos }) => starts.get(custId) !== startPos)) return round;
  return { ...round, ...(poleCustIds && { poleCustIds }), ...(qualifyingPos && { qualifyingPos }) };
}

/** Standings from elsewhere count as one round, which no rule drops. */
export function carryStandings(
  championship: ChampionshipStore,
  standings: readonly CarriedStanding[],
  names: { readonly label: string; readonly recordedAt: string },
): ChampionshipStore {
  const known = withKnownIds(championship, standings);
  const { entries, ids } = enterDrivers(known.config.entries, standings);
  const rows = standings.map(
    ({ team, points, wins }, index): RoundRow => ({
      ...{ custId: ids[index] ?? 0, team, finishPos: 0, classPos: 0 },
      ...newRow,
      pointsOverride: points,
      ...(wins > 0 && { earlierWins: wins }),
    }),
  );
  return withRound(
    { ...known, config: { ...known.config, entries } },
    { roundId: CARRIED_ROUND, ...names, seasonRound: 0, playoffStage: null, pointsOff: true, rows },
  );
}

/** What a file says of drivers who are there already wins: somebody has corrected it. */
export function addDrivers(championship: ChampionshipStore, rows: readonly ResultRow[]): ChampionshipStore {
  const known = withKnownIds(championship, rows);
  // Another driver in a car that is known: he is new, and the one before him keeps his points.
  const isSuccessor = ({ custId, carNumber, driverName }: ResultRow) =>
    custId === 0 &&
    driverName !== '' &&
    known.config.entries.some((entry) => isOfCar(entry, carNumber)) &&
    !known.config.entries.some((entry) => isOfCar(entry, carNumber) && isCalled(entry, driverName));
  const { entries, ids } = enterDrivers(
    known.config.entries,
    rows.map((row) => (isSuccessor(row) ? { ...row, carNumber: '' } : row)),
  );
  const rowOf = new Map(rows.map((row, index) => [ids[index], row]));
  return withConfig(known, {
    entries: entries.map((entry) => {
      const { driverName, carNumber, team } = rowOf.get(entry.custId) ?? {};
      return {
        ...entry,
        displayName: driverName || entry.displayName,
        carNumber: carNumber || entry.carNumber,
        team: team || entry.team,
      };
    }),
  });
}

/** A stored round as results: for a file, or to be corrected. */
export function resultsOf({ config }: ChampionshipStore, round: ChampionshipRound): ResultRow[] {
  const entries = new Map(config.entries.map((entry) => [entry.custId, entry]));
  return round.rows.map((row) => {
    const { custId, team, finishPos, classPos, startPos, lapsLed, laps, fastestLap, dnf, dns, dsq } = row;
    const { heldPlace } = row;
    const {
      carNumber: entered = '',
      displayName: driverName = '',
      carClass: listed,
    } = entries.get(custId) ?? {};
    const carNumber = row.carNumber || entered;
    const carClass = row.carClass || listed;
    return {
      ...(carClass && { carClass }),
      ...(laps !== undefined && { laps }),
      ...(dns && { dns }),
      ...(heldPlace && { heldPlace }),
      custId,
      carNumber,
      driverName,
      team,
      finishPos,
      classPos,
      startPos,
      lapsLed,
      fastestLap,
      dnf,
      dsq,
    };
  });
}

/** Files often lack the ids: such a driver gets his with the first result that has it, else he would be there twice. */
function withKnownIds(championship: ChampionshipStore, rows: readonly NamedRow[]): ChampionshipStore {
  return rows.reduce((now, { custId, carNumber, driverName }) => {
    if (custId <= 0) return now;
    const entry = now.config.entries.find(
      (one) =>
        one.custId < 0 &&
        one.carNumber.trim() === carNumber.trim() &&
        (carNumber.trim() ? isCalled(one, driverName) : nameKey(one.displayName) === nameKey(driverName)),
    );
    return entry ? withEntryId(now, entry.custId, custId) : now;
  }, championship);
}

/** One without a name yet may have any. */
function isCalled({ displayName }: ChampionshipEntry, driverName: string): boolean {
  return displayName.startsWith('#') || surnameOf(displayName) === surnameOf(driverName);
}

function isOfCar(entry: ChampionshipEntry, carNumber: string): boolean {
  return carNumber.trim() !== '' && entry.carNumber.trim() === carNumber.trim();
}

type NamedRow = Pick<ResultRow, 'custId' | 'carNumber' | 'driverName' | 'team'>;

function surnameOf(name: string): string {
  return normalizeSearchText(lastNameOf(name));
}

/** The entries with whoever is new, or completed, and the id of each row's driver. */
function enterDrivers(
  known: readonly ChampionshipEntry[],
  rows: readonly NamedRow[],
): { entries: ChampionshipEntry[]; ids: number[] } {
  const entries = [...known];
  const idsByCar = idsByCarNumber(known);
  const entered = new Set(known.map(({ custId }) => custId));
  const isShared = sharedCarTest(rows);
  /** Whose name has an entry of a shared car in these rows. */
  const claims = new Map<number, string>();
  const ids = rows.map((row) => {
    // Who share a car are told apart by their names.
    const custId = isShared(row)
      ? (ownerOf(entries, row, rows, claims)?.custId ?? entryIdForRow({ ...row, carNumber: '' }, idsByCar))
      : entryIdForRow(row, idsByCar);
    if (isShared(row)) claims.set(custId, nameKey(row.driverName));
    const { carNumber, team } = row;
    if (entered.has(custId)) {
      const at = entries.findIndex((entry) => entry.custId === custId);
      const entry = entries[at];
      if (entry) entries[at] = completed(entry, row);
      return custId;
    }
    entered.add(custId);
    entries.push({
      custId,
      displayName: row.driverName || `#${carNumber.trim() || custId}`,
      carNumber,
      team,
    });
    for (const key of [carNumber.trim(), nameKey(row.driverName)]) if (key) idsByCar.set(key, custId);
    return custId;
  });
  return { entries, ids };
}

/** Whether other drivers of the row's car stand in the same file or the same race. */
function sharedCarTest(rows: readonly NamedRow[]): (row: NamedRow) => boolean {
  const crews = Map.groupBy(rows, ({ carNumber }) => carNumber.trim());
  const shared = new Set(
    [...crews].flatMap(([car, crew]) => {
      const names = new Set(crew.map(({ driverName }) => nameKey(driverName)).filter(Boolean));
      return car && names.size > 1 ? car : [];
    }),
  );
  return ({ custId, carNumber, driverName }) =>
    custId === 0 && nameKey(driverName) !== '' && shared.has(carNumber.trim());
}

/** The driver's entry in that car: by his whole name, else by his surname where nobody else of the crew has the entry's. */
function ownerOf(
  entries: readonly ChampionshipEntry[],
  { carNumber, driverName }: NamedRow,
  rows: readonly NamedRow[],
  claims: ReadonlyMap<number, string>,
): ChampionshipEntry | undefined {
  const isFree = ({ custId }: ChampionshipEntry) =>
    (claims.get(custId) ?? nameKey(driverName)) === nameKey(driverName);
  const ofCar = entries.filter((entry) => isOfCar(entry, carNumber) && isFree(entry));
  const called = (name: string) => (entry: ChampionshipEntry) => nameKey(entry.displayName) === nameKey(name);
  return (
    ofCar.find(called(driverName)) ??
    ofCar.find((entry) => isCalled(entry, driverName) && !rows.some((row) => called(row.driverName)(entry)))
  );
}

/** With the name and the car's number where the entry still lacks them. */
function completed(entry: ChampionshipEntry, row: Pick<ResultRow, 'carNumber' | 'driverName'>) {
  const isNamed = !entry.displayName.startsWith('#');
  return {
    ...entry,
    displayName: isNamed ? entry.displayName : row.driverName || entry.displayName,
    carNumber: entry.carNumber || row.carNumber,
  };
}

/** Regular rounds by number, then those of the playoff by stage. */
function withRound(championship: ChampionshipStore, round: ChampionshipRound): ChampionshipStore {
  const place = ({ seasonRound, playoffStage }: ChampionshipRound) =>
    seasonRound ?? 900 + (playoffStage ?? 0);
  const others = championship.rounds.filter(({ roundId }) => roundId !== round.roundId);
  return { ...championship, rounds: [...others, round].sort((a, b) => place(a) - place(b)) };
}
