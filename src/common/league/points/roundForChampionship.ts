// Gives a live round what the scoring of a championship needs beyond places: teams, classes, laps and the playoff stage.
import type { SimCar, SimState } from '../../domain/live/simState.ts';
import { sum } from '../../lib/sum.ts';
import { withClassPlaces } from './classPlaces.ts';
import { carEntries, withEnteredTeams } from './entrants.ts';
import { carOfRow } from './liveRound.ts';
import { stageBeingRaced } from './stageBeingRaced.ts';
import type { ChampionshipRound, ChampionshipStore, RoundRow } from './types.ts';

export function roundForChampionship(
  { config, rounds }: ChampionshipStore,
  round: ChampionshipRound,
  { cars, raceStats }: Pick<SimState, 'cars' | 'raceStats'>,
): ChampionshipRound {
  const carOf = carOfRow(cars);
  const entered = new Map(config.entries.map(({ custId, carClass }) => [custId, carClass]));
  const isOneForSimulator = round.rows.every(({ carClass }) => !carClass);
  const isOwnRace = config.points.scoreByClass && !isOneForSimulator;
  const inClasses = isOwnRace ? leadersInClass({ cars, raceStats }) : undefined;
  const teamed = withEnteredTeams(config, round.rows);
  const entryOf = carEntries(config, round.rows, 'carClass');
  const rows = withLaps(teamed, { cars, raceStats }, inClasses).map((row) => ({
    ...row,
    carClass: row.carClass || entered.get(row.custId) || entryOf(row)?.carClass || carOf(row)?.className,
  }));
  const isOne = new Set(rows.map(({ carClass }) => carClass)).size < 2;
  return {
    ...round,
    playoffStage: round.playoffStage ?? stageBeingRaced({ config, rounds }),
    // The simulator knows no places in classes that only the entries tell apart.
    rows: isOneForSimulator && !isOne ? withClassPlaces(rows) : rows,
  };
}

/** They are counted by the simulator's classes: undefined where the operator has put others in their place. */
export function leadersInClass({ cars, raceStats }: Pick<SimState, 'cars' | 'raceStats'>) {
  return cars.every((car) => car.iracingClassId === undefined) ? raceStats.classLeaders : undefined;
}

/** With the laps that their cars have run and led. */
export function withLaps(
  rows: readonly RoundRow[],
  { cars, raceStats }: Pick<SimState, 'cars' | 'raceStats'>,
  // Counted from the middle of the race they would give the bonus to the wrong driver.
  leaders = raceStats.countedFromLap > 1 ? [] : raceStats.leaders,
): RoundRow[] {
  const carOf = carOfRow(cars);
  const lapsLed = new Map(leaders.map((leader) => [leader.custId, leader.lapsLed]));
  const laps = lapsAtFinish(cars);
  // Drivers who share a car share the laps that it led.
  const crews = Map.groupBy(rows, (row) => carOf(row)?.carIdx ?? -row.custId);
  const lapsLedBy = (crew: readonly RoundRow[]) =>
    sum(crew.map((row) => lapsLed.get(row.custId) ?? row.lapsLed));
  return rows.map((row) => {
    const carIdx = carOf(row)?.carIdx;
    return {
      ...row,
      lapsLed: lapsLedBy(crews.get(carIdx ?? -row.custId) ?? [row]),
      laps: row.laps ?? laps.get(carIdx ?? -1),
    };
  });
}

/** By car index. Empty before the winner is home: till then nobody can be short of laps. A car on its way to the line has that lap. */
function lapsAtFinish(cars: readonly SimCar[]): ReadonlyMap<number, number> {
  const laps = new Map<number, number>();
  const finished = cars.filter(({ finish }) => finish?.status === 'finished');
  // A disqualified car may have gone farther than the one that has won.
  const counted = finished.filter(({ finish }) => finish?.lapsDown !== null);
  // Official results tell how far back retired cars were, too: in a class it can be all.
  const official = cars.filter(({ finish }) => finish?.source === 'official' && finish.lapsDown !== null);
  const winnerLaps = ([counted, official].find(({ length }) => length > 0) ?? finished).map(
    ({ finish, lapsCompleted }) => lapsCompleted + (finish?.lapsDown ?? 0),
  );
  const distance = Math.max(0, ...winnerLaps);
  for (const { carIdx, finish, lapsCompleted } of cars)
    if (finish) laps.set(carIdx, finish.lapsDown === null ? lapsCompleted : distance - finish.lapsDown);
  return laps;
}
