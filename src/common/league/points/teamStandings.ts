// The standings of teams: scored by the names that drivers race under, or by the car numbers a team declared.
import { teamAlias } from '../../domain/league/text.ts';
import { sum } from '../../lib/sum.ts';
import { dropCount, dropLowest, wholeDropWorst } from './drops.ts';
import { rankInOrder } from './ranking.ts';
import { type DropKeepSplit, exactPoints, licencePointsOf, scoreRound } from './roundScore.ts';
import { sameCarIn } from './sameCar.ts';
import { isDropExempt, wasDisqualified } from './seasonTotals.ts';
import type { ChampionshipConfig, ChampionshipRound, RoundRow, TeamStandingsRow } from './types.ts';

/**
 * `total` is rounded only once, after all rounds are added. `display` may be empty, in which case
 * the row shows the key.
 */
interface TeamTotal {
  total: number;
  display: string;
}

/** `withLive`: the stored rounds and the live one, or the stored rounds again. */
export function teamStandings(
  config: ChampionshipConfig,
  rounds: readonly ChampionshipRound[],
  withLive: readonly ChampionshipRound[],
  excluded: ReadonlySet<number>,
): TeamStandingsRow[] {
  const confirmed = rankTeams(teamTotals(config, rounds, excluded), config);
  // Compares the arrays by identity: when the caller passes the same one twice there is no live
  // round, and the confirmed ranking is used for both without scoring again.
  const projected =
    withLive === rounds ? confirmed : rankTeams(teamTotals(config, withLive, excluded), config);
  return projected.order.map((teamKey) => {
    // A team that scores for the first time in the live race has no confirmed rank. The 0 then
    // keeps its mover at 0, where a team that goes from third to first gets 2.
    const confirmedRank = confirmed.ranks.get(teamKey) ?? 0;
    const rank = projected.ranks.get(teamKey) ?? 0;
    return {
      rank,
      teamKey,
      displayName: projected.totals.get(teamKey)?.display || teamKey,
      confirmedPoints: confirmed.totals.get(teamKey)?.total ?? 0,
      projectedPoints: projected.totals.get(teamKey)?.total ?? 0,
      confirmedRank,
      projectedRank: rank,
      moverDelta: confirmedRank > 0 ? confirmedRank - rank : 0,
      ...(projected.tied.has(teamKey) && { tied: true }),
    };
  });
}

function rankTeams(totals: ReadonlyMap<string, TeamTotal>, { points: rules }: ChampionshipConfig) {
  const totalOf = (teamKey: string) => totals.get(teamKey)?.total ?? 0;
  // Equal totals are ordered by key, so the order doesn't depend on which team was met first.
  const order = [...totals.keys()].sort((a, b) => totalOf(b) - totalOf(a) || (a < b ? -1 : 1));
  return { totals, ...rankInOrder(order, rules.sharedTies ? totalOf : undefined) };
}

/**
 * Takes one of two paths. Without declared cars, teams are the names that drivers race under,
 * aliases resolved, and each round simply adds up. As soon as one team declares a car number, only
 * declared cars score, for the whole championship, and the rules for dropped rounds apply.
 */
export function teamTotals(
  config: ChampionshipConfig,
  rounds: readonly ChampionshipRound[],
  excluded: ReadonlySet<number>,
): Map<string, TeamTotal> {
  const { teams, teamAliases, teamsDeclaredOnly, points: rules } = config;
  // With no team declared and undeclared ones unwanted, no name could count.
  if (teams.length === 0 && teamsDeclaredOnly) return new Map();
  const teamOfCar = declaredCars(config);
  if (teamOfCar.size > 0) return teamTotalsByCarNumber(config, rounds, excluded, teamOfCar);

  const totals = new Map<string, number>();
  const rawNames = new Map<string, string>();
  for (const round of rounds) {
    const points = scoreRound(round, rules, true);
    const licence = licencePointsOf(round);
    // Team, then car, then the best score of that car in this round. A car is represented by one
    // of its row objects, so the lookup works by identity.
    const scores = new Map<string, Map<RoundRow, number>>();
    const isSameCar = sameCarIn(round.rows);
    /** The first row of each driver's car. */
    const cars = new Map<number, RoundRow>();
    // Limits the search for a shared car to rows with the same number, instead of comparing every
    // pair in the round.
    const numbered = Map.groupBy(round.rows, ({ carNumber }) => carNumber?.trim());
    for (const row of round.rows) {
      const { custId, team } = row;
      const teamKey = excluded.has(custId) ? '' : teamAlias(team, teamAliases);
      if (!teamKey) continue;
      if (!rawNames.has(teamKey)) rawNames.set(teamKey, team.trim());
      // By car, so that neither a second row of a driver nor his partner counts the score twice.
      const ofNumber = numbered.get(row.carNumber?.trim()) ?? [];
      // A driver's later rows reuse the car found for his first. Otherwise the first row of the
      // same car represents it, and failing that the row itself. Two partners who each have 25 for
      // car 7 therefore land on one key and bring 25, not 50.
      const car = cars.get(custId) ?? ofNumber.find((other) => isSameCar(other, row)) ?? row;
      cars.set(custId, car);
      const ofTeam = scores.get(teamKey) ?? new Map<RoundRow, number>();
      const score = (points.get(custId) ?? 0) + (licence.get(custId) ?? 0);
      // Falls back on the score itself, not on 0, so that a car with only a penalty keeps its
      // negative score.
      scores.set(teamKey, ofTeam.set(car, Math.max(score, ofTeam.get(car) ?? score)));
    }
    for (const [teamKey, ofTeam] of scores) {
      // With `countBestPerRound` at 2, cars with 25, 18 and 15 bring the team 43.
      const score = sum(best([...ofTeam.values()], (value) => value, countBest(config, teamKey)));
      totals.set(teamKey, (totals.get(teamKey) ?? 0) + score);
    }
  }
  return new Map(
    [...totals].map(([teamKey, total]) => [
      teamKey,
      {
        total: exactPoints(total),
        display: declaredName(config, teamKey) ?? rawNames.get(teamKey) ?? teamKey,
      },
    ]),
  );
}

