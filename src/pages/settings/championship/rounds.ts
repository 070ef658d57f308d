// How results become rounds of a championship.
import { nextRoundNumber } from '#common/league/points/calendarRounds.ts';
import { withClassPlaces } from '#common/league/points/classPlaces.ts';
import { excludedDrivers } from '#common/league/points/driverRows.ts';
import { enterDrivers } from '#common/league/points/enterDrivers.ts';
import {
  carEntries,
  classFinder,
  teamFinder,
  withEnteredTeams,
  withMissingTeams,
} from '#common/league/points/entrants.ts';
import { withKnownIds } from '#common/league/points/entryIds.ts';
import { SHEET_ROUND } from '#common/league/points/sheetRounds.ts';
import { stageBeingRaced } from '#common/league/points/stageBeingRaced.ts';
import type {
  ChampionshipEntry,
  ChampionshipRound,
  ChampionshipStore,
  RoundRow,
} from '#common/league/points/types.ts';
import { patched } from '#common/lib/patched.ts';
import { randomUuid } from '../../core/page/randomUuid.ts';
import type { CarriedStanding, ResultRow } from './championshipCsv.ts';
import { withConfig } from './changes.ts';
import { inPlaces } from './classPlaces.ts';
import { withFastestLap } from './fastestLap.ts';
import { asNamed, type StagedRow } from './namedRows.ts';

/** A round that the operator still corrects. */
export interface StagedRound {
  readonly roundId: string;
  readonly label: string;
  readonly seasonRound: number;
  /** Null for a regular round. */
  readonly playoffStage: number | null;
  readonly multiplier: number;
  readonly rows: readonly StagedRow[];
  /** Its teams are the simulator's, which can be made up. */
  readonly isCapture?: boolean;
}

/** Holds the standings of before this championship was kept here. */
export const CARRIED_ROUND = 'carried';

/** Of a driver who is still to be named. */
export function emptyResult(place: number): ResultRow {
  return { custId: 0, carNumber: '', driverName: '', team: '', finishPos: place, classPos: place, ...newRow };
}

const newRow = { startPos: 0, lapsLed: 0, fastestLap: false, dnf: false, dsq: false };

/** With the results of a file, or with `entrants` in their order. */
export function stageRound(
  championship: ChampionshipStore,
  label: string,
  rows?: readonly ResultRow[],
  entrants: readonly Entrant[] = entrantsOf(championship),
  /** The simulator has told the classes of this race: earlier ones say nothing of it. */
  isCapture = false,
): StagedRound {
  const { config, rounds } = championship;
  const classOf = classFinder(config, rounds);
  const results = rows && (isCapture ? capturedRows(config, rows) : withClassesOfField(championship, rows));
  return {
    roundId: randomUuid(),
    label,
    seasonRound: nextRoundNumber(championship),
    playoffStage: stageBeingRaced(championship),
    multiplier: 1,
    ...(isCapture && { isCapture }),
    rows:
      // Files, and races that no championship was chosen for, name the fastest lap of the whole field.
      (results && withFastestLap(results, results, config.points, {})) ??
      withClassPlaces(
        entrants.map(({ custId, carNumber, displayName: driverName, team, ...entrant }, index) => {
          const carClass = entrant.carClass || classOf(custId);
          return {
            ...emptyResult(index + 1),
            custId,
            carNumber,
            driverName,
            team,
            ...(carClass && { carClass }),
          };
        }),
      ),
  };
}

function entrantsOf({ config }: ChampionshipStore): ChampionshipEntry[] {
  const excluded = excludedDrivers(config);
  return config.entries.filter(({ custId }) => !excluded.has(custId));
}

/** The championship may have been chosen after the race. */
function capturedRows(config: ChampionshipStore['config'], rows: readonly ResultRow[]): ResultRow[] {
  const known = withKnownIds({ config, rounds: [] }, rows);
  const led = rows.map(({ lapsLedInClass, ...row }) => ({
    ...row,
    lapsLed: (config.points.scoreByClass ? lapsLedInClass : undefined) ?? row.lapsLed,
  }));
  return withEnteredTeams(known.config, withClassesOfField(known, led));
}

function withClassesOfField(championship: ChampionshipStore, rows: readonly ResultRow[]): ResultRow[] {
  const known = withKnownIds(championship, rows);
  return withKnownClasses(rows, enterDrivers(known.config.entries, rows).ids, known);
}

/**
 * Results often tell no classes, or were given to another driver: what is known of him serves. Where they tell some, it
 * must be one of these: the same class can have two names.
 */
