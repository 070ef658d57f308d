import { type ReactNode, useContext, useInsertionEffect, useMemo, useRef } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { useMotionFeel } from '../../../core/theme/motionFeel.tsx';
import { MotionSwitchContext } from '../contexts.ts';
import { ElementFilterContext } from '../ElementFilterContext.ts';
import { stateStyle, stateTransitionCss } from './activeStates.ts';
import { drawnNode, hidden, neutral } from './drawnNode.ts';
import { useActiveStates } from './useActiveStates.ts';

interface Props {
  el: GraphicElement;
  /** Draws the element that it is given. */
  render(el: GraphicElement): ReactNode;
}

/** Gives the element the look of the states that hold, and lets it change over from one to another. */
export function ElementStates({ el: given, render }: Props) {
  const filter = useContext(ElementFilterContext);
  const el = useMemo(() => filter?.adjust(given) ?? given, [filter, given]);
  const active = useActiveStates(el);
  const { styled, hide } = useMemo(() => {
    const { states: _, ...rest } = el;
    const { style, hide } = stateStyle(el, active);
    return { styled: { ...rest, style } as GraphicElement, hide };
  }, [el, active]);

  const wrapper = useRef<HTMLDivElement>(null);
  const before = useRef(active);
  const moves = useContext(MotionSwitchContext);
  const { duration } = useMotionFeel();
  // Before anything measures the page: what is measured has changed already, and would jump.
  useInsertionEffect(() => {
    const node = drawnNode(wrapper.current);
    const transition = moves ? stateTransitionCss(el.states ?? [], before.current, active, duration) : '';
    before.current = active;
    if (node && transition !== undefined) node.style.transition = transition;
  }, [el.states, active, moves, duration]);

  return (
    <div ref={wrapper} data-element-states={el.id} style={hide ? hidden : neutral}>
      {render(styled)}
    </div>
  );
}
