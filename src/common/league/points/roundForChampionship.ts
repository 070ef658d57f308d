// Gives a live round what the scoring of a championship needs beyond places: classes, laps and the playoff stage.
import type { SimCar, SimState } from '../../domain/live/simState.ts';
import { isOfficialSeason } from './liveRound.ts';
import type { ChampionshipRound, ChampionshipStore, RoundRow } from './types.ts';

export function roundForChampionship(
  { config, rounds }: ChampionshipStore,
  round: ChampionshipRound,
  { cars, raceStats }: Pick<SimState, 'cars' | 'raceStats'>,
): ChampionshipRound {
  const classes = new Map(cars.map((car) => [car.custId, car.className]));
  for (const { custId, carClass } of config.entries) if (carClass) classes.set(custId, carClass);
  // Counted from the middle of the race they would give the bonus to the wrong driver.
  const leaders = raceStats.countedFromLap > 1 ? [] : raceStats.leaders;
  const lapsLed = new Map(leaders.map((leader) => [leader.custId, leader.lapsLed]));
  const laps = lapsAtFinish(cars);
  const rows = round.rows.map((row) => ({
    ...row,
    carClass: row.carClass || classes.get(row.custId),
    lapsLed: lapsLed.get(row.custId) ?? row.lapsLed,
    laps: row.laps ?? laps.get(row.custId),
  }));
  const isOneForSimulator = round.rows.every(({ carClass }) => !carClass);
  const isOne = new Set(rows.map(({ carClass }) => carClass)).size < 2;
  return {
    ...round,
    playoffStage: round.playoffStage ?? stageBeingRaced(config, rounds),
    // The simulator knows no places in classes that only the entries tell apart.
    rows: isOneForSimulator && !isOne ? withClassPlaces(rows) : rows,
  };
}

/** Rows in the order of the race. */
function withClassPlaces(rows: readonly RoundRow[]): RoundRow[] {
  const placed = new Map<string, number>();
  return rows.map((row) => {
    const carClass = row.carClass ?? '';
    const classPos = (placed.get(carClass) ?? 0) + 1;
    placed.set(carClass, classPos);
    return { ...row, classPos };
  });
}

/** Empty before the winner is home: till then nobody can be short of laps. A car on its way to the line has that lap. */
function lapsAtFinish(cars: readonly SimCar[]): ReadonlyMap<number, number> {
  const laps = new Map<number, number>();
  const winnerLaps = cars.map(({ finish, lapsCompleted }) =>
    finish?.status === 'finished' ? lapsCompleted + (finish.lapsDown ?? 0) : 0,
  );
  const distance = Math.max(0, ...winnerLaps);
  for (const { custId, finish, lapsCompleted } of cars)
    if (finish) laps.set(custId, finish.lapsDown === null ? lapsCompleted : distance - finish.lapsDown);
  return laps;
}

/** The stage of the newest playoff round, or the next once that one has all its rounds. An official season names it itself. */
function stageBeingRaced(
  config: ChampionshipStore['config'],
  rounds: readonly ChampionshipRound[],
): number | null {
  const { enabled, stages } = config.playoff;
  if (!enabled || isOfficialSeason(config)) return null;
  const raced = rounds.flatMap(({ playoffStage }) => playoffStage ?? []);
  if (raced.length === 0) return null;
  const newest = Math.max(...raced);
  const isComplete = raced.filter((stage) => stage === newest).length >= (stages[newest]?.roundCount ?? 0);
  return isComplete && newest + 1 < stages.length ? newest + 1 : newest;
}