function withKnownClasses<Row extends ResultRow>(
  rows: readonly Row[],
  ids: readonly number[],
  { config, rounds }: ChampionshipStore,
): Row[] {
  const classOf = classFinder(config, rounds);
  const driven = rows.map((row, index) => ({ ...row, custId: ids[index] ?? row.custId }));
  const entryOf = carEntries(config, driven, 'carClass');
  const told = new Set(rows.flatMap(({ carClass }) => carClass || []));
  const classed = rows.map((row, index) => {
    const custId = ids[index] ?? row.custId;
    const isTold = row.carClass && (row.custId === 0 || row.custId === custId);
    const carClass = classOf(custId) ?? entryOf({ ...row, custId })?.carClass;
    const isOfField = carClass && (told.size === 0 || told.has(carClass));
    return isTold || !isOfField || carClass === row.carClass ? row : { ...row, carClass };
  });
  return classed.some((row, index) => row !== rows[index]) ? withClassPlaces(classed) : classed;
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
    rows: inPlaces(results.map((result, index) => ({ ...round.rows[index], ...result }))),
  };
}

/** Another round of this name and number: heats have names of their own, so the same results may come a second time. */
export function sameRound(
  { rounds }: Pick<ChampionshipStore, 'rounds'>,
  { roundId, seasonRound, playoffStage }: StagedRound,
  name: string,
): ChampionshipRound | undefined {
  const wanted = name.trim().toLowerCase();
  return rounds.find(
    (round) =>
      round.roundId !== roundId &&
      round.label.trim().toLowerCase() === wanted &&
      round.playoffStage === playoffStage &&
      (playoffStage !== null || round.seasonRound === seasonRound),
  );
}

