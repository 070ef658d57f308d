/*
 * Works out which states of an element hold, which style results, and how CSS changes over between
 * two sets of them. Conditions are judged once, into keys; the style and the transition are then
 * found through those keys. All steps therefore need the same list in the same order, since a
 * state without an id is known by its place.
 */
import type { ElementState, GraphicElement } from '#common/document/format/elements.ts';
import { stateLimits } from '#common/document/format/limits.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { conditionHolds, type VisibilityCondition } from '#common/document/visibility.ts';
import type { Topic } from '#common/domain/live/payloads.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import { applyConditionalStyles, type StyledState } from '../conditionalStyles.ts';
import { conditionTopics } from '../core/conditionTopics.ts';
import { easingCss } from './easing.ts';

type States = readonly ElementState[];

/**
 * The index must come from the full list, before any filtering, or keys would point at other
 * states.
 */
export function stateKey({ id }: ElementState, index: number): string {
  return id ?? String(index);
}

export function stateTopics(states: States): Topic[] {
  return [...new Set(states.flatMap(({ when }) => conditionTopics(when)))];
}

/** Keys of the states whose conditions hold. States of one group may share a condition. */
export function holdingStates(states: States, context: BindingContext): string[] {
  // Keyed by the condition object itself, so a shared one is judged once. A stored false counts as
  // well, as `??` passes over undefined only.
  const results = new Map<VisibilityCondition, boolean>();
  return states.flatMap((state, index) => {
    const { when } = state;
    if (!when) return [];
    const holds = results.get(when) ?? conditionHolds(when, context);
    results.set(when, holds);
    return holds ? [stateKey(state, index)] : [];
  });
}

/** The element's style with those of the active states over it. */
export function stateStyle(
  { style, states }: GraphicElement,
  active: readonly string[],
): StyledState<StyleSpec> {
  const named = (states ?? []).map((state, index) => ({ ...state, id: stateKey(state, index) }));
  const holding = named.filter(({ id }) => active.includes(id));
  // The keys have settled which states hold, so the check passes whatever it is given.
  return applyConditionalStyles<StyleSpec, VisibilityCondition>(style ?? {}, holding, () => true);
}

/**
 * What isn't named here, such as `width` or `background-image`, changes at once.
 */
const transitioned = [
  'opacity',
  'transform',
  'filter',
  'color',
  'background-color',
  'border-color',
  'border-width',
  'border-radius',
  'box-shadow',
  'text-shadow',
  'font-size',
  'letter-spacing',
  'clip-path',
];

/** None when no state takes its time; empty when those that changed don't. `duration`: a factor. */
export function stateTransitionCss(
  states: States,
  before: readonly string[],
  now: readonly string[],
  duration = 1,
): string | undefined {
  // The caller leaves the node's transition alone on undefined, but clears it on an empty string.
  if (!states.some(({ transitionMs = 0 }) => transitionMs > 0)) return undefined;
  const changed = states.filter((state, index) => {
    const key = stateKey(state, index);
    return before.includes(key) !== now.includes(key);
  });
  const [least, most] = stateLimits.transitionMs;
  // One time serves all properties: if states of 200 and 600 ms change together, 600 counts, and a
  // factor of 0.5 makes it 300. The easing comes from the first changed state that takes time, not
  // from the longest.
  const longest = Math.max(0, ...changed.map(({ transitionMs = 0 }) => clamp(transitionMs, least, most)));
  if (longest === 0) return '';
  const easing = easingCss(
    changed.find(({ transitionMs = 0 }) => transitionMs > 0)?.transitionEasing ?? 'ease',
  );
  return transitioned.map((name) => `${name} ${Math.round(longest * duration)}ms ${easing}`).join(', ');
}