interface CarScore {
  value: number;
  /** The part that is never dropped. */
  kept: number;
}

/**
 * Scores every round first and sums afterwards, because which rounds a team drops can be settled
 * only with its whole season at hand.
 */
function teamTotalsByCarNumber(
  config: ChampionshipConfig,
  rounds: readonly ChampionshipRound[],
  excluded: ReadonlySet<number>,
  teamOfCar: ReadonlyMap<string, string>,
): Map<string, TeamTotal> {
  const { points: rules } = config;
  const carOf = carNumberOf(config);
  const dropWorst = wholeDropWorst(rules.dropWorst);
  // The split into dropped and kept parts is needed only when rounds are dropped at all and
  // bonuses are exempt from it.
  const splitting = dropWorst > 0 && rules.dropExempt?.bonuses === true;

  const scored = rounds.map((round) => {
    const split: DropKeepSplit | undefined = splitting ? new Map() : undefined;
    const points = scoreRound(round, rules, true, split);
    const licence = licencePointsOf(round);
    const cars = new Map<string, Map<string, CarScore>>();
    const disqualified = new Set<string>();
    for (const row of round.rows) {
      const car = carOf(row);
      // A row without any number gives an empty string, which is never a declared car, so it is
      // skipped here.
      const teamKey = excluded.has(row.custId) ? undefined : teamOfCar.get(car);
      if (teamKey === undefined) continue;
      // One disqualified driver marks the round for the whole team, even if another of its cars
      // brings the points.
      if (wasDisqualified(row)) disqualified.add(teamKey);
      // Penalty points go into both `value` and `kept`, so they cancel out of the part that can be
      // dropped and still count when the round goes.
      const extra = licence.get(row.custId) ?? 0;
      const value = (points.get(row.custId) ?? 0) + extra;
      const teamCars = cars.get(teamKey) ?? new Map<string, CarScore>();
      cars.set(teamKey, teamCars);
      // Drivers who share a car count once, with the better score. `kept` comes from that same
      // driver, so the two numbers belong together.
      const bestSoFar = teamCars.get(car);
      if (!bestSoFar || value > bestSoFar.value)
        teamCars.set(car, { value, kept: (split?.get(row.custId)?.keep ?? 0) + extra });
    }
    return { round, cars, disqualified };
  });

  // Rounds without points don't count towards the number of drops, just as they are never dropped
  // themselves.
  const drops = dropCount(dropWorst, rounds.filter((round) => !round.pointsOff).length);
  const seen = new Set(scored.flatMap(({ cars }) => [...cars.keys()]));
  return new Map(
    [...seen].map((teamKey) => {
      const candidates: number[] = [];
      const always: number[] = [];
      // Goes through all rounds, also those that the team missed. Such a round adds a candidate of
      // 0, so an absence can use up a drop.
      for (const { round, cars, disqualified } of scored) {
        const counting = best(
          [...(cars.get(teamKey)?.values() ?? [])],
          (car) => car.value,
          countBest(config, teamKey),
        );
        const value = sum(counting.map((car) => car.value));
        const kept = sum(counting.map((car) => car.kept));
        if (round.pointsOff || isDropExempt(round, rules, disqualified.has(teamKey))) always.push(value);
        else {
          // Of a round worth 28 with 3 kept, 25 can be dropped and 3 count in any case.
          candidates.push(value - kept);
          always.push(kept);
        }
      }
      const total = exactPoints(dropLowest(candidates, drops).kept + sum(always));
      return [teamKey, { total, display: declaredName(config, teamKey) ?? teamKey }];
    }),
  );
}

/** A car's number as raced, else as entered. */
export function carNumberOf(
  config: ChampionshipConfig,
): (row: Pick<RoundRow, 'custId' | 'carNumber'>) => string {
  const entered = new Map(config.entries.map((entry) => [entry.custId, entry.carNumber.trim()]));
  // Uses `||` and not `??`, so that a blank raced number also falls back on the entry.
  return (row) => row.carNumber?.trim() || entered.get(row.custId) || '';
}

/** Car number to team; the first team that declares a car has it. */
function declaredCars({ teams }: ChampionshipConfig): Map<string, string> {
  const cars = new Map<string, string>();
  for (const { teamKey, carNumbers = [] } of teams)
    for (const carNumber of carNumbers) {
      const car = carNumber.trim();
      // A blank number must not be stored: rows without a number resolve to the empty string and
      // would all score for that team.
      if (car && !cars.has(car)) cars.set(car, teamKey);
    }
  return cars;
}

function declaredName({ teams }: ChampionshipConfig, teamKey: string): string | undefined {
  // Skips a team with an empty name and gives undefined, so that callers go on to the raced name
  // or the key.
  return teams.find((team) => team.teamKey === teamKey && team.displayName)?.displayName;
}

function countBest({ teams }: ChampionshipConfig, teamKey: string): number {
  // 0 stands for no limit, and all cars of the team count.
  return teams.find((team) => team.teamKey === teamKey && team.countBestPerRound)?.countBestPerRound ?? 0;
}

function best<Score>(scores: Score[], worth: (score: Score) => number, count: number): Score[] {
  // Sorts a copy and leaves the given array as it was. Without a limit the scores come back
  // unsorted, which is enough for callers that only add them up.
  return count > 0 ? scores.toSorted((a, b) => worth(b) - worth(a)).slice(0, count) : scores;
}
