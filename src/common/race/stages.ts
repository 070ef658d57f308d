// A race in stages: the laps at which they end, and where in them the race is.
import type { SessionPayload } from '../domain/live/payloads.ts';
import type { CautionScheduler } from '../domain/scene/autoRaceControl.ts';
import type { OvalPylon } from '../domain/scene/ovalPylon/section.ts';

type StageCautions = Pick<CautionScheduler['stageCautions'], 'laps' | 'everyNLaps'>;

export interface StagePosition {
  /** Counted from 1. */
  stage: number;
  lapInStage: number;
  /** Null in a final stage without a known distance. */
  stageLen: number | null;
  lapsToStageEnd: number | null;
  isFinalStage: boolean;
}

/** The laps at which stages end, rising; the end of the race is none of them. */
export function stageLaps(
  { stageMode, stageLaps: chosen }: Pick<OvalPylon, 'stageMode' | 'stageLaps'>,
  cautions: StageCautions | null | undefined,
  lapsTotal: number | null,
): number[] {
  const inRace = (lap: number) => Number.isFinite(lap) && lap > 0 && (lapsTotal === null || lap < lapsTotal);
  const plan = stageMode === 'manual' ? chosen : stageMode === 'auto' ? cautionLaps(cautions, lapsTotal) : [];
  return [...new Set(plan.map(Math.round).filter(inRace))].sort((a, b) => a - b);
}

/** Whether stages are planned at all, also while the distance isn't known. */
export function hasStagePlan(
  { stageMode, stageLaps: chosen }: Pick<OvalPylon, 'stageMode' | 'stageLaps'>,
  { laps, everyNLaps }: StageCautions,
): boolean {
  if (stageMode === 'manual') return chosen.length > 0;
  return stageMode === 'auto' && (everyNLaps > 0 || laps.length > 0);
}

/** The plan that the race started with; before that the one of the settings. */
export function stageBoundariesOf(
  session: Pick<SessionPayload, 'stageBoundariesFrozen' | 'sessionLapsTotal' | 'sceneConfig'>,
): readonly number[] {
  if (session.stageBoundariesFrozen?.length) return session.stageBoundariesFrozen;
  if (!session.sceneConfig) return [];
  const { ovalPylon, autoRaceControl } = session.sceneConfig;
  return stageLaps(ovalPylon, autoRaceControl.config.scheduler.stageCautions, session.sessionLapsTotal);
}

/** `lap` is the lap being run: the one that ends a stage still belongs to it. */
export function stagePosition(ends: readonly number[], lap: number, lapsTotal: number | null): StagePosition {
  const running = Math.max(1, lap);
  const done = ends.filter((end) => end < running).length;
  const start = ends[done - 1] ?? 0;
  const end = ends[done] ?? lapsTotal;
  return {
    stage: done + 1,
    lapInStage: running - start,
    stageLen: end === null ? null : end - start,
    lapsToStageEnd: end === null ? null : Math.max(0, end - running),
    isFinalStage: done === ends.length,
  };
}

/** With the lap that is being run; 0 after the finish. Null in a final stage without a known distance. */
export function stageLapsToGo({ stageLen, lapInStage }: StagePosition): number | null {
  return stageLen === null ? null : Math.max(0, stageLen - lapInStage + 1);
}

function cautionLaps(
  cautions: StageCautions | null | undefined,
  lapsTotal: number | null,
): readonly number[] {
  if (!cautions) return [];
  const every = cautions.everyNLaps;
  if (every <= 0) return cautions.laps;
  return Array.from({ length: Math.floor((lapsTotal ?? 0) / every) }, (_, i) => (i + 1) * every);
}
