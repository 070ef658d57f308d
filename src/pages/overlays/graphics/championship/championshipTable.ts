// What the championship graphics show of the standings: which table, whose points, who has won places.
import type { ChampionshipPayload } from '#common/domain/live/payloads.ts';
import { type ChampionshipOverlay, championshipTableKind } from '#common/domain/scene/championshipOverlay.ts';
import { withClassRanks } from '#common/league/points/classRanks.ts';
import { byPlaceBeforeRace } from '#common/league/points/ranking.ts';
import { aboveCutIn } from '#common/league/points/rowAtCut.ts';
import { standingsOnAir } from '#common/league/points/standingsOnAir.ts';
import type {
  CupCarRow,
  DriverStandingsRow,
  StandingsTable,
  TeamStandingsRow,
} from '#common/league/points/types.ts';
import { compareCarNumbers } from '#common/race/carNumber.ts';

/** Between those who share a car. */
const CREW_SIGN = ' / ';

export type Standings = StandingsTable & { external?: true };

export interface ChampionshipTable {
  table: ChampionshipOverlay['table'];
  kind: 'drivers' | 'teams';
  standings: Standings;
  rows: readonly DriverStandingsRow[];
}

/** The table as the operator wants it on air: with the race that is being run, or without. */
export function shownStandings(
  standings: Standings,
  { pointsMode }: Pick<ChampionshipOverlay, 'pointsMode'>,
): Standings {
  return standingsOnAir(pointsMode === 'confirmed' ? standingsBeforeRace(standings) : standings);
}

/** The table as it was before the race that is being run: points that don't move stand in the order that they give. */
export function standingsBeforeRace(standings: Standings): Standings {
  if (!standings.projected) return standings;
  const { beforeRace: stage, cars, ...table } = standings;
  const { cutLine } = stage ?? table;
  // Those who share a rank don't change places with the race.
  const known = standings.drivers.toSorted(byPlaceBeforeRace);
  const isAboveCut = aboveCutIn(
    known.map(({ confirmedPoints }) => confirmedPoints),
    cutLine,
  );
  const rows = inConfirmedOrder(known).map(({ beforeRace, racePoints: _given, ...row }) => {
    const { index: _, ...figures } = beforeRace ?? { index: 0 };
    const before = { ...row, ...figures };
    return { ...before, aboveCut: !before.eliminated && isAboveCut(row.rank) };
  });
  const hasClassRanks = rows.some(({ classRank }) => classRank);
  const drivers = hasClassRanks ? withClassRanks(rows) : rows;
  const teams = standings.teams.toSorted((a, b) => (a.teamKey < b.teamKey ? -1 : 1));
  const crews = cars?.rows.toSorted((a, b) => compareCarNumbers(a.carNumber, b.carNumber)) ?? [];
  return {
    ...table,
    ...stage,
    projected: false,
    drivers,
    teams: inConfirmedOrder(teams),
    ...(cars && { cars: { ...cars, rows: inConfirmedOrder(crews) } }),
  };
}

function inConfirmedOrder<Row extends CupCarRow | DriverStandingsRow | TeamStandingsRow>(
  rows: readonly Row[],
): Row[] {
  const ranked = rows.filter(({ confirmedRank }) => confirmedRank > 0);
  const shares = Map.groupBy(ranked, ({ confirmedRank }) => confirmedRank);
  return ranked
    .toSorted((a, b) => a.confirmedRank - b.confirmedRank)
    .map(({ tied: _, ...row }) => {
      const rank = row.confirmedRank;
      const isShared = (shares.get(rank)?.length ?? 0) > 1;
      return { ...row, rank, projectedRank: rank, moverDelta: 0, ...(isShared && { tied: true }) } as Row;
    });
}

/** Null while the chosen table is empty. */
export function selectChampionshipTable(
  settings: Pick<ChampionshipOverlay, 'table'>,
  { standings, endurance }: Pick<ChampionshipPayload, 'standings' | 'endurance'>,
): ChampionshipTable | null {
  if (!standings) return null;
  const table = championshipTableKind(settings);
  const of = (kind: ChampionshipTable['kind'], source: Standings, rows: readonly DriverStandingsRow[]) =>
    rows.length > 0 ? { table, kind, standings: source, rows } : null;
  if (table === 'drivers') return of('drivers', standings, standings.drivers);
  if (table === 'teams') return of('teams', standings, standings.teams.map(teamAsRow));
  const cup = endurance?.standings;
  return (
    // The cut is one of drivers, not of their cars.
    of('drivers', { ...standings, cutLine: null }, (standings.cars?.rows ?? []).map(carAsRow)) ??
    (cup ? (of('teams', cup, cup.teams.map(teamAsRow)) ?? of('drivers', cup, cup.drivers)) : null)
  );
}

