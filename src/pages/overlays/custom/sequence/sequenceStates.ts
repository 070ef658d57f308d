// Which elements a sequence shows at a moment, and when that changes next. All times in ms from its start.
import type { GraphicSequence } from '#common/document/format/document.ts';
import type { PlannedStep, SequencePlan } from '#common/document/sequence.ts';

/** Where several steps have the same element: whoever comes is stronger than whoever goes. */
const phases = ['entering', 'shown', 'exiting'] as const;
export type SequencePhase = (typeof phases)[number];

/** Elements that aren't to be seen are left out. */
export function sequenceStates(plan: SequencePlan, elapsedMs: number): ReadonlyMap<string, SequencePhase> {
  const isOver = !plan.loop && plan.totalMs > 0 && elapsedMs >= plan.totalMs;
  const time = elapsedMs - cycleStart(plan, elapsedMs);
  const states = new Map<string, SequencePhase>();
  for (const step of plan.steps) {
    const phase = isOver ? (step.stay ? 'shown' : null) : phaseOf(step, time, plan.loop);
    if (!phase) continue;
    for (const id of step.elementIds) {
      const other = states.get(id);
      if (!other || phases.indexOf(phase) < phases.indexOf(other)) states.set(id, phase);
    }
  }
  return states;
}

function phaseOf(step: PlannedStep, time: number, loops: boolean): SequencePhase | null {
  if (time < step.startMs) return null;
  if (time < step.shownMs) return 'entering';
  if (time < step.exitMs) return 'shown';
  if (time < step.endMs) return 'exiting';
  return step.stay && !loops ? 'shown' : null;
}

/** Null when nothing changes any more. */
export function nextSequenceBoundary(plan: SequencePlan, elapsedMs: number): number | null {
  const { steps, totalMs, loop, loopGapMs } = plan;
  const elapsed = Math.max(0, elapsedMs);
  if (steps.length === 0 || totalMs <= 0 || (!loop && elapsed >= totalMs)) return null;
  const start = cycleStart(plan, elapsed);
  const moments = steps.flatMap((step) => [step.startMs, step.shownMs, step.exitMs, step.endMs]);
  const end = loop ? totalMs + loopGapMs : totalMs;
  return start + Math.min(...[...moments, end].filter((moment) => moment > elapsed - start));
}

function cycleStart({ loop, totalMs, loopGapMs }: SequencePlan, elapsedMs: number): number {
  const period = totalMs + loopGapMs;
  return loop && period > 0 ? Math.floor(elapsedMs / period) * period : 0;
}

export interface SequenceParts {
  readonly elementIds: ReadonlySet<string>;
  readonly groupIds: ReadonlySet<string>;
  readonly sessionTriggerIds: ReadonlySet<string>;
}

/** For editors, when something was deleted: the same sequence while all of it is still there, none without a step. */
export function pruneSequenceTargets(
  sequence: GraphicSequence | undefined,
  { elementIds, groupIds, sessionTriggerIds }: SequenceParts,
): GraphicSequence | undefined {
  if (!sequence?.steps) return sequence;
  const steps = sequence.steps.flatMap((step) => {
    const targets = step.targets.filter((target) => elementIds.has(target) || groupIds.has(target));
    if (targets.length === step.targets.length) return [step];
    return targets.length > 0 ? [{ ...step, targets }] : [];
  });
  const { startOn, ...rest } = sequence;
  const isStale = typeof startOn === 'object' && !sessionTriggerIds.has(startOn.trigger);
  const isSame =
    steps.length === sequence.steps.length && steps.every((step, at) => step === sequence.steps[at]);
  if (isSame && !isStale) return sequence;
  return steps.length > 0 ? { ...rest, steps, ...(startOn && !isStale && { startOn }) } : undefined;
}
