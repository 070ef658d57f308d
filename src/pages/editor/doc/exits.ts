// The few ways out that people choose from, for one layer or for all.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { motionLimits } from '#common/document/format/limits.ts';
import type { MotionSpec } from '#common/document/format/motion.ts';
import { patched } from '#common/lib/patched.ts';
import { movesAlike } from './motionSide.ts';
import { layerTimings } from './timing.ts';

/** "match": as it came in, the other way round. */
export const exitChoices = ['match', 'fade', 'drop', 'shrink', 'none'] as const;
export type ExitChoice = (typeof exitChoices)[number];

type Movement = Pick<MotionSpec, 'kind' | 'from'>;
const atOnce: Movement = { kind: 'none' };
const movements: Readonly<Record<Exclude<ExitChoice, 'match'>, Movement>> = {
  fade: { kind: 'fade' },
  drop: { kind: 'slide', from: 'bottom' },
  shrink: { kind: 'scale' },
  none: atOnce,
};

/** None for what is gone at once: also for what came at once and leaves as it came. */
export function exitFor(
  enter: MotionSpec | undefined,
  choice: ExitChoice,
  durationMs: number,
): MotionSpec | undefined {
  const { kind, from } = choice === 'match' ? (enter ?? atOnce) : movements[choice];
  return kind === 'none' ? undefined : { kind, ...(from && { from }), durationMs, easing: 'ease-in' };
}

/** All layers together. As it came: the last to come is the first to go, so that no letters stand without their plate. */
export const leaveTogether =
  (choice: ExitChoice, durationMs: number) =>
  (doc: GraphicDoc): GraphicDoc => {
    const timings = layerTimings(doc);
    const ends = timings.map(({ start, duration }) => start + duration);
    const last = Math.max(0, ...ends);
    const pace = durationMs / Math.max(1, ...timings.map(({ duration }) => duration));
    const elements = doc.elements.map((element, index) => {
      const exit = exitFor(element.enter, choice, durationMs);
      const late = choice === 'match' ? Math.round((last - (ends[index] ?? last)) * pace) : 0;
      const delayMs = Math.min(late, motionLimits.delayMs[1]) || undefined;
      return patched(element, { exit: exit && patched(exit, { delayMs }) });
    });
    return patched(doc, { elements });
  };

/** Whether the element leaves like that, however long it takes. */
function leavesBy({ enter, exit }: Pick<GraphicElement, 'enter' | 'exit'>, choice: ExitChoice): boolean {
  const wanted = exitFor(enter, choice, 0);
  return wanted ? exit !== undefined && movesAlike(exit, wanted) : !exit || exit.kind === 'none';
}

type Leaving = Pick<GraphicElement, 'enter' | 'exit'>;
const plainestFirst = ['none', ...exitChoices] as const;

/**
 * How all of them leave; null when they differ, and without any. What fades in leaves alike "as it came" and "fades":
 * then it is what was picked.
 */
export function sharedExit(elements: readonly Leaving[], picked?: ExitChoice): ExitChoice | null {
  if (elements.length === 0) return null;
  const choices = picked ? [picked, ...plainestFirst] : plainestFirst;
  return choices.find((choice) => elements.every((element) => leavesBy(element, choice))) ?? null;
}

/** What leaves as it came does so with another entrance, too, in its own time. */
export function withEnter(element: GraphicElement, enter: MotionSpec, picked?: ExitChoice): GraphicElement {
  const { exit } = element;
  const follows = exit && sharedExit([element], picked) === 'match';
  const { kind, from } = enter;
  return patched(element, { enter, ...(follows && { exit: patched(exit, { kind, from }) }) });
}

/** Without those that leave in a way of their own. */
export function exitsInUse(elements: readonly Leaving[]): ReadonlySet<ExitChoice> {
  const shared = sharedExit(elements);
  return new Set(shared ? [shared] : elements.flatMap((element) => sharedExit([element]) ?? []));
}
