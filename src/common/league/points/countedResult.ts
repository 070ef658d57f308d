// Once a race is counted as a round, that round is its result: stewards decide after the race, and no simulator knows of it.
import type { FrozenReport } from '../../domain/bridge/reports.ts';
import { isPlaced } from '../../domain/enums.ts';
import type { ResultRow } from '../../domain/live/raceRecords.ts';
import type { SimCar, SimState } from '../../domain/live/simState.ts';
import { mapSame } from '../../lib/mapSame.ts';
import { oncePer } from '../../lib/oncePer.ts';
import { patched } from '../../lib/patched.ts';
import { carsApart } from '../../race/carsApart.ts';
import { disqualifiedLast } from '../../race/disqualified.ts';
import { isRaceFinished } from '../../race/raceStates.ts';
import { shownCars } from '../../race/shownRace.ts';
import type { ChampionshipRound, ChampionshipStore, RoundRow } from './types.ts';

interface RaceKey {
  readonly subSessionId: number;
  readonly sessionNum: number;
}

/** When races ended. One that is run again has the same key, and isn't counted yet. */
type Finishes = readonly (RaceKey & {
  readonly round: Pick<ChampionshipRound, 'recordedAt'>;
  /** Of all that were counted before. */
  readonly storeRoundIds: readonly string[];
})[];

interface CountedRaces {
  readonly championship: Pick<ChampionshipStore, 'rounds'> | null;
  readonly subsessionFinishes: Finishes;
}

type Entrant = Pick<
  ResultRow,
  'custId' | 'carNumber' | 'classId' | 'className' | 'position' | 'classPosition'
> &
  Partial<Pick<ResultRow, 'dsq'> & Pick<SimCar, 'carFlag'>>;
type Behind = Pick<ResultRow, 'lapsDown'> & { readonly gapToWinnerSec?: number | null };

/** More than any gap within a lap. */
const LAP_SEC = 1e6;

export const roundIdOfRace = (roundKey: string) => `race-${roundKey}`;
export const raceKeyOf = ({ subSessionId, sessionNum }: RaceKey) => `${subSessionId}-${sessionNum}`;

/** None that a sheet has: it took the race by itself at the flag, and the simulator's places may have changed since. */
function countedRound({ championship, subsessionFinishes }: CountedRaces, race: RaceKey) {
  const id = roundIdOfRace(raceKeyOf(race));
  const round = championship?.rounds.find(({ roundId }) => roundId === id);
  const ended = subsessionFinishes.find((finish) => raceKeyOf(finish) === raceKeyOf(race));
  const isOfBefore = ended?.storeRoundIds.includes(id) && round && round.recordedAt < ended.round.recordedAt;
  return round && !isOfBefore ? round : null;
}

/** The live field after its race, and all results of the event. */
export function withCountedResults(
  state: SimState,
  { championship, subsessionFinishes }: CountedRaces,
): SimState {
  return championship?.rounds.length ? shownBy(state)(championship)(subsessionFinishes) : state;
}

/** Each topic that is published asks for the same. */
const shownBy = oncePer((state: SimState) =>
  oncePer((championship: NonNullable<CountedRaces['championship']>) =>
    oncePer((subsessionFinishes: Finishes) => countResults(state, { championship, subsessionFinishes })),
  ),
);

function countResults(state: SimState, races: CountedRaces): SimState {
  const { subSessionId, sessionKind, racePhase } = state;
  const isOver = isRaceFinished(sessionKind, racePhase);
  const inBlock = <Block extends { sessionNum: number; rows: ResultRow[] }>(block: Block): Block => {
    const round = countedRound(races, { subSessionId, sessionNum: block.sessionNum });
    const rows = round ? countedRows(block.rows, round) : block.rows;
    return rows === block.rows ? block : { ...block, rows };
  };
  return patched(state, {
    cars: isOver ? withCountedPlaces(state.cars, races, state) : state.cars,
    sessionResults: state.sessionResults && mapSame(state.sessionResults, inBlock),
    roundResults: state.roundResults && mapSame(state.roundResults, inBlock),
  });
}

/** For pages. A report is written once, but the race may be counted days later. */
export function asCounted(report: FrozenReport | null, races: CountedRaces): FrozenReport | null {
  if (!report) return null;
  const cars = withCountedPlaces(disqualifiedLast(report.cars), races, report);
  const tableRound = latestRound(races, report);
  return {
    ...report,
    cars: shownCars(cars, report.sessionKind === 'race' ? 'race' : 'unknown'),
    ...(tableRound && { tableRound: tableRound.label }),
  };
}

/** The season's latest round, where the race isn't it: also while that still waits to be counted. */
function latestRound(races: CountedRaces, race: RaceKey): ChampionshipRound | null {
  const [first, ...rounds] = races.championship?.rounds ?? [];
  if (!first) return null;
  const latest = rounds.reduce((last, round) => (isLater(round, last) ? round : last), first);
  return latest === countedRound(races, race) ? null : latest;
}

