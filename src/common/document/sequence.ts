// Shows parts of a graphic one after another. The plan is what pages play and what the limit on length counts with.
import { clamp } from '../lib/clamp.ts';
import type { ElementGroup, GraphicSequence } from './format/document.ts';
import type { GraphicElement } from './format/elements.ts';
import { isPartId } from './format/ids.ts';
import { sequenceLimits as limits } from './format/limits.ts';
import type { MotionSpec } from './format/motion.ts';
import {
  areDistinct,
  firstError,
  isBoolean,
  isListOf,
  isOneOf,
  isOptional,
  isRecordOf,
  isWithin,
} from './validate/checks.ts';

/**
 * How long one element moves, any delay included. The planner takes the longest of a step's
 * elements for each side.
 */
export interface ElementTimes {
  readonly enterMs: number;
  readonly exitMs: number;
}

/** All times in ms from the start of the sequence. */
export interface PlannedStep {
  readonly id: string;
  readonly elementIds: readonly string[];
  readonly startMs: number;
  /** When everything is in. */
  readonly shownMs: number;
  readonly exitMs: number;
  readonly endMs: number;
  readonly stay: boolean;
}

export interface SequencePlan {
  readonly steps: readonly PlannedStep[];
  readonly totalMs: number;
  readonly loop: boolean;
  readonly loopGapMs: number;
  /** Every element that some step plays. */
  readonly targeted: ReadonlySet<string>;
}

type Groups = readonly Pick<ElementGroup, 'id' | 'elementIds'>[];

/** Also for a sequence that nobody has checked: what is out of range is brought into it. */
export function planSequenceSteps(
  sequence: GraphicSequence | undefined,
  animMs: (elementId: string) => ElementTimes,
  elementIds: ReadonlySet<string>,
  groups: Groups,
): SequencePlan {
  // Filled while the steps are mapped below, so it is complete only after that.
  const targeted = new Set<string>();
  // The 0 is for a step without any element left: Math.max of nothing would be -Infinity and spoil
  // every later time.
  const longest = (ids: readonly string[], side: keyof ElementTimes) =>
    Math.max(0, ...ids.map((id) => animMs(id)[side]));
  // Only the step directly before counts. After a short step that ran "with" a long one, the next
  // begins at the end of the short one.
  let previous = { startMs: 0, endMs: 0 };
  const steps = (sequence?.steps ?? []).slice(0, limits.steps).map((step, i): PlannedStep => {
    // A target is looked up as a group first; what is no group is taken for an element.
    const members = step.targets.flatMap(
      (target) => groups.find(({ id }) => id === target)?.elementIds ?? [target],
    );
    // An element named twice, by itself and through its group, plays once, in the place of its
    // first mention. Ids that the graphic doesn't have fall out here.
    const ids = [...new Set(members)].filter((id) => elementIds.has(id));
    const after = step.start === 'with' ? previous.startMs : previous.endMs;
    // A negative offset lets a step overlap the one before, but never start before 0. With an end
    // of 1500 and an offset of -200 it starts at 1300.
    const startMs = Math.max(
      0,
      (i === 0 ? 0 : after) + within(step.offsetMs, -limits.offsetMs, limits.offsetMs),
    );
    const shownMs = startMs + longest(ids, 'enterMs');
    const exitMs = shownMs + within(step.holdMs, ...limits.holdMs);
    const stay = step.stay === true;
    // A step that stays has no exit, so the next one can begin as soon as its hold is over.
    const endMs = stay ? exitMs : exitMs + longest(ids, 'exitMs');
    for (const id of ids) targeted.add(id);
    previous = { startMs, endMs };
    return { id: step.id, elementIds: ids, startMs, shownMs, exitMs, endMs, stay };
  });
  // The largest end, not the last one: an earlier step may outlast those that follow. Steps that
  // stay get this time in a second pass, because it isn't known before all are planned.
  const totalMs = Math.max(0, ...steps.map(({ endMs }) => endMs));
  return {
    steps: steps.map((step) => (step.stay ? { ...step, exitMs: totalMs, endMs: totalMs } : step)),
    totalMs,
    loop: sequence?.loop === true,
    loopGapMs: within(sequence?.loopGapMs, ...limits.loopGapMs),
    targeted,
  };
}

