/*
 * Works out which states of an element apply now. Live values give the list of holding keys, and a
 * preview from the context can replace that list with one state or add to it.
 */
import { useContext, useMemo } from 'react';
import type { ElementState, GraphicElement } from '#common/document/format/elements.ts';
import { useLiveValue } from '../core/useLiveValue.ts';
import { StatePreviewContext } from '../StatePreviewContext.ts';
import { holdingStates, stateKey, stateTopics } from './activeStates.ts';

/**
 * One shared array, so that an element without states doesn't rebuild the memos below at each
 * render.
 */
const none: readonly ElementState[] = [];

/** Keys of the states that hold: the same list until another state begins or ends. */
export function useActiveStates({ id, states = none }: GraphicElement): readonly string[] {
  const preview = useContext(StatePreviewContext);
  const holding = useLiveValue(
    useMemo(() => stateTopics(states), [states]),
    (context) => holdingStates(states, context),
    isSameList,
  );
  // A preview counts only for its own element and a key that still exists; otherwise the live
  // states stay in force.
  const forced =
    preview?.elementId === id && states.some((state, at) => stateKey(state, at) === preview.state)
      ? preview.state
      : null;
  const when = preview?.when;
  return useMemo(() => {
    if (forced !== null) return [forced];
    if (when === undefined) return holding;
    // Goes through `states`, not `holding`, so the keys keep the element's order. Conditions are
    // compared as JSON text: a different order of properties counts as another condition.
    return states.flatMap((state, at) => {
      const key = stateKey(state, at);
      return holding.includes(key) || JSON.stringify(state.when) === when ? [key] : [];
    });
  }, [forced, holding, states, when]);
}

function isSameList(a: readonly string[], b: readonly string[]): boolean {
  return a.length === b.length && a.every((key, at) => key === b[at]);
}