function isLater(one: ChampionshipRound, other: ChampionshipRound): boolean {
  const stages = (one.playoffStage ?? -1) - (other.playoffStage ?? -1);
  const numbers = stages || (one.seasonRound ?? 0) - (other.seasonRound ?? 0);
  return numbers === 0 ? one.recordedAt > other.recordedAt : numbers > 0;
}

/** The same cars while nobody's place is another one. */
function withCountedPlaces(cars: SimCar[], races: CountedRaces, race: RaceKey): SimCar[] {
  const round = countedRound(races, race);
  const counted = round && countedOrder(cars, round, ({ finish }) => finish);
  if (!counted) return cars;
  const apart = carsApart(cars, ({ finish }) => finish);
  const between = (ahead: SimCar | undefined, car: SimCar) =>
    ahead && counted.get(ahead)?.isKnown && counted.get(car)?.isKnown ? apart(ahead, car) : null;
  const order = [...counted.keys()];
  return cars.map((car) => {
    const result = counted.get(car);
    if (!result) return car;
    const { position, classPosition, dsq, lapsDown, gapToWinnerSec } = result;
    const ahead = order.slice(0, order.indexOf(car));
    const intervals = {
      intervalSec: between(ahead.at(-1), car),
      classIntervalSec: between(
        ahead.findLast(({ classId }) => classId === car.classId),
        car,
      ),
    };
    const carFlag = dsq ? 'dsq' : car.carFlag === 'dsq' ? 'none' : car.carFlag;
    return {
      ...car,
      ...{ position, classPosition, carFlag, gapToLeaderSec: gapToWinnerSec, ...intervals },
      ...(car.finish && { finish: { ...car.finish, lapsDown, gapToWinnerSec, ...intervals } }),
    };
  });
}

function countedRows(rows: ResultRow[], round: ChampionshipRound): ResultRow[] {
  const counted = countedOrder(rows, round, (row) => row);
  if (!counted) return rows;
  return rows
    .map((row) => {
      const { isKnown: _, lapsDown, ...result } = counted.get(row) ?? { isKnown: true };
      return { ...row, ...result, ...(typeof lapsDown === 'number' && { lapsDown }) };
    })
    .sort((a, b) => a.position - b.position);
}

/**
 * The entrants that the round names, in its order; they share the places that they have had. Null when it is the same one.
 * What a penalty has cost isn't known: whoever has dropped behind a slower car has no gap.
 */
function countedOrder<Row extends Entrant>(
  rows: readonly Row[],
  round: ChampionshipRound,
  behindOf: (row: Row) => Behind | { lapsDown: number | null; gapToWinnerSec: number | null } | undefined,
) {
  const byDriver = new Map(round.rows.map((row) => [row.custId, row]));
  const byNumber = Map.groupBy(round.rows, ({ carNumber }) => carNumber);
  const resultOf = ({ custId = 0, carNumber, className }: Row) => {
    const numbered = byNumber.get(carNumber) ?? [];
    // Cars of two classes may have the same number.
    return (
      byDriver.get(custId) ?? numbered.findLast(({ carClass }) => carClass === className) ?? numbered.at(-1)
    );
  };
  const before = rows
    .filter((row) => isPlaced(row.position) && resultOf(row))
    .sort((a, b) => a.position - b.position);
  const order = before.toSorted((a, b) => placeOf(resultOf(a)) - placeOf(resultOf(b)));
  const isAsBefore = (row: Row, index: number) =>
    row === before[index] && (row.dsq ?? row.carFlag === 'dsq') === (resultOf(row)?.dsq ?? false);
  if (order.every(isAsBefore)) return null;

  const classPlaces = new Map(
    [...Map.groupBy(before, ({ classId }) => classId)].map(([classId, ofClass]) => [
      classId,
      ofClass.map(({ classPosition }) => classPosition).sort((a, b) => a - b),
    ]),
  );
  const winner = order[0] && behindOf(order[0]);
  let last = 0;
  return new Map(
    order.map((row, index) => {
      const { lapsDown = 0, gapToWinnerSec = null } = behindOf(row) ?? {};
      const dsq = resultOf(row)?.dsq ?? false;
      const sec = lapsDown === null || dsq ? Number.NaN : lapsDown * LAP_SEC + (gapToWinnerSec ?? 0);
      const isKnown = sec >= last;
      if (isKnown) last = sec;
      const laps = isKnown ? (lapsDown ?? 0) - (winner?.lapsDown ?? 0) : null;
      const gap = isKnown && gapToWinnerSec !== null ? gapToWinnerSec - (winner?.gapToWinnerSec ?? 0) : null;
      return [
        row,
        {
          position: before[index]?.position ?? row.position,
          classPosition: classPlaces.get(row.classId)?.shift() ?? row.classPosition,
          dsq,
          isKnown,
          lapsDown: laps,
          gapToWinnerSec: laps === 0 ? gap : null,
        },
      ];
    }),
  );
}

/** Whoever isn't classified stands behind the others, and who is disqualified behind all. */
function placeOf(row: RoundRow | undefined): number {
  if (!row || row.dsq) return Number.MAX_SAFE_INTEGER;
  return row.finishPos || Number.MAX_SAFE_INTEGER - 1;
}
