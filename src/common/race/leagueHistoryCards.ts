// What the cards about a league's past races and its championship show; null while there is nothing.
import type {
  ChampionshipPayload,
  LeagueHistory,
  LeagueHistoryResult,
  SessionPayload,
} from '../domain/live/payloads.ts';
import type { NorvaneHistorySettings } from '../domain/scene/norvane/history.ts';
import { moverShown } from '../league/points/ranking.ts';
import { exactPoints } from '../league/points/roundScore.ts';
import { standingsOnAir } from '../league/points/standingsOnAir.ts';
import { oncePer } from '../lib/oncePer.ts';
import { formatLapTime } from '../lib/timeText.ts';
import type { BattlePair } from './battles.ts';
import {
  type CareerRecord,
  careerStats,
  type FormResult,
  type HeadToHeadRecord,
  headToHeadStats,
  isFinisher,
  type LastHereRecord,
  lastHereStats,
} from './leagueHistoryStats.ts';

/**
 * Null and undefined both mean that there is no history, so the functions here can be called
 * before one has arrived.
 */
type History = LeagueHistory | null | undefined;

/** Customer ids. */
export type DriverPair = readonly [a: number, b: number];

/**
 * One line of the championship table, already reduced to the points that are being shown.
 */
export interface ChampionshipCardRow {
  rank: number;
  custId: number;
  name: string;
  carNumber: string;
  team: string;
  points: number;
  /** Of a playoff. */
  eliminated: boolean;
  /** Points behind the leader or the row above; null for the first row, and for whoever is out of a playoff. */
  gap: number | null;
  wins: number;
  /** Places gained by the race being run. */
  mover: number;
}

export interface ChampionshipCard {
  name: string;
  /**
   * True when the rows carry projected points; otherwise they carry the confirmed ones and each
   * mover is 0.
   */
  projected: boolean;
  rows: ChampionshipCardRow[];
}

/**
 * As a type guard it lets the callers below go on without null checks. A history that is switched
 * off, or that lacks either races or results, counts as no history.
 */
export function historyUsable(history: History): history is LeagueHistory {
  return !!history && history.status !== 'off' && history.races.length > 0 && history.results.length > 0;
}

export function lastHereModel(
  history: History,
  track: Pick<SessionPayload, 'trackName' | 'trackId'> | null | undefined,
  { lastHere }: NorvaneHistorySettings,
): LastHereRecord | null {
  // Even a usable history can end in null here, as lastHereStats answers null when no visit
  // matches the track and the seasons.
  if (!historyUsable(history) || !track) return null;
  return lastHereStats(history, track, lastHere.races, lastHere.seasons);
}

export function careerModel(
  history: History,
  custId: number | null | undefined,
  { career }: NorvaneHistorySettings,
): CareerRecord | null {
  // An id of 0 or below stands for no driver, like null, and is turned away before any result is
  // looked up.
  if (!historyUsable(history) || !custId || custId <= 0) return null;
  return careerStats(history, custId, career.seasons);
}

export function headToHeadModel(
  history: History,
  pair: DriverPair | null,
  { headToHead }: NorvaneHistorySettings,
): HeadToHeadRecord | null {
  if (!historyUsable(history) || !pair) return null;
  // The order of the pair is kept: its first driver becomes `a` of the record and its second `b`.
  return headToHeadStats(history, ...pair, headToHead.seasons);
}

/** The two drivers that the operator picked, or those of the battle. */
export function headToHeadPair(
  { headToHead }: NorvaneHistorySettings,
  battle: BattlePair | null,
): DriverPair | null {
  const { pair, a, b } = headToHead;
  // An incomplete pick, or the same driver twice, gives null and doesn't fall back to the battle.
  if (pair === 'pick') return a !== null && b !== null && a !== b ? [a, b] : null;
  if (!battle) return null;
  const { leader, chaser } = battle;
  // Both ids must be positive, since the history is searched by them. The leader of the battle
  // becomes `a`.
  return leader.custId > 0 && chaser.custId > 0 ? [leader.custId, chaser.custId] : null;
}

export function championshipModel(
  standings: ChampionshipPayload['standings'] | undefined,
  { championship: { rows, gapTo } }: NorvaneHistorySettings,
): ChampionshipCard | null {
  // Covers both missing standings and an empty list of drivers.
  if (!standings?.drivers.length) return null;
  const { name, projected, drivers } = standingsOnAir(standings);
  // Rows keep the order that standingsOnAir gives; nothing is sorted here. The points are chosen
  // once, so that a row and the one it is compared with use the same kind.
  const shown = drivers
    .slice(0, rows)
    .map((driver) => ({ driver, points: projected ? driver.projectedPoints : driver.confirmedPoints }));
  return {
    name,
    projected,
    rows: shown.map(({ driver, points }, index) => {
      // With 120, 110 and 95 points the gaps are null, 10 and 25 to the leader, or null, 10 and 15
      // to the row above. Without a reference the gap is null, and a row with more points than its
      // reference gets 0 instead of a negative gap.
      const reference =
        index > 0 && !driver.eliminated ? shown[gapTo === 'leader' ? 0 : index - 1] : undefined;
      return {
        rank: driver.rank,
        custId: driver.custId,
        name: driver.displayName,
        carNumber: driver.carNumber,
        team: driver.team,
        points,
        eliminated: driver.eliminated,
        gap: reference ? Math.max(0, exactPoints(reference.points - points)) : null,
        wins: driver.wins,
        mover: projected ? moverShown(driver) : 0,
      };
    }),
  };
}

/** "1:23.456", "29.630" */
export function historyLapText(ms: number): string {
  // The history holds milliseconds while the formatter takes seconds: 83456 becomes 83.456.
  return formatLapTime(ms / 1000);
}

/** "P4", or how the race ended instead: "DNF". */
export function historyStatusText(result: FormResult): string {
  // Only the status "running" yields a place; a retired driver shows his status even though his
  // result has a finish, too.
  return isFinisher(result) ? `P${result.finish}` : result.status.toUpperCase();
}

export function historyFinishText({ finish }: Pick<FormResult, 'finish'>): string {
  // Looks at the place alone, so a caller who cares how the race ended needs historyStatusText.
  return finish === 1 ? 'WINNER' : `P${finish}`;
}

/** With which number and team the driver raced last. */
export function lastEntryOf(
  history: History,
  custId: number,
): Pick<LeagueHistoryResult, 'carNumber' | 'team'> | null {
  const latest = history && latestResults(history).get(custId);
  return latest ? { carNumber: latest.carNumber, team: latest.team } : null;
}

/**
 * Sorting by race first matters, because a later entry replaces an earlier one under the same id:
 * of races 2, 5 and 7 the result of 7 remains. The sort works on a copy and leaves the history's
 * own order alone.
 */
const latestResults = oncePer(
  ({ results }: LeagueHistory) =>
    new Map(results.toSorted((a, b) => a.race - b.race).map((result) => [result.custId, result])),
);

/** The customer ids of the drivers with the most results. */
export function mostFrequentDrivers(history: History, count: number): number[] {
  // Every result counts, also one of a driver who didn't start. Without a history the answer is an
  // empty list.
  const races = Map.groupBy(history?.results ?? [], (result) => result.custId);
  // Equal counts are settled by the lower id, which keeps the choice the same from call to call.
  return [...races]
    .sort(([idA, a], [idB, b]) => b.length - a.length || idA - idB)
    .slice(0, count)
    .map(([custId]) => custId);
}
