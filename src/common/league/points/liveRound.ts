// Turns the field of a race, running or finished, into a round that a championship can score.
import { isPlaced } from '../../domain/enums.ts';
import type { DriverBest, SimCar } from '../../domain/live/simState.ts';
import { disqualifiedLast } from '../../race/disqualified.ts';
import { lapTimeOrder, type TimedLap } from '../../race/laps.ts';
import { isLost, isStandingsEntrant } from '../../race/raceStates.ts';
import { PROJECTION_ROUND } from './constants.ts';
import { withEnteredTeams } from './entrants.ts';
import { firstPerDriver } from './firstPerDriver.ts';
import { scoringPosition } from './roundScore.ts';
import type { ChampionshipRound, ChampionshipStore, PointsRules, RoundRow } from './types.ts';

export type FinishCar = Pick<
  SimCar,
  | 'carIdx'
  | 'custId'
  | 'carNumber'
  | 'driverName'
  | 'team'
  | 'position'
  | 'classPosition'
  | 'startPosition'
  | 'bestLapTimeSec'
  | 'bestLapNum'
  | 'bestLapFromQual'
  | 'carFlag'
  | 'classId'
  | 'className'
  | 'isSpectator'
  | 'finish'
  | 'outOfWorldSec'
  | 'offGrid'
>;

export interface CapturedFinishRow {
  custId: number;
  carNumber: string;
  driverName: string;
  team: string;
  /** Only in a field of several classes. */
  carClass?: string;
  finishPos: number;
  classPos: number;
  startPos: number;
  lapsLed: number;
  /** Of a race that no championship was chosen for: it may be counted in one that scores each class by itself. */
  lapsLedInClass?: number;
  /** As far as they are known when the race is over. */
  laps?: number;
  fastestLap: boolean;
  /** See `RoundRow`. */
  bestLapSec?: number;
  dnf: boolean;
  /** Has never left its place. */
  dns?: boolean;
  dsq: boolean;
  /** See `RoundRow`. */
  heldPlace?: number;
}

export interface CapturedFinish {
  label: string;
  /** ISO time; blank for a race that still runs. */
  capturedAt: string;
  subSessionId: number;
  rows: CapturedFinishRow[];
}

export interface FastestLapRule {
  /** 0: all. */
  topN: number;
  byClass: boolean;
}

export interface UnlistedFinisher {
  custId: number;
  driverName: string;
  carNumber: string;
}

export interface FinishFacts {
  /** Whoever has driven laps in this session, and in which car. */
  drivers?: readonly Driven[] | undefined;
  /** A car that has been gone for so long won't come back. Without it, that is clear once the winner is home. */
  towToDnfSec?: number | undefined;
}

type Driven = Pick<DriverBest, 'carIdx' | 'custId' | 'driverName'>;
type Crewed = Pick<SimCar, 'carIdx' | 'custId' | 'driverName'>;

/** Who has driven a car, the one at the wheel first. Whoever drives another car by now belongs to that one. */
export function crewFinder(field: readonly Crewed[], drivers: readonly Driven[]) {
  const atTheWheel = new Set(field.map(({ custId }) => custId));
  return (car: Crewed) => [
    { custId: car.custId, driverName: car.driverName },
    ...drivers.flatMap(({ carIdx, custId = 0, driverName }) =>
      carIdx === car.carIdx && custId > 0 && !atTheWheel.has(custId) ? [{ custId, driverName }] : [],
    ),
  ];
}