/** With its drivers among the entries. Of a round of the same id stays what nobody can correct here. */
export function commitRound(
  championship: ChampionshipStore,
  staged: StagedRound,
  names: { readonly label: string; readonly recordedAt: string },
): ChampionshipStore {
  const known = withKnownIds(
    championship,
    staged.rows.filter(({ isNamed }) => !isNamed),
  );
  const named = asNamed(known.config.entries, staged.rows);
  // The team of a result is that of its day.
  const { entries: entered, ids } = enterDrivers(
    known.config.entries,
    named.map((row) => ({ ...row, team: '' })),
  );
  const respelt = new Map(
    staged.rows.flatMap(({ custId, isNamed, driverName }, index): [number, string][] =>
      isNamed && custId === ids[index] ? [[custId, driverName.trim()]] : [],
    ),
  );
  const knownIds = new Set(known.config.entries.map(({ custId }) => custId));
  const others = known.rounds.filter(({ roundId }) => roundId !== staged.roundId);
  const raced = new Set([...ids, ...others.flatMap(({ rows }) => rows.map(({ custId }) => custId))]);
  const entries = entered
    // Whoever the round had brought in by mistake, such as under a garbled name, leaves with his result.
    .filter(({ custId, enteredIn }) => enteredIn !== staged.roundId || raced.has(custId))
    .map((entry) => ({
      ...entry,
      displayName: respelt.get(entry.custId) || entry.displayName,
      ...(!knownIds.has(entry.custId) && { enteredIn: staged.roundId }),
    }));
  const classed = staged.rows.some(({ carClass }) => carClass)
    ? withKnownClasses(staged.rows, ids, known)
    : staged.rows;
  const results = named.map(({ carNumber, driverName, byName: _, ...row }, index) => {
    const { carClass, classPos } = classed[index] ?? row;
    return {
      ...row,
      ...(carClass && { carClass }),
      classPos,
      custId: ids[index] ?? row.custId,
      // Drivers who share a car count once for their team.
      ...(carNumber.trim() && { carNumber: carNumber.trim() }),
      pointsOverride: null,
    };
  });
  const teamOf = teamFinder(known.config, known.rounds);
  const teams = entries.map((entry) => ({ ...entry, team: entry.team || teamOf(entry.custId) }));
  const rows = withMissingTeams({ entries: teams }, results);
  const before = known.rounds.find(({ roundId }) => roundId === staged.roundId);
  const { roundId, playoffStage, multiplier, seasonRound } = staged;
  const counted = withRound(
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
  const earlier = new Map(before?.rows.map(({ custId, team }) => [custId, team]));
  const told = staged.isCapture ? [] : rows.filter(({ custId, team }) => team !== earlier.get(custId));
  return withNewestNumbers(withToldTeams(counted, roundId, told));
}

/** Whoever has changed his number since has that of his newest result, unless the operator has corrected him. */
function withNewestNumbers(championship: ChampionshipStore): ChampionshipStore {
  const numbers = new Map(
    championship.rounds.flatMap(({ rows }) =>
      rows.flatMap(({ custId, carNumber }): [number, string][] => (carNumber ? [[custId, carNumber]] : [])),
    ),
  );
  return withConfig(championship, {
    entries: championship.config.entries.map((entry) => {
      const carNumber = (entry.enteredIn && numbers.get(entry.custId)) || entry.carNumber;
      return carNumber === entry.carNumber ? entry : { ...entry, carNumber };
    }),
  });
}

/**
 * Whom nobody but his results has entered drives for the team that the newest of them names: in the running race, too,
 * where the simulator has a name of its own.
 */
function withToldTeams(
  championship: ChampionshipStore,
  roundId: string,
  told: readonly RoundRow[],
): ChampionshipStore {
  const { config, rounds } = championship;
  const later = rounds.slice(rounds.findIndex((round) => round.roundId === roundId) + 1);
  const racedLater = new Set(later.flatMap(({ rows }) => rows.map(({ custId }) => custId)));
  const teams = new Map(
    told.flatMap(({ custId, team }) => (team && !racedLater.has(custId) ? [[custId, team]] : [])),
  );
  return withConfig(championship, {
    entries: config.entries.map((entry) => {
      const team = entry.enteredIn && teams.get(entry.custId);
      return team ? { ...entry, team } : entry;
    }),
  });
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

/** Whom only this round had brought in leaves with it, unless the operator has corrected him since. */
export function withoutRound(championship: ChampionshipStore, roundId: string): ChampionshipStore {
  const rounds = championship.rounds.filter((round) => round.roundId !== roundId);
  const raced = new Set(rounds.flatMap(({ rows }) => rows.map(({ custId }) => custId)));
  const teams = new Set(rounds.flatMap(({ rows }) => rows.map(({ custId, team }) => `${custId} ${team}`)));
  const entries = championship.config.entries
    .filter(({ custId, enteredIn }) => enteredIn !== roundId || raced.has(custId))
    // … and so does a team that only this round had named.
    .map((entry) =>
      !entry.enteredIn || teams.has(`${entry.custId} ${entry.team}`) ? entry : { ...entry, team: '' },
    );
  return withNewestNumbers({ ...championship, config: { ...championship.config, entries }, rounds });
}

/** Standings from elsewhere count as one round, which no rule drops. */
export function carryStandings(
  championship: ChampionshipStore,
  standings: readonly CarriedStanding[],
  names: { readonly label: string; readonly recordedAt: string },
): ChampionshipStore {
  const known = withKnownIds(championship, standings);
  const { entries, ids } = enterDrivers(known.config.entries, standings);
  /** Drivers who have shared a car all the time count once for their team. */
  const crews = new Set<string>();
  const rows = standings.map(({ carNumber, team, carClass, points, wins }, index): RoundRow => {
    const crew = JSON.stringify([carNumber, team, carClass, points]);
    const isCounted = carNumber !== '' && crews.has(crew);
    crews.add(crew);
    return {
      ...{ custId: ids[index] ?? 0, team: isCounted ? '' : team, finishPos: 0, classPos: 0 },
      ...newRow,
      ...(carClass && { carClass }),
      pointsOverride: points,
      ...(wins > 0 && { earlierWins: wins }),
    };
  });
  return withRound(
    { ...known, config: { ...known.config, entries } },
    { roundId: CARRIED_ROUND, ...names, seasonRound: 0, playoffStage: null, pointsOff: true, rows },
  );
}

/** What a file says of drivers who are there already wins: somebody has corrected it. */
export function addDrivers(championship: ChampionshipStore, list: readonly ResultRow[]): ChampionshipStore {
  // The new driver of a car: the one before him keeps his points.
  const rows = list.map((row) => ({ ...row, byName: true }));
  const known = withKnownIds(championship, rows);
  const { entries, ids } = enterDrivers(known.config.entries, rows);
  const rowOf = new Map(rows.map((row, index) => [ids[index], row]));
  return withConfig(known, {
    entries: entries.map((entry) => {
      const row = rowOf.get(entry.custId);
      if (!row) return entry;
      const { driverName, carNumber, team, carClass = entry.carClass } = row;
      return {
        ...patched(entry, { enteredIn: undefined }),
        displayName: driverName || entry.displayName,
        carNumber: carNumber || entry.carNumber,
        team: team || entry.team,
        ...(carClass && { carClass }),
      };
    }),
  });
}

/** A stored round as results: for a file, or to be corrected. */
export function resultsOf({ config }: ChampionshipStore, round: ChampionshipRound): ResultRow[] {
  const entries = new Map(config.entries.map((entry) => [entry.custId, entry]));
  const results = round.rows.map((row) => {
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
  // Counted before its classes were known, it has places in the whole field only.
  return round.rows.some(({ carClass }) => carClass) ? results : withClassPlaces(results);
}

/** Regular rounds by number, then those of the playoff by stage. Heats of one round stay in their order. */
function withRound(championship: ChampionshipStore, round: ChampionshipRound): ChampionshipStore {
  const place = ({ seasonRound, playoffStage }: ChampionshipRound) =>
    seasonRound ?? 900 + (playoffStage ?? 0);
  const isCounted = championship.rounds.some(({ roundId }) => roundId === round.roundId);
  const rounds = isCounted
    ? championship.rounds.map((one) => (one.roundId === round.roundId ? round : one))
    : [...championship.rounds, round];
  return { ...championship, rounds: rounds.sort((a, b) => place(a) - place(b)) };
}