/** What only drivers have. */
const noDriver = {
  wins: 0,
  bestFinish: 0,
  roundsCounted: 0,
  droppedPoints: 0,
  aboveCut: true,
  advancing: null,
  eliminated: false,
};

/** Rows without a driver are told apart by ids below 0. */
function teamAsRow({ teamKey: _, ...row }: TeamStandingsRow, index: number): DriverStandingsRow {
  return { ...noDriver, ...row, custId: -(index + 1), carNumber: '', team: '' };
}

function carAsRow({ primary, coDrivers, rounds: _, ...row }: CupCarRow, index: number): DriverStandingsRow {
  const { confirmedRank, projectedRank } = row;
  return {
    ...noDriver,
    ...row,
    custId: primary.custId > 0 ? primary.custId : -(index + 1),
    displayName: [primary, ...coDrivers].map(({ name }) => name).join(CREW_SIGN),
    moverDelta: confirmedRank && projectedRank ? confirmedRank - projectedRank : 0,
  };
}

export function pointsShown(
  row: Pick<DriverStandingsRow, 'confirmedPoints' | 'projectedPoints'>,
  { pointsMode }: Pick<ChampionshipOverlay, 'pointsMode'>,
  isProjected: boolean,
): number {
  const byRace = pointsMode === 'projected' || (pointsMode !== 'confirmed' && isProjected);
  return byRace ? row.projectedPoints : row.confirmedPoints;
}

/** Whoever is out of a playoff has the points of an earlier stage: beside those of the others they would be nonsense. */
export function stillIn(rows: readonly DriverStandingsRow[]): DriverStandingsRow[] {
  return rows.filter(({ eliminated }) => !eliminated);
}

export interface TitleTable {
  /** Null where all drivers race for one title. */
  readonly carClass: string | null;
  readonly rows: readonly DriverStandingsRow[];
}

/** Classes that score by themselves have a title each; their rows have the places in the class. */
export function titleTables(drivers: readonly DriverStandingsRow[]): readonly TitleTable[] {
  const classes = splitClasses(drivers.filter(({ classRank }) => classRank));
  if (classes.length < 2) return [{ carClass: null, rows: drivers }];
  return classes.map(({ name, rows }) => ({ carClass: name, rows }));
}

/** What a card for one title shows: the class of the driver in the picture, else that of the first driver. */
export function titleOf(tables: readonly TitleTable[], custId: number | null): TitleTable {
  const followed = tables.find(({ rows }) => rows.some((row) => row.custId === custId));
  return followed ?? tables[0] ?? { carClass: null, rows: [] };
}

/** In the order of their leaders before the race that is being run: no class changes places with another in the middle of it. */
export function splitClasses(
  rows: readonly DriverStandingsRow[],
): { name: string; rows: DriverStandingsRow[] }[] {
  const classes = Map.groupBy(
    rows.filter(({ carClass }) => carClass),
    ({ carClass }) => carClass ?? '',
  );
  const leaderOf = (members: readonly DriverStandingsRow[]) =>
    Math.min(...members.map(({ confirmedRank }) => confirmedRank || Number.MAX_SAFE_INTEGER));
  const isNew = rows.every(({ confirmedRank }) => !confirmedRank);
  return [...classes]
    .sort(([nameA, a], [nameB, b]) => (isNew ? nameA.localeCompare(nameB) : leaderOf(a) - leaderOf(b)))
    .map(([name, members]) => ({ name, rows: amongThemselves(members) }));
}

/** Places, also those won and lost, count among these rows alone. */
function amongThemselves(rows: readonly DriverStandingsRow[]): DriverStandingsRow[] {
  return rows.map(({ tied: _, ...row }) => {
    const rank = rows.filter((other) => other.rank < row.rank).length + 1;
    const isTied = rows.filter((other) => other.rank === row.rank).length > 1;
    const before = rows.filter(({ confirmedRank }) => confirmedRank && confirmedRank < row.confirmedRank);
    return {
      ...row,
      rank,
      ...(isTied && { tied: true }),
      ...(row.confirmedRank > 0 && { moverDelta: before.length + 1 - rank }),
    };
  });
}
