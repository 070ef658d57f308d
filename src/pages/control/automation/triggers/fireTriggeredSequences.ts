import { type TriggerEvent, triggerValueRange } from '#common/domain/control/triggerEvents.ts';
import type { EventTrigger } from '#common/domain/scene/triggers.ts';

/** So long a moment of the race keeps its picture when cameras change, in seconds. */
export const triggerHold = { min: 0, max: 600, default: 10 } as const;

let heldUntil = 0;

/** Cameras change nothing for now: the race has the picture. */
export function isHeldByRace(now: number): boolean {
  return now < heldUntil;
}

/** All that wait for this event go as one change of the picture, in the order of the list. */
export function fireTriggeredSequences(
  rules: readonly EventTrigger[],
  fire: (ids: readonly string[]) => boolean,
  event: TriggerEvent,
  test: (value: number | undefined) => boolean = () => true,
): void {
  const due = rules.filter(
    (rule) =>
      rule.enabled &&
      rule.sequenceId &&
      rule.event === event &&
      test(rule.value ?? triggerValueRange(event)?.default),
  );
  if (due.length === 0 || !fire([...new Set(due.map(({ sequenceId }) => sequenceId))])) return;
  const holdSec = Math.max(...due.map((rule) => rule.holdSec ?? triggerHold.default));
  heldUntil = Math.max(heldUntil, Date.now() + holdSec * 1000);
}