/** The classified field in its order. All who have driven a car have its result. */
export function roundFromFinish(
  cars: readonly FinishCar[],
  label: string,
  subSessionId: number,
  capturedAt: string,
  { drivers = [], towToDnfSec = Number.POSITIVE_INFINITY }: FinishFacts = {},
): CapturedFinish {
  const field = cars.filter((car) => car.custId > 0 && isPlaced(car.position));
  const hasClasses = new Set(field.map(({ classId }) => classId)).size > 1;
  const inOrder = lapTimeOrder(field);
  const [fastest] = field
    .filter((car) => Number.isFinite(bestRaceLap(car)))
    .sort((a, b) => inOrder(timedLap(a), timedLap(b)));
  const crewOf = crewFinder(field, drivers);
  const rows = field
    .toSorted((a, b) => a.position - b.position)
    .flatMap((car) => crewOf(car).map((driver) => ({ car, driver })))
    .map(({ car, driver }) => ({
      ...driver,
      carNumber: car.carNumber,
      team: car.team ?? '',
      ...(hasClasses && { carClass: car.className }),
      finishPos: car.position,
      classPos: car.classPosition,
      startPos: car.startPosition ?? 0,
      lapsLed: 0,
      fastestLap: car === fastest,
      dnf: isLost(car, towToDnfSec),
      ...(car.offGrid && isLost(car, towToDnfSec) && { dns: true }),
      dsq: car.carFlag === 'dsq',
    }));
  return { label, capturedAt, subSessionId, rows };
}

/** Infinite without one. A lap from qualifying is none of the race's, and one of a disqualified car is none. */
export function bestRaceLap({ bestLapTimeSec, bestLapFromQual, carFlag }: FinishCar): number {
  const counts = !bestLapFromQual && carFlag !== 'dsq';
  return bestLapTimeSec && bestLapTimeSec > 0 && counts ? bestLapTimeSec : Number.POSITIVE_INFINITY;
}

function timedLap(car: FinishCar): TimedLap {
  return { sec: bestRaceLap(car), lap: car.bestLapNum };
}

/** The round as if the race ended now. */
export function liveProjectionRound(cars: readonly FinishCar[], facts?: FinishFacts): ChampionshipRound {
  const { label, rows } = roundFromFinish(cars.filter(isStandingsEntrant), 'LIVE', 0, '', facts);
  return {
    roundId: 'live-projection',
    label,
    seasonRound: PROJECTION_ROUND,
    playoffStage: null,
    multiplier: 1,
    recordedAt: '',
    rows: rows.map(({ driverName, ...row }) => ({ ...row, pointsOverride: null })),
  };
}

/** The car of a row, also for drivers who have got out of it. */
export function carOfRow<Car extends Pick<SimCar, 'custId' | 'carNumber' | 'position'>>(
  cars: readonly Car[],
): (row: Pick<RoundRow, 'custId' | 'carNumber' | 'finishPos'>) => Car | undefined {
  const byDriver = new Map(cars.toReversed().map((car) => [car.custId, car]));
  return ({ custId, carNumber, finishPos }) =>
    byDriver.get(custId) ??
    cars.find((car) => car.carNumber === carNumber && car.position === finishPos) ??
    cars.find((car) => car.carNumber === carNumber);
}

/** None when every car may take the bonus, and there is but one. */
export function fastestLapRule({ fastestLapTopN = 0, scoreByClass }: PointsRules): FastestLapRule | null {
  return fastestLapTopN > 0 || scoreByClass ? { topN: fastestLapTopN, byClass: scoreByClass === true } : null;
}

/** Lets the fastest lap count only among the first cars, or once in each class, as the rules say. Equal times share it. */
export function markTopNFastestLap(
  round: ChampionshipRound | null,
  cars: readonly FinishCar[],
  rule: FastestLapRule | null,
): ChampionshipRound | null {
  if (!round || !rule) return round;
  const carOf = carOfRow(cars);
  const groupOf = (row: RoundRow) => (rule.byClass ? row.carClass || carOf(row)?.classId : '');
  const lapOf = (row: RoundRow) => {
    const car = carOf(row);
    const position = scoringPosition(row, { scoreByClass: rule.byClass });
    const isFirst = position >= 1 && position <= (rule.topN || Number.POSITIVE_INFINITY);
    const isEligible = isFirst && !row.dsq && !row.excluded;
    return car && isEligible ? bestRaceLap(car) : Number.POSITIVE_INFINITY;
  };
  const fastest = new Map<string | number | undefined, number>();
  for (const row of round.rows)
    fastest.set(groupOf(row), Math.min(lapOf(row), fastest.get(groupOf(row)) ?? Number.POSITIVE_INFINITY));
  return {
    ...round,
    rows: round.rows.map((row) => ({
      ...row,
      fastestLap: Number.isFinite(lapOf(row)) && lapOf(row) === fastest.get(groupOf(row)),
    })),
  };
}

