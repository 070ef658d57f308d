// The few ways out that people choose from, for one layer or for all.
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { MotionSpec } from '#common/document/format/motion.ts';
import { movesAlike } from './motionSide.ts';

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

/** Whether the element leaves like that, however long it takes. */
export function leavesBy(
  { enter, exit }: Pick<GraphicElement, 'enter' | 'exit'>,
  choice: ExitChoice,
): boolean {
  const wanted = exitFor(enter, choice, 0);
  return wanted ? exit !== undefined && movesAlike(exit, wanted) : !exit || exit.kind === 'none';
}

type Leaving = Pick<GraphicElement, 'enter' | 'exit'>;
const plainestFirst = ['none', ...exitChoices] as const;

/** How all of them leave; null when they differ, and without any. */
export function sharedExit(elements: readonly Leaving[]): ExitChoice | null {
  if (elements.length === 0) return null;
  return plainestFirst.find((choice) => elements.every((element) => leavesBy(element, choice))) ?? null;
}

/** Without those that leave in a way of their own. */
export function exitsInUse(elements: readonly Leaving[]): ReadonlySet<ExitChoice> {
  const shared = sharedExit(elements);
  return new Set(shared ? [shared] : elements.flatMap((element) => sharedExit([element]) ?? []));
}
