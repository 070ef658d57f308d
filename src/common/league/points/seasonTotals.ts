// Adds up a season for each driver, without the rounds that the championship drops.
import { sum } from '../../lib/sum.ts';
import { dropCount, dropLowest, wholeDropWorst } from './drops.ts';
import type { SeasonTotals } from './ranking.ts';
import {
  type DropKeepSplit,
  exactPoints,
  licencePointsOf,
  scoreRound,
  scoringPosition,
} from './roundScore.ts';
import type { ChampionshipRound, OutsideStats, PointsRules, RoundRow, SeasonFigures } from './types.ts';

/**
 * Holds a round scored once for everybody, so that driverTotals only looks up its driver instead
 * of scoring the round again.
 */
interface ScoredRound {
  round: ChampionshipRound;
  points: ReadonlyMap<number, number>;
  /**
   * Undefined unless bonuses are to outlive a dropped round.
   */
  split: DropKeepSplit | undefined;
  licence: ReadonlyMap<number, number>;
  /**
   * A list for each driver, since one round can hold several rows of the same custId.
   */
  rows: ReadonlyMap<number, readonly RoundRow[]>;
}

/** `outsideStats`: figures of another scoring service, which count instead of those found here. */
export function totalsWithDrops(
  custIds: readonly number[],
  rounds: readonly ChampionshipRound[],
  rules: PointsRules,
  outsideStats?: ReadonlyMap<number, OutsideStats>,
): Map<number, SeasonTotals> {
  const dropWorst = wholeDropWorst(rules.dropWorst);
  // Without drops, or with bonuses that drop along with the rest, the undivided score is enough.
  const splitting = dropWorst > 0 && rules.dropExempt?.bonuses === true;
  const scored = rounds.map((round): ScoredRound => {
    const split: DropKeepSplit | undefined = splitting ? new Map() : undefined;
    return {
      round,
      points: scoreRound(round, rules, false, split),
      split,
      licence: licencePointsOf(round),
      rows: Map.groupBy(round.rows, (row) => row.custId),
    };
  });
  // Has to leave out the same rounds that driverTotals skips as candidates, or roundsCounted would
  // be wrong.
  const scoredRounds = rounds.filter((round) => !round.pointsOff).length;
  const drops = dropCount(dropWorst, scoredRounds);
  return new Map(
    custIds.map((custId) => [
      custId,
      withOutsideStats(driverTotals(custId, scored, rules, drops, scoredRounds), outsideStats?.get(custId)),
    ]),
  );
}

function driverTotals(
  custId: number,
  rounds: readonly ScoredRound[],
  rules: PointsRules,
  drops: number,
  scoredRounds: number,
): SeasonTotals {
  // Only these scores can be dropped; what goes into `always` counts in full.
  const candidates: number[] = [];
  const always: number[] = [];
  // Index 0 counts wins, index 1 second places and so on. Places never reached may be holes.
  const posCounts: number[] = [];
  for (const { round, points, split, licence, rows } of rounds) {
    // A missed round is a 0 that still becomes a candidate for dropping.
    const score = points.get(custId) ?? 0;
    const driverRows = rows.get(custId) ?? [];
    // Licence points and earlier wins are taken before the check for pointsOff, so they count in
    // such rounds, too.
    always.push(licence.get(custId) ?? 0);
    const earlierWins = sum(driverRows.map((row) => row.earlierWins ?? 0));
    if (earlierWins > 0) posCounts[0] = (posCounts[0] ?? 0) + earlierWins;
    // What is left of such a score, penalties for example, cannot be dropped, and the place is not
    // counted.
    if (round.pointsOff) {
      always.push(score);
      continue;
    }
    const parts = split?.get(custId);
    // Exemption comes before the split: an exempt round keeps its whole score, not just the
    // bonuses. Otherwise parts of 50 and 6 put 50 at risk and keep 6.
    if (isDropExempt(round, rules, wasDisqualified(driverRows[0]))) always.push(score);
    else if (parts) {
      candidates.push(parts.drop);
      always.push(parts.keep);
    } else candidates.push(score);

    // Places count whether or not the round's points are dropped later, so a win stays a win. A
    // place of 0 is no result.
    const result = driverRows.find((row) => !row.dsq);
    const place = result ? scoringPosition(result, rules) : 0;
    if (place > 0) posCounts[place - 1] = (posCounts[place - 1] ?? 0) + 1;
  }
  const { kept, dropped } = dropLowest(candidates, drops);
  // Holes read as undefined and are passed over: with a third place alone this is 2, and
  // bestFinish becomes 3.
  const best = posCounts.findIndex((count) => count > 0);
  // No more rounds are taken off than there were candidates: of 4 scored rounds with 3 exempt and
  // 2 drops, 4 - 1 = 3 count.
  return {
    total: exactPoints(kept + sum(always)),
    droppedPoints: exactPoints(dropped),
    roundsCounted: scoredRounds - Math.min(drops, candidates.length),
    wins: posCounts[0] ?? 0,
    posCounts,
    bestFinish: best < 0 ? Number.POSITIVE_INFINITY : best + 1,
  };
}

export function wasDisqualified(row: RoundRow | undefined): boolean {
  return row?.dsq === true || row?.dsqInRound === true;
}

/** Whether the rules keep a round's score from being dropped. */
export function isDropExempt(round: ChampionshipRound, rules: PointsRules, disqualified: boolean): boolean {
  // The final round is exempt only if both the rules and the round say so. Without dropExempt
  // nothing is.
  const { finalRound, dsqRounds } = rules.dropExempt ?? {};
  return (finalRound === true && round.finalRound === true) || (dsqRounds === true && disqualified);
}

/** The season as a row of the table shows it. */
export function seasonFigures(totals: SeasonTotals | undefined, stats?: OutsideStats): SeasonFigures {
  // Outside figures are not looked at for a driver without totals.
  if (!totals) return { wins: 0, bestFinish: 0, roundsCounted: 0, droppedPoints: 0 };
  const { wins, bestFinish, roundsCounted, droppedPoints } = withOutsideStats(totals, stats);
  // Infinity stands for no finish while totals are compared; the table gets 0 instead.
  return { wins, bestFinish: Number.isFinite(bestFinish) ? bestFinish : 0, roundsCounted, droppedPoints };
}

function withOutsideStats(totals: SeasonTotals, stats: OutsideStats | undefined): SeasonTotals {
  if (!stats) return totals;
  // Each figure is replaced by itself, and an unusable one leaves the counted figure. A 0 is
  // accepted for wins but not for bestFinish, where it is no place. Points and posCounts stay as
  // counted, so wins may differ from posCounts[0].
  return {
    ...totals,
    wins: isCount(stats.wins) ? stats.wins : totals.wins,
    roundsCounted: isCount(stats.roundsCounted) ? stats.roundsCounted : totals.roundsCounted,
    bestFinish: isCount(stats.bestFinish) && stats.bestFinish > 0 ? stats.bestFinish : totals.bestFinish,
  };
}

/**
 * Turns away NaN, infinite and negative figures as well as absent ones.
 */
function isCount(value: number | undefined): value is number {
  return value !== undefined && Number.isFinite(value) && value >= 0;
}
