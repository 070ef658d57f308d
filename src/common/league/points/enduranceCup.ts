// The endurance cup: a table of cars over the championship's endurance rounds.
import { sum } from '../../lib/sum.ts';
import { compareCarNumbers } from '../../race/carNumber.ts';
import { dropCount, dropLowest, wholeDropWorst } from './drops.ts';
import { rankInOrder } from './ranking.ts';
import { type DropKeepSplit, exactPoints, licencePointsOf, scoreRound } from './roundScore.ts';
import { carNumberOf } from './teamStandings.ts';
import type {
  ChampionshipConfig,
  ChampionshipRound,
  CupCarRow,
  EnduranceCupRules,
  StandingsTable,
} from './types.ts';

/**
 * Both arrays have one slot for each endurance round, in the order of the filtered rounds, so an
 * index means the same round in each.
 */
interface CupCar {
  /** One value a round; 0 where the car did not score. */
  values: number[];
  /** The parts of them that are never dropped. */
  kept: number[];
  /** In the order in which they first drove. */
  drivers: Set<number>;
}

/** `withLive`: the stored rounds and the live one, or the stored rounds again. */
export function enduranceCupStandings(
  config: ChampionshipConfig,
  rounds: readonly ChampionshipRound[],
  withLive: readonly ChampionshipRound[],
  excluded: ReadonlySet<number>,
): StandingsTable['cars'] {
  const { enduranceCup: cup, entries } = config;
  if (!cup) return undefined;
  const confirmed = rankCars(config, cup, rounds, excluded);
  // Passing the same array again marks that there is no live round, and spares a second
  // calculation.
  const projected = withLive === rounds ? confirmed : rankCars(config, cup, withLive, excluded);
  // The same filter as in rankCars, so that the column headings line up with each car's values.
  const storedRounds = rounds.filter((round) => round.endurance);

  const nameOf = (custId: number) => ({
    custId,
    name: entries.find((entry) => entry.custId === custId)?.displayName || `#${custId}`,
  });
  // Rows follow the projected order. A car that appears first in the live round has no confirmed
  // entry yet: its confirmed rank and points are 0, and so is each stored round.
  const rows = projected.order.map((carNumber): CupCarRow => {
    const drivers = [...(projected.cars.get(carNumber)?.drivers ?? [])];
    const entered = entries.find((entry) => !entry.excluded && entry.carNumber.trim() === carNumber);
    // The first entry with this number that isn't excluded names the primary driver; without one
    // it is whoever drove the car first. Everybody else who drove becomes a co-driver.
    const primary = entered?.custId ?? drivers[0] ?? 0;
    const entry = entries.find(({ custId }) => custId === primary);
    const confirmedRank = confirmed.ranks.get(carNumber) ?? 0;
    const rank = projected.ranks.get(carNumber) ?? 0;
    return {
      rank,
      carNumber,
      team: entry?.displayTeam || entry?.team || '',
      primary: nameOf(primary),
      coDrivers: drivers.filter((custId) => custId !== primary).map(nameOf),
      confirmedPoints: confirmed.totalOf(carNumber),
      projectedPoints: projected.totalOf(carNumber),
      confirmedRank,
      projectedRank: rank,
      rounds: confirmed.cars.get(carNumber)?.values.map(exactPoints) ?? storedRounds.map(() => 0),
      ...(projected.tied.has(carNumber) && { tied: true }),
    };
  });
  return { name: cup.name, rounds: storedRounds.map(({ roundId, label }) => ({ roundId, label })), rows };
}

function rankCars(
  config: ChampionshipConfig,
  cup: EnduranceCupRules,
  allRounds: readonly ChampionshipRound[],
  excluded: ReadonlySet<number>,
) {
  const rounds = allRounds.filter((round) => round.endurance);
  const cars = cupCars(config, cup, rounds, excluded);
  // Counted over the rounds passed in, so a live round can start the dropping: with one drop
  // allowed, one round drops nothing and two rounds drop one.
  const drops = dropCount(wholeDropWorst(cup.dropWorst), rounds.length);
  const totals = new Map(
    [...cars].map(([carNumber, { values, kept }]) => {
      // Only the droppable part competes. Values 25, 18, 10 with kept parts 1, 0, 2 give
      // candidates 24, 18, 8; one drop leaves 42, and adding back the kept 3 makes 45.
      const candidates = values.map((value, round) => value - (kept[round] ?? 0));
      return [carNumber, exactPoints(dropLowest(candidates, drops).kept + sum(kept))];
    }),
  );
  const totalOf = (carNumber: string) => totals.get(carNumber) ?? 0;
  // Equal totals fall back to the car number, which keeps the order stable between calls.
  const order = [...cars.keys()].sort((a, b) => totalOf(b) - totalOf(a) || compareCarNumbers(a, b));
  return { cars, totalOf, ...rankInOrder(order, config.points.sharedTies ? totalOf : undefined) };
}

