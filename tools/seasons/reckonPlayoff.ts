// A playoff as its steward reckons it, from the seeds of the season to its champion.
import type { PlayoffRules, PointsRules } from '#common/league/points/types.ts';
import type { League, Person } from './randomLeague.ts';
import { compareScores, type Earlier, type Round, reckonSeason, type Score, scoreRound } from './reckon.ts';

export interface Playoff {
  readonly phase: 'playoff' | 'complete';
  /**
   * How many get through the stage last reached; 1 once the playoff is over.
   */
  readonly cutLine: number;
  /** From the top of the table. */
  readonly rows: readonly { readonly score: Score; readonly points: number; readonly isOut: boolean }[];
}

/** Below 0: the first goes before the second where nothing else decides. */
export type CompareEntries = (a: Person, b: Person) => number;

const exact = (points: number) => Math.round(points * 1e6) / 1e6;

/** The stage of the next race: each race is a round. Null in the regular season. */
export function nextStage({ cutoffAfterRound, stages }: PlayoffRules, raced: number): number | null {
  // With a cutoff of 2 and stages of 1 and 2 rounds, 2 raced leaves 0 and gives stage 0; 3 raced
  // leaves 1 and gives stage 1.
  let left = raced - cutoffAfterRound;
  if (left < 0) return null;
  // Uses up `left` stage by stage and stops at the one that contains the next race, so the order
  // of the stages matters.
  const at = stages.findIndex(({ roundCount }) => {
    left -= roundCount;
    return left < 0;
  });
  // Past the planned rounds, further races belong to the last stage.
  return at < 0 ? stages.length - 1 : at;
}

/** Null until its first race. */
export function reckonPlayoff(
  rounds: readonly Round[],
  rules: PointsRules,
  playoff: PlayoffRules,
  league: League,
  options: { earlier: ReadonlyMap<number, Earlier>; compareEntries: CompareEntries },
): Playoff | null {
  const { stages, playoffSize, seedBasePoints, seedBonusPerWin, winAdvances } = playoff;
  const { compareEntries } = options;
  // `typeof` and not truthiness, as the first stage is 0.
  if (rounds.every(({ stage }) => typeof stage !== 'number')) return null;
  const regular = reckonSeason(
    rounds.filter(({ stage }) => typeof stage !== 'number'),
    rules,
    league,
    options,
  );
  // Seeding rests on the regular season alone, so these scores replace those of the whole season
  // below.
  const known = new Map(regular.drivers.map((score) => [score.person.custId, score]));
  // The whole season is reckoned for its people: somebody who first drives in the playoff still
  // gets a row, with 0 points and no places.
  const season = reckonSeason(rounds, rules, league, options)
    .drivers.map((score) => known.get(score.person.custId) ?? { ...score, points: 0, places: [] })
    .sort((a, b) => compareScores(a, b, rules) || compareEntries(a.person, b.person));

  const seeds = season.slice(0, playoffSize);
  // With a base of 2000 and 5 for a win, three wins start at 2015. Wins brought along from
  // elsewhere count too.
  const base = (seed: Score) => seedBasePoints + seedBonusPerWin * (seed.places[0] ?? 0);
  // Keyed by the `Score` objects themselves, as are `alive`, `out` and `winners`; copying a score
  // on the way would lose its points.
  const points = new Map(seeds.map((seed) => [seed, base(seed)]));
  const best = (some: readonly Score[]) =>
    some.toSorted(
      (a, b) => (points.get(b) ?? 0) - (points.get(a) ?? 0) || compareEntries(a.person, b.person),
    );
  let alive = [...seeds];
  /** Those who came furthest first. */
  const out: Score[] = [];
  let cutLine = 0;
  let isOver = false;
  for (const [at, { roundCount, advanceCount, resetToBase }] of stages.entries()) {
    const races = rounds.filter(({ stage }) => stage === at);
    // Stops before the cut line and the points are touched, so between two stages the table still
    // shows those of the stage just finished.
    if (at > 0 && races.length === 0) break;
    cutLine = advanceCount;
    // Only those still in are reset; whoever is out keeps the points he left with. The first stage
    // needs no reset, as it starts from the base.
    if (at > 0 && resetToBase) for (const seed of alive) points.set(seed, base(seed));
    const winners = new Set<Score>();
    for (const race of races) {
      const scored = scoreRound(race, rules, league.classesBy);
      const [first] = race.results;
      for (const seed of alive) {
        const isHis = ({ drivers }: (typeof race.results)[number]) =>
          drivers.some(({ custId }) => custId === seed.person.custId);
        // Whoever missed the race gets 0. Playoff races have no drops.
        const own = scored.find(({ result }) => isHis(result))?.points ?? 0;
        points.set(seed, exact((points.get(seed) ?? 0) + own));
        // The winner of the whole race, even when points go by class; each driver of his car
        // counts as a winner.
        if (first && !first.isOut && isHis(first)) winners.add(seed);
      }
    }
    // Nobody is cut before the stage has all its races.
    if (races.length < roundCount) break;
    if (at === stages.length - 1) {
      isOver = true;
      break;
    }
    // All winners go through, even if there are more than `advanceCount`. The rest is filled up by
    // points: with 2 to advance and a win for the fourth, he and the leader go on.
    const through = winAdvances ? alive.filter((seed) => winners.has(seed)) : [];
    for (const seed of best(alive))
      if (through.length < advanceCount && !through.includes(seed)) through.push(seed);
    // In front of those cut earlier, so that a later exit ranks higher.
    out.unshift(...best(alive.filter((seed) => !through.includes(seed))));
    alive = through;
  }
  const others = season.slice(playoffSize);
  return {
    phase: isOver ? 'complete' : 'playoff',
    cutLine: isOver ? 1 : cutLine,
    rows: [
      ...best(alive).map((score) => ({ score, points: points.get(score) ?? 0, isOut: false })),
      ...out.map((score) => ({ score, points: points.get(score) ?? 0, isOut: true })),
      ...others.map((score) => ({ score, points: 0, isOut: true })),
    ],
  };
}