/**
 * The field as its places count. On air the others have moved up behind a disqualified car, and so they do in one's own
 * championship; a league has a rule of its own for that.
 */
export function scoredField(store: ChampionshipStore | null, cars: readonly SimCar[]): SimCar[] {
  return isOfficialSeason(store?.config) ? [...cars] : disqualifiedLast([...cars]);
}

/** Its entry list and results are a league's, not this machine's. */
export function isOfficialSeason(config: ChampionshipStore['config'] | undefined): boolean {
  return config?.cloudSeason?.mode === 'official';
}

/** An official season names the drivers of its own league alone, once it has been read. */
export function namesLeague({ cloudSeason }: ChampionshipStore['config'], leagueId: string | null): boolean {
  if (cloudSeason?.mode !== 'official') return true;
  return cloudSeason.leagueId === leagueId && cloudSeason.lastPull !== undefined;
}

/** Null when nobody of an official season's entry list is in the round. */
export function officialEntriesOnly(
  store: ChampionshipStore | null,
  round: ChampionshipRound | null,
): ChampionshipRound | null {
  if (!store || !round || !isOfficialSeason(store.config)) return round;
  const entries = new Map(store.config.entries.map((entry) => [entry.custId, entry]));
  const entered = round.rows.filter((row) => entries.has(row.custId));
  const rows = withEnteredTeams(store.config, entered);
  if (rows.length === 0) return null;
  if (!store.config.points.dsqMovesUp) return { ...round, rows };
  const disqualified = rows.filter((row) => row.dsq);
  const others = rows.filter((row) => !row.dsq);
  const classOf = (row: RoundRow) => row.carClass || entries.get(row.custId)?.carClass || '';
  // Places in the race are inherited; pole and the grid stay with those who qualified for them.
  const finishes = disqualified.map((row) => ({ ...row, startPos: 0 }));
  return { ...round, rows: [...closeUpPositions(others, finishes, classOf), ...disqualified] };
}

/** The rows that stay, moved up into the places of those removed. */
export function closeUpPositions(
  rows: readonly RoundRow[],
  removed: readonly RoundRow[],
  classOf: (row: RoundRow) => string,
): RoundRow[] {
  const finishPos = placesWithout(rows, removed, (row) => row.finishPos);
  const classPos = placesWithout(rows, removed, (row) => row.classPos, classOf);
  const startPos = placesWithout(rows, removed, (row) => row.startPos);
  return rows.map((row) => ({
    ...row,
    finishPos: finishPos(row),
    classPos: classPos(row),
    startPos: startPos(row),
  }));
}

function placesWithout(
  rows: readonly RoundRow[],
  removed: readonly RoundRow[],
  placeOf: (row: RoundRow) => number,
  groupOf: (row: RoundRow) => string = () => '',
): (row: RoundRow) => number {
  const held = Map.groupBy(rows, groupOf);
  const vacated = new Map<string, Set<number>>();
  for (const row of removed) {
    const group = groupOf(row);
    const place = placeOf(row);
    // Two cars can be given the same place; then nobody moves up into it.
    if (place <= 0 || held.get(group)?.some((other) => placeOf(other) === place)) continue;
    vacated.set(group, (vacated.get(group) ?? new Set()).add(place));
  }
  return (row) => {
    const place = placeOf(row);
    const ahead = [...(vacated.get(groupOf(row)) ?? [])].filter((free) => free < place);
    return place - (place > 0 ? ahead.length : 0);
  };
}

/** Who races in an official season without being on its entry list, in the order of the race. */
export function unlistedFinishers(
  store: ChampionshipStore | null,
  cars: readonly FinishCar[],
): UnlistedFinisher[] {
  if (!store || !isOfficialSeason(store.config)) return [];
  const entered = new Set(store.config.entries.map((entry) => entry.custId));
  const unlisted = cars
    .filter((car) => car.custId > 0 && isPlaced(car.position) && !entered.has(car.custId))
    .sort((a, b) => a.position - b.position);
  return firstPerDriver(unlisted).map(({ custId, driverName, carNumber }) => ({
    custId,
    driverName,
    carNumber,
  }));
}