function cupCars(
  config: ChampionshipConfig,
  cup: EnduranceCupRules,
  rounds: readonly ChampionshipRound[],
  excluded: ReadonlySet<number>,
): Map<string, CupCar> {
  const { points: rules } = config;
  const carOf = carNumberOf(config);
  // The split is needed only if rounds can be dropped and bonuses are exempt from it. Otherwise
  // just the licence points are kept.
  const splitting = wholeDropWorst(cup.dropWorst) > 0 && rules.dropExempt?.bonuses === true;
  const entered = trimmedSet(cup.carNumbers);
  const crews = byCarNumber(cup.drivers);
  const skips = byCarNumber(cup.skipRounds);
  const cars = new Map<string, CupCar>();

  rounds.forEach((round, index) => {
    // scoreRound gets this map to fill with each driver's parts, which are read below.
    const split: DropKeepSplit | undefined = splitting ? new Map() : undefined;
    const points = scoreRound(round, rules, false, split);
    const licence = licencePointsOf(round);
    // Compared with false on purpose: a car without a declared crew yields undefined, and nobody
    // is an outsider to it.
    const isOutsider = (car: string, custId: number) => crews.get(car)?.includes(custId) === false;
    // Collected before any row is scored, since the stranger's row may come after that of a
    // declared driver. Licence carriers don't spoil the car's round; their own rows are passed
    // over below if they are outsiders.
    const strangers = new Set(
      round.rows
        .filter((row) => !row.licenceCarrier && isOutsider(carOf(row), row.custId))
        .map((row) => carOf(row)),
    );
    // Tells a score of 0 or less from the initial 0, so a car's first row is taken even when its
    // value is negative.
    const scored = new Set<string>();
    for (const row of round.rows) {
      const carNumber = carOf(row);
      if (!carNumber || excluded.has(row.custId) || (entered.size > 0 && !entered.has(carNumber))) continue;
      if (row.licenceCarrier && isOutsider(carNumber, row.custId)) continue;
      // Comes before the car is created, so a car that skips all its rounds doesn't enter the
      // table.
      if (skips.get(carNumber)?.includes(round.roundId)) continue;
      // Created ahead of the check for strangers: such a car is still listed, with 0 for the
      // round.
      const car = cars.get(carNumber) ?? newCar(rounds.length);
      cars.set(carNumber, car);
      // A car driven by anybody but its declared crew gets nothing for the round.
      if (strangers.has(carNumber)) continue;

      if (!row.licenceCarrier) car.drivers.add(row.custId);
      // Licence points go into both the value and the kept part, so dropping the round doesn't
      // lose them.
      const extra = licence.get(row.custId) ?? 0;
      const value = (points.get(row.custId) ?? 0) + extra;
      // A car scores its best row, not the sum of its drivers: 20 and 25 give 25. On a tie the
      // earlier row stays, along with its kept part.
      if (scored.has(carNumber) && value <= (car.values[index] ?? 0)) continue;
      scored.add(carNumber);
      car.values[index] = value;
      car.kept[index] = (split?.get(row.custId)?.keep ?? 0) + extra;
    }
  });
  return cars;
}

function newCar(rounds: number): CupCar {
  return { values: Array(rounds).fill(0), kept: Array(rounds).fill(0), drivers: new Set() };
}

function trimmedSet(carNumbers: readonly string[] = []): ReadonlySet<string> {
  // Blank numbers are removed, because a set that isn't empty limits the cup to the cars in it.
  return new Set(carNumbers.map((carNumber) => carNumber.trim()).filter(Boolean));
}

/** Without the cars whose list is empty: nothing was declared for them. */
function byCarNumber<Item>(lists: Readonly<Record<string, readonly Item[]>> = {}) {
  // An empty crew list left in would make every driver of that car an outsider.
  return new Map(
    Object.entries(lists)
      .filter(([, items]) => items.length > 0)
      .map(([carNumber, items]) => [carNumber.trim(), items]),
  );
}
