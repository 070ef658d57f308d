// The bar that fills with the race: under which flag its laps were run, and where its stages end.
import type { LapRun, StageResult } from '#common/domain/live/raceRecords.ts';
import { clamp } from '#common/lib/clamp.ts';

export interface ProgressSegment {
  /** "live": the laps since the flag last changed; "unknown": before anybody counted. */
  readonly kind: 'unknown' | 'caution' | 'green' | 'live';
  /** Of the whole distance. */
  readonly pct: number;
  readonly liveKind?: 'caution' | 'green';
}

export interface ProgressBar {
  readonly segments: readonly ProgressSegment[];
  /** Ends of stages, per cent. */
  readonly ticks: readonly number[];
}

interface Progress {
  readonly totalLaps: number | null;
  readonly leaderLap: number;
  /** How much of it he has run, 0 to 1. */
  readonly lapShare: number;
  readonly countedFromLap?: number;
  readonly lapRuns?: readonly LapRun[];
  readonly liveKind: 'caution' | 'green';
  readonly boundaries: readonly number[];
}

export function pylonProgressSegments(race: Progress): ProgressBar {
  const { totalLaps, countedFromLap = 1, lapRuns, liveKind } = race;
  if (!totalLaps || !(totalLaps > 0)) return { segments: [], ticks: [] };
  const lapPct = 100 / totalLaps;
  // On the grid, behind the line, he has nearly a lap to go to where it begins.
  const run = race.leaderLap < 1 ? 0 : race.leaderLap - 1 + clamp(race.lapShare, 0, 1);
  let rest = clamp(run * lapPct, 0, 100);
  const segments: ProgressSegment[] = [];
  const add = (kind: ProgressSegment['kind'], width: number) => {
    const pct = Math.min(width, rest);
    if (pct <= 0) return;
    rest -= pct;
    segments.push(kind === 'live' ? { kind, pct, liveKind } : { kind, pct });
  };
  add('unknown', (countedFromLap - 1) * lapPct);
  for (const { kind, laps } of lapRuns ?? []) add(kind, laps * lapPct);
  add('live', 100);
  const ticks = race.boundaries.map((lap) => lap * lapPct).filter((tick) => tick > 0 && tick < 100);
  return { segments, ticks };
}

export interface StageBox {
  /** Counted from 1. */
  readonly n: number;
  readonly final: boolean;
  /** Both per cent. */
  readonly at: number;
  readonly width: number;
  readonly state: 'done' | 'live' | 'next';
}

/** Sums of shares miss the round figures by a hair. */
const HAIR = 0.000001;

export function pylonStageBoxes({ segments, ticks }: ProgressBar): StageBox[] {
  if (ticks.length === 0) return [];
  const filled = segments.reduce((sum, { pct }) => sum + pct, 0);
  const ends = [...ticks.toSorted((a, b) => a - b), 100];
  return ends.map((end, index) => {
    const at = ends[index - 1] ?? 0;
    const state = filled >= end - HAIR ? 'done' : filled > at ? 'live' : 'next';
    return { n: index + 1, final: end === 100, at, width: end - at, state };
  });
}

/** The number of the car that won the stage; undefined while nobody has. */
export function stageBoxWinner(
  { state, final, at, width }: StageBox,
  totalLaps: number,
  results: readonly StageResult[] | null,
): string | undefined {
  if (state !== 'done' || final) return undefined;
  const endLap = Math.round(((at + width) * totalLaps) / 100);
  const top = results?.find((result) => result.endLap === endLap)?.top;
  const winner = top?.find((finisher) => finisher.position === 1) ?? top?.[0];
  return winner?.carNumber || undefined;
}
