// Result tables of the event's sessions, from the simulator's own rows.
import type { ResultRow, RoundResult, SessionResult, SimRaceStats } from '#common/domain/live/raceRecords.ts';
import type { DriverBest } from '#common/domain/live/simState.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { isInCar, whoDrove } from '#common/race/bestLapDriver.ts';
import { isNonRace } from '#common/race/raceStates.ts';
import type { FinishTracker, OfficialRow } from '../derive/finishLine.ts';
import { isHeatEventName, parseSessionName } from '../derive/sessionNames.ts';
import type { RawFrame, RawResultBlock, RawResultRow } from '../types.ts';
import type { EventMemory } from './memory.ts';

export function sessionResultsOf(
  blocks: readonly RawResultBlock[],
  sessionNum: number,
): SessionResult[] | null {
  const results = blocks
    .filter((block) => block.rows.length > 0)
    .map((block) => ({
      sessionNum: block.sessionNum,
      label: labelOf(block),
      kind: block.kind,
      ...(block.warmup && { warmup: true }),
      current: block.sessionNum === sessionNum,
      rows: resultRows(block),
    }));
  return results.length > 0 ? results : null;
}

/** Null unless the event has heats. Rows that the simulator dropped meanwhile are taken from `before`. */
export function roundResultsOf(
  blocks: readonly RawResultBlock[],
  sessionNum: number,
  before: readonly RoundResult[] | null,
): RoundResult[] | null {
  if (!blocks.some((block) => isHeatEventName(block.name, block.subType))) return before ? [...before] : null;
  return blocks
    .filter((block) => block.kind === 'race')
    .map((block) => {
      const known = before?.find((round) => round.sessionNum === block.sessionNum);
      return {
        sessionNum: block.sessionNum,
        roundLabel: labelOf(block) || `RACE ${block.sessionNum}`,
        current: block.sessionNum === sessionNum,
        rows: block.rows.length > 0 ? resultRows(block) : (known?.rows ?? []),
      };
    });
}

/** Of a session that has ended. */
export function homeTimesOf({ finished }: FinishTracker): ReadonlyMap<number, number> {
  const seen = [...finished].filter(([, { isUnseen }]) => !isUnseen);
  return new Map(seen.map(([carIdx, { t }]) => [carIdx, t]));
}

/** The same: the simulator's rows only know who has left it, not who was given up in his box. */
export function retiredIn({ winner, snapshot, finished }: FinishTracker): ReadonlySet<number> {
  const out = [...snapshot].filter(([carIdx, { retired }]) => retired && !finished.has(carIdx));
  return new Set(winner ? out.map(([carIdx]) => carIdx) : []);
}

/** Rows of earlier sessions with what was seen of their end. */
export function withFinishes<Block extends { sessionNum: number; rows: ResultRow[] }>(
  blocks: Block[] | null,
  known: Pick<EventMemory, 'homeAt' | 'retired'>,
): Block[] | null {
  if (!blocks || known.homeAt.size === 0) return blocks;
  return blocks.map((block) => {
    const homeAt = known.homeAt.get(block.sessionNum);
    const retired = known.retired.get(block.sessionNum);
    if (!homeAt?.size && !retired?.size) return block;
    const rows = block.rows.map((row) => {
      const homeAtSec = homeAt?.get(row.carIdx);
      if (homeAtSec !== undefined) return { ...row, homeAtSec };
      return retired?.has(row.carIdx) ? { ...row, retired: true } : row;
    });
    return { ...block, rows };
  });
}

/** What the finish order reads of the current race's rows, by car index. */
export function officialRowsOf(rows: readonly RawResultRow[]): Map<number, OfficialRow> {
  const leaderLaps = Math.max(0, ...rows.map((row) => row.lapsComplete));
  return new Map(
    rows.map(({ carIdx, position, lapsComplete, timeSec: time }) => [
      carIdx,
      { position, lapsComplete, time, lapsDown: leaderLaps - lapsComplete },
    ]),
  );
}

/** Outside races a row names who drove its lap: the simulator's own ones know who sat in the car last. */
export function withLapDrivers(
  blocks: SessionResult[] | null,
  bestsOf: (sessionNum: number) => readonly DriverBest[] | undefined,
): SessionResult[] | null {
  return (
    blocks &&
    mapSame(blocks, (block) => {
      const bests = Map.groupBy(
        (isNonRace(block.kind) && bestsOf(block.sessionNum)) || [],
        (best) => best.carIdx,
      );
      const rows = mapSame(block.rows, (row) => withLapDriver(row, bests.get(row.carIdx) ?? []));
      return rows === block.rows ? block : { ...block, rows };
    })
  );
}

function withLapDriver(row: ResultRow, bests: readonly DriverBest[]): ResultRow {
  const driven = row.bestLapTimeSec ? whoDrove(row.bestLapTimeSec, bests) : null;
  if (!driven || isInCar(driven, row)) return row;
  const { custId: _, country: _country, ...result } = row;
  const { driverName, custId, country } = driven;
  return { ...result, driverName, ...(custId && { custId }), ...(country && { country }) };
}

/** Undefined when the simulator gives none of the three figures. */
export function simRaceStatsOf(
  stats: RawFrame['simStats'],
  sessionKey: string,
  official: boolean,
): SimRaceStats | undefined {
  if (!stats) return undefined;
  const { leadChanges, cautionFlags, cautionLaps } = stats;
  if (leadChanges === null && cautionFlags === null && cautionLaps === null) return undefined;
  return { sessionKey, leadChanges, cautionFlags, cautionLaps, official };
}

function labelOf(block: RawResultBlock): string {
  return parseSessionName(block.name, block.subType, true) ?? block.name.trim().toUpperCase();
}

/** By the simulator's rows: those of earlier sessions need not be made anew with each change of the running one. */
const madeRows = new WeakMap<readonly RawResultRow[], ResultRow[]>();

function resultRows(block: RawResultBlock): ResultRow[] {
  const rows = madeRows.get(block.rows) ?? makeRows(block);
  madeRows.set(block.rows, rows);
  return rows;
}

function makeRows(block: RawResultBlock): ResultRow[] {
  const leaderLaps = Math.max(0, ...block.rows.map((row) => row.lapsComplete));
  return block.rows.map(({ timeSec, lastSec, bestLapNum: _, ...row }) => {
    if (block.kind !== 'race') return { ...row, lastLapTimeSec: lastSec };
    const lapsDown = leaderLaps - row.lapsComplete;
    const gapToWinnerSec = lapsDown === 0 && timeSec !== null && timeSec >= 0 ? timeSec : null;
    return { ...row, lastLapTimeSec: lastSec, gapToWinnerSec, lapsDown };
  });
}
