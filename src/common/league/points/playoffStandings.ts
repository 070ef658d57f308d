// The table of a championship that ends in a playoff: seeds race over stages, and after each only the best go on.
import { FIRST_PROVISIONAL_ROUND } from './constants.ts';
import { driverIdentities, standingsDrivers } from './driverRows.ts';
import { type IdOrder, idOrder, rankByTieBreak, rankInOrder } from './ranking.ts';
import { exactPoints, licencePointsOf, scoreRound } from './roundScore.ts';
import { seasonFigures, totalsWithDrops } from './seasonTotals.ts';
import { sideTables } from './sideTables.ts';
import type {
  ChampionshipConfig,
  ChampionshipRound,
  DriverStandingsRow,
  LiveCars,
  StandingsStage,
  StandingsTable,
} from './types.ts';

/**
 * What one pass over the stages came to. `points` has a key for each seed, also for those who are
 * out, so a driver missing from it was not seeded. Each seed is either in `alive` or in
 * `eliminatedAt`.
 */
interface PlayoffWalk {
  points: ReadonlyMap<number, number>;
  alive: ReadonlySet<number>;
  /** The stage after which a seed was out. */
  eliminatedAt: ReadonlyMap<number, number>;
  /**
   * Index into the stages of the last one that was entered. It stays there while the next has no
   * race.
   */
  currentStage: number;
  finished: boolean;
}

/**
 * Seeds come from the confirmed season; then the stages are walked twice, once over the confirmed
 * rounds and once with the running race. The second walk gives the order, the projected points and
 * the state of each row, the first the confirmed points and the place to compare with.
 */
export function buildPlayoffStandings(
  config: ChampionshipConfig,
  rounds: readonly ChampionshipRound[],
  liveRound: ChampionshipRound | null,
  liveCars: LiveCars,
): StandingsTable {
  const { points: rules, playoff } = config;
  const withLive = liveRound ? [...rounds, liveRound] : rounds;
  const compareIds = idOrder(config.entries);
  // Taken with the running race, so that a driver who appears only there has a row, too.
  const drivers = standingsDrivers(config, withLive);
  // Without the running race: seeds and their bonus for wins must not move while cars are on
  // track.
  const season = totalsWithDrops(drivers, rounds.filter(isRegularSeason), rules);
  const seasonOrder = rankByTieBreak(drivers, season, rules.tieBreak, compareIds);
  const seeds = seasonOrder.slice(0, playoff.playoffSize);
  const baseOf = (custId: number) =>
    playoff.seedBasePoints + playoff.seedBonusPerWin * (season.get(custId)?.wins ?? 0);

  const walkOver = (counted: readonly ChampionshipRound[]) => {
    const walk = applyPlayoffStages(config, seeds, baseOf, counted.filter(isPlayoffRound));
    // No shared totals are passed, so ranks run 1, 2, 3 even when seeds are level on points.
    return { walk, ...rankInOrder(playoffOrder(walk, seasonOrder, compareIds)) };
  };
  const confirmed = walkOver(rounds);
  // A running race that belongs to no stage leaves the playoff as confirmed, and nobody moves.
  const projected = liveRound && isPlayoffRound(liveRound) ? walkOver(withLive) : confirmed;

  // Once the last stage is done, the line is drawn under the champion, whatever that stage's
  // `advanceCount` says.
  const stageOf = ({ currentStage, finished }: PlayoffWalk): StandingsStage => {
    const stage = playoff.stages[currentStage];
    return {
      phase: finished ? 'complete' : 'playoff',
      currentStage,
      currentStageLabel: stage?.label ?? null,
      cutLine: finished ? 1 : (stage?.advanceCount ?? null),
    };
  };
  // Drivers without a seed count as eliminated, but `advancing` is null for them: there was
  // nothing to advance from.
  const stateOf = ({ points, alive }: PlayoffWalk, custId: number) => ({
    advancing: points.has(custId) ? alive.has(custId) : null,
    eliminated: !alive.has(custId),
  });
  const stage = stageOf(projected.walk);
  const { cutLine } = stage;
  const identityOf = driverIdentities(config, withLive, liveCars);
  // Who wins the title has won races of the playoff, too.
  const figuresWith = (counted: readonly ChampionshipRound[]) => {
    // Wins and places are counted over season and playoff together, but dropped points are those
    // of the season alone.
    const raced = totalsWithDrops(drivers, counted, rules);
    return (custId: number) => ({
      ...seasonFigures(raced.get(custId), identityOf(custId).stats),
      droppedPoints: season.get(custId)?.droppedPoints ?? 0,
    });
  };
  const figuresBefore = figuresWith(rounds);
  const figuresOf = liveRound ? figuresWith(withLive) : figuresBefore;
  const live = liveRound && scoreRound(liveRound, rules);
  const rows = projected.order.map((custId): DriverStandingsRow => {
    // Positive for a climb: from third to first gives 3 - 1 = 2.
    const confirmedRank = confirmed.ranks.get(custId) ?? 0;
    const rank = projected.ranks.get(custId) ?? 0;
    // The state is the projected one, so a seed can show as out before the race that drops it is
    // over. `beforeRace` keeps the confirmed state next to it.
    const state = stateOf(projected.walk, custId);
    return {
      rank,
      ...identityOf(custId),
      confirmedPoints: confirmed.walk.points.get(custId) ?? 0,
      projectedPoints: projected.walk.points.get(custId) ?? 0,
      confirmedRank,
      projectedRank: rank,
      moverDelta: confirmedRank - rank,
      ...figuresOf(custId),
      ...(live && {
        racePoints: (confirmed.walk.alive.has(custId) && live.get(custId)) || 0,
        beforeRace: {
          ...figuresBefore(custId),
          ...stateOf(confirmed.walk, custId),
          index: confirmedRank - 1,
        },
      }),
      aboveCut: !state.eliminated && (cutLine === null || rank <= cutLine),
      ...state,
    };
  });

  return {
    name: config.name,
    ...stage,
    projected: liveRound !== null,
    ...(liveRound && { beforeRace: stageOf(confirmed.walk) }),
    drivers: rows,
    ...sideTables(config, rounds, withLive),
  };
}