/** How long each element takes to come and to go. */
export function elementTimes(elements: readonly GraphicElement[]): (elementId: string) => ElementTimes {
  // Looks only at the elements it is given, not at children inside them. If two share an id, the
  // later one counts.
  const byId = new Map(
    elements.map(({ id, enter, exit }) => [id, { enterMs: motionMs(enter), exitMs: motionMs(exit) }]),
  );
  // An unknown element takes no time, so the planner needs no check of its own.
  return (id) => byId.get(id) ?? { enterMs: 0, exitMs: 0 };
}

function motionMs(motion: MotionSpec | undefined): number {
  // A delay of 100 and a duration of 400 make 500 ms. Without a motion, or with the kind "none",
  // the element takes no time.
  return motion && motion.kind !== 'none' ? (motion.delayMs ?? 0) + motion.durationMs : 0;
}

/**
 * What is no number counts as 0, not as the lower limit. NaN is caught here because it would carry
 * on through every sum after it.
 */
function within(value: unknown, min: number, max: number): number {
  return typeof value === 'number' && !Number.isNaN(value) ? clamp(value, min, max) : 0;
}

/** What the steps of a sequence may name. */
export interface SequencePlace {
  /** At the top level. */
  readonly elementIds: ReadonlySet<string>;
  readonly groupIds: ReadonlySet<string>;
  readonly sessionTriggerIds: ReadonlySet<string>;
  readonly animMs: (elementId: string) => ElementTimes;
  readonly groups: Groups;
}

/**
 * Shape first, then the steps, then the length: planning reads the targets of each step as a list,
 * so it must not run before they are checked.
 */
export function validateSequence(sequence: unknown, place: SequencePlace): string | null {
  if (sequence === undefined) return null;
  const { elementIds, groupIds, sessionTriggerIds, animMs, groups } = place;
  const isStart = (start: unknown) =>
    start === 'show' || (isRecordOf(start, ['trigger']) && sessionTriggerIds.has(start.trigger as string));
  const isValid =
    isRecordOf(sequence, ['steps', 'loop', 'loopGapMs', 'startOn']) &&
    isListOf(sequence.steps, 1, limits.steps) &&
    isOptional(sequence.loop, isBoolean) &&
    isOptional(sequence.loopGapMs, (gap) => isWithin(gap, ...limits.loopGapMs)) &&
    isOptional(sequence.startOn, isStart);
  if (!isValid) return 'sequence_invalid';

  // Grows as the steps are walked, so a step is compared with those before it.
  const ids = new Set<unknown>();
  const isTarget = (target: unknown) => elementIds.has(target as string) || groupIds.has(target as string);
  const error = firstError(sequence.steps as readonly unknown[], (step) => {
    if (!isStep(step, isTarget) || ids.has(step.id)) return 'sequence_invalid';
    ids.add(step.id);
    return null;
  });
  if (error !== null) return error;
  const plan = planSequenceSteps(sequence as unknown as GraphicSequence, animMs, elementIds, groups);
  // The pause between loops isn't part of this total. A sequence of exactly the limit passes.
  return plan.totalMs > limits.totalMs ? 'sequence_too_long' : null;
}

const stepKeys = ['id', 'targets', 'start', 'offsetMs', 'holdMs', 'stay'];

/**
 * Vouches only for the id, which is all the caller reads. Targets must differ by name, yet a group
 * and one of its members may stand together; the planner merges them. Unlike the offset, the hold
 * time must be given.
 */
function isStep(step: unknown, isTarget: (target: unknown) => boolean): step is { readonly id: string } {
  return (
    isRecordOf(step, stepKeys) &&
    isPartId(step.id) &&
    isListOf(step.targets, 1, limits.targets) &&
    areDistinct(step.targets) &&
    step.targets.every(isTarget) &&
    isOptional(step.start, (word) => isOneOf(word, ['after', 'with'])) &&
    isOptional(step.offsetMs, (offset) => isWithin(offset, -limits.offsetMs, limits.offsetMs)) &&
    isWithin(step.holdMs, ...limits.holdMs) &&
    isOptional(step.stay, isBoolean)
  );
}
