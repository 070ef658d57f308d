/*
 * Lays the fires that somebody asked for over the fires of the race, and keeps the result stable
 * between renders. Two switches become the moments since which they are on, and end times for
 * fires by hand become instances; the main hook then picks one source for each trigger. What was
 * decided for a fire by hand is kept in a ref until its end, so later changes of the race don't
 * alter it.
 */
import { use, useEffect, useRef, useState } from 'react';
import type { GraphicTrigger } from '#common/document/format/document.ts';
import { conditionHolds } from '#common/document/visibility.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { carByIdx } from '#common/race/carTables.ts';
import { type BindingContext, carsOf, rowContext } from '#common/race/dataPoints/context.ts';
import { AlwaysShowContext } from '../contexts.ts';
import { ManualFiresContext } from '../ManualFiresContext.ts';
import { RevealHiddenContext } from '../RevealHiddenContext.ts';
import type { FiredTriggers, TriggerInstance } from '../triggerStates.ts';
import { isOfCars, pickManualFireInstance } from './evaluateTriggers.ts';

/** The fires of the race, with those that the operator or an editor wants to see besides. */
export function useForcedFires(
  fired: FiredTriggers,
  triggers: readonly GraphicTrigger[],
  context: BindingContext,
): FiredTriggers {
  const always = useSince(use(AlwaysShowContext));
  const reveals = useSince(use(RevealHiddenContext));
  const manual = useManualFires(fired, triggers, context);
  const last = useRef(fired);

  const now: Record<string, { readonly instances: readonly TriggerInstance[] }> = { ...fired };
  for (const trigger of triggers) {
    const entry = fired[trigger.id];
    if (!entry) continue;
    const isLive = entry.instances.length > 0;
    const byHand = manual.get(trigger.id);
    // The order of rank is: always shown (not for triggers of cars), a real fire, reveal, by hand.
    // Always shown replaces even a live fire, and both held kinds have no end.
    const held = always !== null && !isOfCars(trigger) ? always : isLive ? null : reveals;
    if (held !== null) {
      const fire = pickManualFireInstance(trigger, context);
      now[trigger.id] = { instances: [{ ...fire, firedAt: held, expiresAt: null }] };
    } else if (!isLive && byHand) now[trigger.id] = { instances: [byHand] };
  }
  // Elements are drawn again only for fires that differ.
  last.current = keepSame(last.current, now);
  return last.current;
}

/** The moment at which it was switched on; null while it is off. */
function useSince(isOn: boolean): number | null {
  const [since, setSince] = useState(() => (isOn ? Date.now() : null));
  // Set during render, so React draws again at once and the pass with the old value is thrown
  // away.
  if (isOn !== (since !== null)) setSince(isOn ? Date.now() : null);
  return since;
}

/** By trigger. What a fire by hand says is settled when it begins, also whether the trigger was armed for it. */
function useManualFires(
  fired: FiredTriggers,
  triggers: readonly GraphicTrigger[],
  context: BindingContext,
): ReadonlyMap<string, TriggerInstance> {
  const wanted = use(ManualFiresContext);
  const known = useRef<ReadonlyMap<string, { until: number; instance: TriggerInstance | null }>>(new Map());
  const [, expire] = useState(0);
  const now = Date.now();
  const current = triggers.flatMap((trigger) => {
    const until = wanted?.[trigger.id];
    if (until === undefined || until <= now) return [];
    const before = known.current.get(trigger.id);
    // The end time identifies a fire: with the same `until` the first decision stands, also the
    // null of one that wasn't armed. Only another end time asks anew.
    if (before?.until === until) return [[trigger.id, before] as const];
    const fire = pickManualFireInstance(trigger, context);
    const car = carByIdx(carsOf(context), fire.carIdx);
    const around = rowContext({ ...context, triggers: fired }, { rowCar: car, row: null });
    const instance = conditionHolds(trigger.armedWhile, around)
      ? { ...fire, firedAt: now, expiresAt: until }
      : null;
    return [[trigger.id, { until, instance }] as const];
  });
  known.current = new Map(current);

  // Without fires this is Infinity, and no timer is set. An end 2000 ms ahead gives a timer of
  // 2001 ms, so that the next render finds it past.
  const next = Math.min(...current.map(([, { until }]) => until));
  useEffect(() => {
    if (!Number.isFinite(next)) return;
    const timer = setTimeout(() => expire((times) => times + 1), next - Date.now() + 1);
    return () => clearTimeout(timer);
  }, [next]);
  return new Map(current.flatMap(([id, { instance }]) => (instance ? [[id, instance]] : [])));
}
