/*
 * Turns the conditions of slot rules into a style element and rewrites it as the topics they read
 * change. `update` takes the last payload of each topic, asks `holds` about the rules and writes
 * only if the result differs. A rule with `holdMs` stays on after its condition ends, so `update`
 * also sets a timer for the next hold that runs out.
 */
import { conditionHolds } from '#common/document/visibility.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import type { Topic } from '#common/domain/live/payloads.ts';
import type { SlotStateRule, SlotStates } from '#common/domain/themes/slotStates.ts';
import { getOverlayHubClient } from '../live/pageClient.ts';
import { writeStyleElement } from './cssRules.ts';
import type { RuleOptions } from './sceneRules.ts';
import { slotStateRules } from './slotStateRules.ts';

const STYLE_ID = 'qor-slot-states';
/** What conditions on the session can read. */
export const slotStateTopics = [
  'session',
  'liveData',
  'standings',
  'director',
  'championship',
  'positionHistory',
] as const satisfies readonly Topic[];

/** Keeps the page's rules in step with the race, until the returned function is called. */
export function watchSlotStates(states: SlotStates, options: RuleOptions): () => void {
  const client = getOverlayHubClient();
  const heldUntil = new Map<SlotStateRule, number>();
  let written = '';
  let recheck: ReturnType<typeof setTimeout> | undefined;

  function update(): void {
    const context = Object.fromEntries(slotStateTopics.map((topic) => [topic, client.lastPayload(topic)]));
    const now = performance.now();
    const ends: number[] = [];
    function holds(rule: SlotStateRule): boolean {
      if (conditionHolds(rule.when, context)) {
        // Each update that finds the condition true moves the end on. With `holdMs` 500, seen true
        // at 1000 and false at 1200, the rule holds until 1500.
        heldUntil.set(rule, now + (rule.when.holdMs ?? 0));
        return true;
      }
      const end = heldUntil.get(rule) ?? 0;
      if (end > now) ends.push(end);
      return end > now;
    }
    const rules = slotStateRules(states, holds, options);
    const text = JSON.stringify(rules);
    if (text !== written) writeStyleElement(STYLE_ID, rules);
    written = text;
    clearTimeout(recheck);
    // Wakes 1 ms after the earliest end, here in 301 ms, when `end > now` is false.
    if (ends.length > 0) recheck = setTimeout(update, Math.min(...ends) - now + 1);
  }

  const stops = topicsOf(states).map((topic) => client.on(topic, update));
  // Writes the first rules without waiting for a topic to change.
  update();
  return () => {
    clearTimeout(recheck);
    for (const stop of stops) stop();
    writeStyleElement(STYLE_ID, []);
  };
}

function topicsOf(states: SlotStates): Topic[] {
  const read = Object.values(states)
    .flatMap((slots) => Object.values(slots).flat())
    .flatMap((rule) => rule.when.all)
    .flatMap(({ binding }) => {
      const point = findDataPoint(binding.scope, binding.field);
      return [point?.topic, ...(point?.extraTopics ?? [])];
    });
  return slotStateTopics.filter((topic) => read.includes(topic));
}
