// A season as its steward reckons it, from what happened and from the rules alone.
import type { BonusKind, PointsRules } from '#common/league/points/types.ts';
import { sum } from '#common/lib/sum.ts';
import type { League, LeagueCar, Person } from './randomLeague.ts';
import type { Result } from './randomRace.ts';

/**
 * One race with what is needed to score it. A number as `stage` makes it a playoff race; null or
 * undefined leaves it in the regular season.
 */
export interface Round {
  /** As it stands after all decisions: in the order of the places. */
  readonly results: readonly Result[];
  readonly multiplier: number;
  /** Of the playoff. */
  readonly stage?: number | null;
  /** Nobody is short of laps yet. */
  readonly isRunning?: boolean;
}

/**
 * One driver's line in the table, not yet sorted: `compareScores` puts them in order.
 */
export interface Score {
  readonly person: Person;
  /** That of the list, else the one that he last drove. */
  readonly car: LeagueCar;
  /**
   * After the drops, with what he brought along from elsewhere.
   */
  readonly points: number;
  /** How often he had each place; the first are his wins. */
  readonly places: readonly number[];
}

export interface Season {
  readonly drivers: readonly Score[];
  /**
   * By the team's name; teams aren't subject to the drops.
   */
  readonly teams: ReadonlyMap<string, number>;
}

interface Scored {
  readonly result: Result;
  /** 0: none. */
  readonly place: number;
  /**
   * Already multiplied; 0 for somebody disqualified.
   */
  readonly points: number;
  /** The part of them that isn't for his place. */
  readonly bonus: number;
  /**
   * The same as `points`, less the kinds of bonus in `bonusesNotForTeams`.
   */
  readonly forTeam: number;
}

/** What somebody brings along from a season that was begun elsewhere. */
export interface Earlier {
  readonly points: number;
  readonly wins: number;
}

/**
 * Keeps six decimals, so that 0.1 + 0.2 gives 0.3 and equal scores really compare as equal in the
 * tie-breaks.
 */
const exact = (points: number) => Math.round(points * 1e6) / 1e6;

/**
 * Scores each round by itself, then adds up by driver and by team. Everybody listed gets a line
 * even if he never raced, and so does whoever drove without being listed, except those out of
 * competition. With `countBest` at 0 all cars of a team count.
 */
export function reckonSeason(
  rounds: readonly Round[],
  rules: PointsRules,
  { listed, outside, classesBy }: League,
  { countBest = 0, earlier = new Map() }: { countBest?: number; earlier?: ReadonlyMap<number, Earlier> } = {},
): Season {
  const scored = rounds.map((round) => scoreRound(round, rules, classesBy));
  // A copy, since drivers missing from the list are added to it below.
  const cars = new Map(listed);
  const people = new Map(
    [...listed.values()].flatMap(({ drivers }) => drivers.map((one) => [one.custId, one])),
  );
  for (const { result } of scored.flat())
    for (const person of result.drivers) {
      people.set(person.custId, person);
      // A listed driver keeps the car of the list whatever he drove. For others each later round
      // overwrites the car, so the last one stays.
      if (!listed.has(person.custId)) cars.set(person.custId, result.car);
    }

  const drivers = [...cars].flatMap(([custId, car]): Score[] => {
    const person = people.get(custId);
    if (!person || outside.has(custId)) return [];
    // One entry for each round, undefined where he didn't drive, so a missed round counts as 0
    // points and can be dropped like a bad one.
    const own = scored.map((round) =>
      round.find(({ result }) => result.drivers.some((one) => one.custId === custId)),
    );
    const { bonuses, dsqRounds } = rules.dropExempt ?? {};
    const isKept = (one: Scored | undefined) => dsqRounds === true && one?.result.isOut === true;
    // What the drops can't touch, round by round. An exempt disqualification is worth 0 but is
    // left out of `rest`, so it can't use up a drop. With `bonuses`, a round of 26 with 1 for pole
    // keeps 1 and puts 25 up for dropping.
    const kept = own.map((one) => (isKept(one) ? (one?.points ?? 0) : bonuses ? (one?.bonus ?? 0) : 0));
    const rest = own.flatMap((one, at) => (isKept(one) ? [] : (one?.points ?? 0) - (kept[at] ?? 0)));
    // Nothing is dropped until there are more rounds than drops: with `dropWorst` 2, two rounds
    // both count, and of three only the best does.
    const drops = rounds.length > rules.dropWorst ? rules.dropWorst : 0;
    // Ascending, so the slice cuts off the worst: 25, 0 and 18 with one drop leave 18 and 25.
    const points = rest.sort((a, b) => a - b).slice(drops);
    const before = earlier.get(custId) ?? { points: 0, wins: 0 };
    const places: number[] = [];
    // Dropped rounds still count here: the drops take points, not places. Disqualifications don't
    // count.
    for (const one of own)
      if (one && !one.result.isOut) places[one.place - 1] = (places[one.place - 1] ?? 0) + 1;
    if (before.wins > 0) places[0] = (places[0] ?? 0) + before.wins;
    const total = exact(sum([...points, ...kept, before.points]));
    // Setting places by index leaves holes; `Array.from` visits them where `map` would skip them,
    // so a lone third place becomes 0, 0, 1.
    return [{ person, car, points: total, places: Array.from(places, (n) => n ?? 0) }];
  });

  const teams = new Map<string, number>();
  for (const round of scored) {
    // One driver in competition is enough for the car to score for its team.
    const inCompetition = round.filter(({ result }) =>
      result.drivers.some(({ custId }) => !outside.has(custId)),
    );
    for (const [team, ofTeam] of Map.groupBy(inCompetition, ({ result }) => teamOf(result))) {
      const best = ofTeam.map(({ forTeam }) => forTeam).sort((a, b) => b - a);
      // The best cars of this round, not of the season; 0 falls through to all of them.
      const counted = sum(best.slice(0, countBest || best.length));
      teams.set(team, exact((teams.get(team) ?? 0) + counted));
    }
  }
  return { drivers, teams };
}

