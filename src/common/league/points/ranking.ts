// Puts drivers, teams and cars in the order of a table and gives them their ranks.
import { exactPoints } from './roundScore.ts';
import type { ChampionshipEntry, DriverStandingsRow, StandingsStage, TieBreak } from './types.ts';

/** What a season came to for one driver. */
export interface SeasonTotals {
  total: number;
  droppedPoints: number;
  roundsCounted: number;
  wins: number;
  /** How often each place was reached; the first entry counts wins. */
  posCounts: number[];
  /** Infinite without a place. */
  bestFinish: number;
}

export interface Ranking<Key> {
  order: Key[];
  ranks: ReadonlyMap<Key, number>;
  /** Those who share their rank. */
  tied: ReadonlySet<Key>;
}

export function rankByTieBreak(
  custIds: readonly number[],
  totals: ReadonlyMap<number, SeasonTotals>,
  tieBreak: readonly TieBreak[],
  compareIds: IdOrder,
): number[] {
  return custIds.toSorted((idA, idB) => {
    const a = totals.get(idA);
    const b = totals.get(idB);
    if (!a || !b) return compareIds(idA, idB);
    let difference = b.total - a.total;
    for (const criterion of tieBreak) difference ||= compareBy(criterion, a, b);
    return difference || compareIds(idA, idB);
  });
}

export type IdOrder = (idA: number, idB: number) => number;

/**
 * The lower id goes first. Ids of entries that the simulator doesn't know are made from the car's number, and negative:
 * 7 goes before 8. It still does when a race has told their drivers' real ids, or equal drivers would change places.
 */
export function idOrder(entries: readonly ChampionshipEntry[]): IdOrder {
  const firstIds = new Map(entries.map(({ custId, firstId }) => [custId, firstId]));
  return (idA, idB) => {
    const [a, b] = [firstIds.get(idA) ?? idA, firstIds.get(idB) ?? idB];
    return a < 0 && b < 0 ? b - a : a - b;
  };
}

function compareBy(criterion: TieBreak, a: SeasonTotals, b: SeasonTotals): number {
  if (criterion === 'wins') return b.wins - a.wins;
  // Two drivers without a place: infinity less infinity is no number.
  if (criterion === 'bestFinish') return a.bestFinish === b.bestFinish ? 0 : a.bestFinish - b.bestFinish;
  if (criterion === 'countback') {
    const places = Math.max(a.posCounts.length, b.posCounts.length);
    for (let place = 0; place < places; place++) {
      const difference = (b.posCounts[place] ?? 0) - (a.posCounts[place] ?? 0);
      if (difference) return difference;
    }
  }
  return 0;
}

/** The places that a league fixed by hand. */
export function declaredPositions(entries: readonly ChampionshipEntry[]): ReadonlyMap<number, number> {
  const positions = new Map<number, number>();
  for (const { custId, declaredPosition } of entries)
    if (declaredPosition !== undefined && Number.isInteger(declaredPosition) && declaredPosition >= 1)
      positions.set(custId, declaredPosition);
  return positions;
}

/** A driver without a declared place keeps the one earned; of two on one place the better season goes first. */
export function declaredOrder(custIds: readonly number[], declared: ReadonlyMap<number, number>): number[] {
  if (!declared.size) return [...custIds];
  return custIds
    .map((custId, index) => ({ custId, index, key: declared.get(custId) ?? index + 1 }))
    .sort((a, b) => a.key - b.key || a.index - b.index)
    .map(({ custId }) => custId);
}

/** Ranks 1, 2, 3. Given `sharedTotal`, those with equal totals share a rank: 1, 2, 2, 4. */
export function rankInOrder<Key>(order: Key[], sharedTotal?: (key: Key) => number): Ranking<Key> {
  const ranks = new Map<Key, number>();
  const tied = new Set<Key>();
  order.forEach((key, index) => {
    const previous = order[index - 1];
    if (sharedTotal && previous !== undefined && sharedTotal(previous) === sharedTotal(key)) {
      ranks.set(key, ranks.get(previous) ?? index);
      tied.add(previous).add(key);
    } else ranks.set(key, index + 1);
  });
  return { order, ranks, tied };
}

/** Places won by the race that is being run. Nobody climbs or falls before they have points. */
export function moverShown({
  moverDelta,
  confirmedPoints,
}: Pick<DriverStandingsRow, 'moverDelta' | 'confirmedPoints'>): number {
  return confirmedPoints > 0 ? moverDelta : 0;
}

/** What the race that is being run adds. */
export function racePoints({
  racePoints: given,
  projectedPoints,
  confirmedPoints,
}: Pick<DriverStandingsRow, 'racePoints' | 'projectedPoints' | 'confirmedPoints'>): number {
  return given ?? exactPoints(projectedPoints - confirmedPoints);
}

/** Whether there is a playoff, also once it is decided: a season without one is complete some day, too. */
export function hasPlayoff({ phase, currentStage }: Pick<StandingsStage, 'phase' | 'currentStage'>): boolean {
  return phase === 'playoff' || currentStage !== null;
}

/** Whoever didn't get into the playoff: its table has none of his season's points, and nought would be untrue. */
export function missedPlayoff(
  { eliminated }: Pick<DriverStandingsRow, 'eliminated'>,
  points: unknown,
): boolean {
  return eliminated && points === 0;
}

/** Puts rows as the table has them without the race that is being run. */
export function byPlaceBeforeRace(
  { beforeRace: a }: Pick<DriverStandingsRow, 'beforeRace'>,
  { beforeRace: b }: Pick<DriverStandingsRow, 'beforeRace'>,
): number {
  return (a?.index ?? 0) - (b?.index ?? 0);
}
