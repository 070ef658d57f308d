// The table of a season that is scored round by round, without a playoff.
import { driverIdentities, standingsDrivers } from './driverRows.ts';
import { declaredOrder, declaredPositions, idOrder, rankByTieBreak, rankInOrder } from './ranking.ts';
import { aboveCutIn } from './rowAtCut.ts';
import { seasonFigures, totalsWithDrops } from './seasonTotals.ts';
import { sideTables } from './sideTables.ts';
import type {
  ChampionshipConfig,
  ChampionshipRound,
  DriverStandingsRow,
  LiveCars,
  OutsideStats,
  StandingsTable,
} from './types.ts';

/**
 * Scores the season with tableOf for the stored rounds and, while a race is on, a second time with
 * that race appended. Rows follow the projected order and carry the figures of both tables;
 * without a live round the two are one and the same.
 */
export function buildStandings(
  config: ChampionshipConfig,
  rounds: readonly ChampionshipRound[],
  liveRound: ChampionshipRound | null,
  liveCars: LiveCars,
): StandingsTable {
  const { points: rules } = config;
  const isProjected = liveRound !== null;
  const withLive = liveRound ? [...rounds, liveRound] : rounds;
  // Whoever drives his first race now has no place before it.
  const drivers = standingsDrivers(config, rounds);
  // The projected table must list newcomers, too, so it has its own set of drivers.
  const withNew = standingsDrivers(config, withLive);
  const identityOf = driverIdentities(config, withLive, liveCars);
  const declared = declaredPositions(config.entries);
  const compareIds = idOrder(config.entries);
  const outsideStats = new Map(
    config.entries.flatMap(({ custId, stats }): [number, OutsideStats][] => (stats ? [[custId, stats]] : [])),
  );

  // Declared positions are applied after the tie-break and so have the last word on the order;
  // ranks are given out once that order stands.
  function tableOf(custIds: readonly number[], counted: readonly ChampionshipRound[]) {
    const totals = totalsWithDrops(custIds, counted, rules, outsideStats);
    const order = declaredOrder(rankByTieBreak(custIds, totals, rules.tieBreak, compareIds), declared);
    const pointsOf = (custId: number) => totals.get(custId)?.total ?? 0;
    // A declared position separates drivers whom points leave level, so ranks are shared just when
    // nobody has one.
    const sharesRanks = rules.sharedTies && declared.size === 0;
    return { totals, pointsOf, ...rankInOrder(order, sharesRanks ? pointsOf : undefined) };
  }
  const confirmed = tableOf(drivers, rounds);
  const projected = isProjected ? tableOf(withNew, withLive) : confirmed;

  // Positions counted from 0 in the confirmed order. A driver who is missing here gets the length
  // of that order, which puts him behind everybody.
  const places = new Map(confirmed.order.map((custId, index) => [custId, index]));
  const cutLine = cutLineOf(config);
  const isAboveCut = aboveCutIn(projected.order.map(projected.pointsOf), cutLine);
  const rows = projected.order.map((custId): DriverStandingsRow => {
    // A rank of 0 means that the driver had no place before this race, and his moverDelta then
    // stays 0. Otherwise a climb from 5th to 3rd gives 5 - 3 = 2, and a loss is negative.
    const confirmedRank = confirmed.ranks.get(custId) ?? 0;
    const rank = projected.ranks.get(custId) ?? 0;
    return {
      rank,
      ...identityOf(custId),
      confirmedPoints: confirmed.pointsOf(custId),
      projectedPoints: projected.pointsOf(custId),
      confirmedRank,
      projectedRank: rank,
      moverDelta: confirmedRank > 0 ? confirmedRank - rank : 0,
      ...seasonFigures(projected.totals.get(custId)),
      ...(isProjected && {
        beforeRace: {
          ...seasonFigures(confirmed.totals.get(custId)),
          index: places.get(custId) ?? confirmed.order.length,
        },
      }),
      aboveCut: isAboveCut(rank),
      advancing: null,
      eliminated: false,
      ...(projected.tied.has(custId) && { tied: true }),
    };
  });

  return {
    name: config.name,
    phase: 'regular',
    currentStage: null,
    currentStageLabel: null,
    cutLine,
    projected: isProjected,
    drivers: rows,
    ...sideTables(config, rounds, withLive),
  };
}

/**
 * A qualifyTop above 0 goes before the playoff: 10 with a playoff of 16 draws the line at 10. Null
 * means no line, also for an enabled playoff with a size of 0.
 */
function cutLineOf({ qualifyTop = 0, playoff }: ChampionshipConfig): number | null {
  if (qualifyTop > 0) return qualifyTop;
  return playoff.enabled && playoff.playoffSize > 0 ? playoff.playoffSize : null;
}
