import { type ReactNode, use, useEffect, useState } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { motionLimits } from '#common/document/format/limits.ts';
import { conditionHolds, type VisibilityCondition } from '#common/document/visibility.ts';
import { clamp } from '#common/lib/clamp.ts';
import { MotionSwitchContext } from '../contexts.ts';
import { ElementFilterContext } from '../ElementFilterContext.ts';
import { conditionTopics } from './conditionTopics.ts';
import { ExitLayer } from './ExitLayer.tsx';
import { useLiveValue } from './useLiveValue.ts';

interface Props {
  el: GraphicElement;
  draw(exiting: boolean): ReactNode;
}

/** Draws the element while it is to be seen, and its exit when it no longer is. */
export function VisibilityGate({ el, draw }: Props) {
  const filter = use(ElementFilterContext);
  if (el.off || filter?.excludes(el)) return null;
  return el.visible ? <Conditional el={el} condition={el.visible} draw={draw} /> : draw(false);
}

function Conditional({ el, condition, draw }: Props & { condition: VisibilityCondition }) {
  const holds = useLiveValue(conditionTopics(condition), (context) => conditionHolds(condition, context));
  const shown = useHeld(holds, clamp(condition.holdMs ?? 0, ...motionLimits.visibleHoldMs));
  const leaves = use(MotionSwitchContext) && el.exit !== undefined && el.exit.kind !== 'none';
  const [phase, setPhase] = useState<'in' | 'leaving' | 'out'>(shown ? 'in' : 'out');
  if (shown && phase !== 'in') setPhase('in');
  if (!shown && phase === 'in') setPhase(leaves ? 'leaving' : 'out');

  if (shown) return draw(false);
  if (phase !== 'leaving') return null;
  return (
    <ExitLayer testId={`trigger-exit-${el.id}`} onGone={() => setPhase('out')}>
      {draw(true)}
    </ExitLayer>
  );
}

/** True for so long after it has ended. */
function useHeld(holds: boolean, holdMs: number): boolean {
  const [held, setHeld] = useState(false);
  if (holds && !held && holdMs > 0) setHeld(true);
  useEffect(() => {
    if (holds || !held) return;
    const timer = setTimeout(() => setHeld(false), holdMs);
    return () => clearTimeout(timer);
  }, [holds, held, holdMs]);
  return holds || held;
}