/** A race of a playoff weekend that nobody has confirmed yet must not change who was seeded. */
function isRegularSeason({ seasonRound }: ChampionshipRound): boolean {
  return typeof seasonRound === 'number' && seasonRound < FIRST_PROVISIONAL_ROUND;
}

export function isPlayoffRound({ playoffStage }: ChampionshipRound): boolean {
  // Checked by type, as the first stage is 0 and would fail a test for truth.
  return typeof playoffStage === 'number';
}

/**
 * Goes through the stages in order and stops at the first that is unfinished or not begun. Only
 * seeds still in collect points, and the cut comes after a stage has all its rounds.
 */
export function applyPlayoffStages(
  { playoff, points: rules, entries }: ChampionshipConfig,
  seeds: readonly number[],
  baseOf: (custId: number) => number,
  playoffRounds: readonly ChampionshipRound[],
): PlayoffWalk {
  const points = new Map(seeds.map((custId) => [custId, baseOf(custId)]));
  const alive = new Set(seeds);
  const compareIds = idOrder(entries);
  const eliminatedAt = new Map<number, number>();
  let currentStage = 0;

  for (const [index, stage] of playoff.stages.entries()) {
    const rounds = playoffRounds.filter((round) => round.playoffStage === index);
    // A later stage begins with its first race. Until then the points of the stage before stay on
    // show, such as 150 and 136, instead of falling back to the base.
    if (index > 0 && rounds.length === 0) break;
    currentStage = index;
    // Whoever is out keeps the points of the last stage raced, which later order those eliminated
    // together. Without a reset the survivors carry their points on.
    if (index > 0 && stage.resetToBase) for (const custId of alive) points.set(custId, baseOf(custId));

    const winners = new Set<number>();
    for (const round of rounds) {
      const scores = scoreRound(round, rules);
      const licence = licencePointsOf(round);
      // Places are not closed up for those outside the playoff: second behind a driver who is out
      // still earns the points for second.
      for (const custId of alive) {
        const earned = (scores.get(custId) ?? 0) + (licence.get(custId) ?? 0);
        points.set(custId, exactPoints((points.get(custId) ?? 0) + earned));
      }
      for (const row of round.rows)
        if (row.finishPos === 1 && !row.dsq && alive.has(row.custId)) winners.add(row.custId);
    }

    // Nobody is cut before the stage is complete. Rounds beyond the planned number still count.
    if (rounds.length < stage.roundCount) break;
    // The last stage cuts nobody; its points alone put the finalists in order.
    if (index === playoff.stages.length - 1)
      return { points, alive, eliminatedAt, currentStage, finished: true };

    // Winners take their places first, and there may be more of them than `advanceCount`. With
    // three winners and two places all three go on, and a driver with 159 points but no win is
    // out.
    const advancing = new Set(playoff.winAdvances ? winners : []);
    // Best first, so the places left go to the highest points. The list is a copy, which lets the
    // loop delete from `alive`.
    for (const custId of byPoints(alive, points, compareIds)) {
      if (advancing.size < stage.advanceCount) advancing.add(custId);
      if (advancing.has(custId)) continue;
      alive.delete(custId);
      eliminatedAt.set(custId, index);
    }
  }
  return { points, alive, eliminatedAt, currentStage, finished: false };
}

/** Those still in, then those who came furthest, then the drivers without a seed. */
function playoffOrder(walk: PlayoffWalk, seasonOrder: readonly number[], compareIds: IdOrder): number[] {
  // The second sort is stable, so drivers who went out after the same stage stay in the order of
  // their points. The three groups together hold each driver once.
  const { points, alive, eliminatedAt } = walk;
  const stageOf = (custId: number) => eliminatedAt.get(custId) ?? 0;
  return [
    ...byPoints(alive, points, compareIds),
    ...byPoints(eliminatedAt.keys(), points, compareIds).sort((a, b) => stageOf(b) - stageOf(a)),
    ...seasonOrder.filter((custId) => !points.has(custId)),
  ];
}

function byPoints(
  custIds: Iterable<number>,
  points: ReadonlyMap<number, number>,
  compareIds: IdOrder,
): number[] {
  // Level on points, the order of ids decides, also about who makes the cut.
  return [...custIds].sort((a, b) => (points.get(b) ?? 0) - (points.get(a) ?? 0) || compareIds(a, b));
}