/** The league's, else the one that the simulator has made up for the car. */
const teamOf = ({ car, drivers: [driver] }: Result) => car.team || `Team ${driver?.simName}`;

export function scoreRound(
  { results, multiplier, isRunning = false }: Round,
  rules: PointsRules,
  classesBy: League['classesBy'],
): Scored[] {
  // Grouping keeps the order of the finish inside each class, so the index in a field is the place
  // there. The scores come back class by class, so find them by `result`, not by index.
  const fields = rules.scoreByClass
    ? [...Map.groupBy(results, ({ car }) => car.carClass).values()]
    : [results];
  return fields.flatMap((field) => {
    const ledBy = rules.scoreByClass && classesBy === 'simulator' ? 'ledInClass' : 'led';
    // The limit counts places in the field, and a disqualified car still takes up one of them.
    const eligible = field.filter(({ isOut, bestSec }, at) => {
      return !isOut && bestSec > 0 && (!rules.fastestLapTopN || at < rules.fastestLapTopN);
    });
    // Undefined if nobody is eligible, and then no result matches it. The sort is stable, so of
    // equal laps the better placed one wins.
    const fastest = eligible.toSorted((a, b) => a.bestSec - b.bestSec)[0];
    // Laps led by a disqualified car don't count, so the bonus passes to the next; cars level on
    // the most all get it.
    const mostLed = Math.max(0, ...field.map((result) => (result.isOut ? 0 : result[ledBy])));
    // A share of the laps of the field's first car, not rounded: 75 % of 30 is 22.5, so 22 laps
    // are too few and 23 are enough.
    const needed = isRunning ? 0 : ((field[0]?.laps ?? 0) * (rules.minLapsPct ?? 0)) / 100;
    const byGrid = field.toSorted((a, b) => a.grid - b.grid);
    return field.map((result, at): Scored => {
      const { ended, isOut, laps } = result;
      const isShort = laps < needed;
      const place = at + 1;
      // By class, grid places 4, 9 and 12 become 1, 2 and 3, so each class has its own pole.
      const qualified = rules.scoreByClass ? byGrid.indexOf(result) + 1 : result.grid;
      const bonuses: Partial<Record<BonusKind, number>> = {
        qualifying: rules.qualifyingPoints?.[qualified - 1] ?? 0,
      };
      // An absent car has no laps and would be short, yet it keeps its pole. Qualifying points
      // stand outside this condition and stay in either case.
      if (!(isShort && rules.minLapsNoBonuses) || ended === 'absent') {
        if (qualified === 1) bonuses.pole = rules.polePoints;
        if (ended !== 'absent') {
          if (result === fastest) bonuses.fastestLap = rules.fastestLapPoints;
          if (mostLed > 0 && result[ledBy] === mostLed) bonuses.mostLapsLed = rules.mostLapsLedPoints;
          if (result[ledBy] > 0) bonuses.leadALap = rules.leadALapPoints;
        }
      }
      const forPlace = () => {
        // Comes before `dnfPoints`, so a retired car that is short of laps gets nothing.
        if (ended === 'absent' || isShort) return 0;
        if (ended === 'retired' && rules.dnfPoints !== null) return rules.dnfPoints;
        return rules.positionPoints[place - 1] ?? rules.tailPoints;
      };
      // Adds the place and the given kinds of bonus, and multiplies before rounding.
      const worth = (kinds: readonly BonusKind[]) =>
        isOut ? 0 : exact((forPlace() + sum(kinds.map((kind) => bonuses[kind] ?? 0))) * multiplier);
      const all = Object.keys(bonuses) as BonusKind[];
      return {
        result,
        place,
        points: worth(all),
        bonus: isOut ? 0 : worth(all) - exact(forPlace() * multiplier),
        forTeam: worth(all.filter((kind) => !rules.bonusesNotForTeams?.includes(kind))),
      };
    });
  });
}

/** Below 0: the first is ahead; 0: nothing but the list decides. */
export function compareScores(a: Score, b: Score, { tieBreak }: PointsRules): number {
  // Without any place `findIndex` gives -1, so the sum is 0 and becomes the largest number, behind
  // every real place.
  const best = ({ places }: Score) => places.findIndex(Boolean) + 1 || Number.MAX_SAFE_INTEGER;
  // Once it isn't 0, `||=` leaves it alone, so points come first and each criterion speaks only if
  // all before it were level.
  let difference = b.points - a.points;
  for (const criterion of tieBreak) {
    if (criterion === 'wins') difference ||= (b.places[0] ?? 0) - (a.places[0] ?? 0);
    if (criterion === 'bestFinish') difference ||= best(a) - best(b);
    // The first place where the counts differ decides: 1, 1, 0 goes ahead of 1, 0, 2.
    if (criterion === 'countback')
      for (let at = 0; at < 80; at += 1) difference ||= (b.places[at] ?? 0) - (a.places[at] ?? 0);
  }
  return difference;
}
