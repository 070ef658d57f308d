// The bests of a session as they are kept over a restart, and those of practice as references for qualifying.
import isEqual from 'fast-deep-equal';
import type { Splits } from './lapTracker.ts';
import type { BestLap, TimingModel } from './timingModel.ts';
import { fasterSplits } from './verdicts.ts';

/** Where a session's sector times belong. */
export interface SectorLayout {
  trackId: number;
  /** The start of each sector as a fraction of the lap. */
  bounds: readonly number[];
}

export interface SessionBests extends SectorLayout {
  key: string;
  sectors: number;
  /** Of the save. */
  sessionTime: number;
  /** By class id. */
  classBest: [number, Splits][];
  /** By driver, as all that follow. */
  pbSplits: [string, Splits][];
  bestLap: [string, BestLap][];
  /** `changedAt` is null where the time never changed. */
  sim: [string, { value: number | null; changedAt: number | null }][];
}

export interface PracticeBests extends SectorLayout {
  eventKey: string;
  /** The last session that is in it. */
  sessionNum: number;
  /** By class id. */
  classBest: [number, Splits][];
}

export function isSameLayout(one: SectorLayout, other: SectorLayout): boolean {
  return one.trackId === other.trackId && isEqual(one.bounds, other.bounds);
}

/** A copy: the model goes on. */
export function bestsOf(
  { sectors, classBest, pbSplits, bestLap, simSeen }: TimingModel,
  session: Pick<SessionBests, 'key' | 'trackId' | 'bounds' | 'sessionTime'>,
): SessionBests {
  return structuredClone({
    ...session,
    sectors,
    classBest: [...classBest],
    pbSplits: [...pbSplits],
    bestLap: [...bestLap],
    sim: [...simSeen].map(([key, { value, changedAt }]) => [
      key,
      { value, changedAt: changedAt === -Infinity ? null : changedAt },
    ]),
  });
}

export function restoreBests(model: TimingModel, bests: SessionBests): void {
  const { sectors, classBest, pbSplits, bestLap, sim } = structuredClone(bests);
  model.sectors = sectors;
  model.classBest = new Map(classBest);
  model.pbSplits = new Map(pbSplits);
  model.bestLap = new Map(bestLap);
  model.simSeen = new Map(
    sim.map(([key, { value, changedAt }]) => [key, { value, changedAt: changedAt ?? -Infinity }]),
  );
  model.bestsRev += 1;
}

/** Adds a session to the event's earlier ones, unless its sectors are others. */
export function mergePractice(before: PracticeBests | undefined, next: PracticeBests): PracticeBests {
  if (before?.eventKey !== next.eventKey) return next;
  const sessionNum = Math.max(before.sessionNum, next.sessionNum);
  if (!isSameLayout(before, next)) return { ...next, sessionNum };
  const merged = new Map(before.classBest);
  for (const [classId, splits] of next.classBest)
    merged.set(classId, fasterSplits(merged.get(classId), splits));
  return { ...next, sessionNum, classBest: [...merged] };
}
