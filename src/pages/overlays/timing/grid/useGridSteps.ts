import { useEffect, useEffectEvent, useState } from 'react';
import { useSceneStore } from '../../../core/scene/sceneStore.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';
import { useManualGridStep } from '../../../logic/grid/useManualGridStep.ts';
import { useRaceHasBegun } from './useRaceHasBegun.ts';

interface Steps {
  count: number;
  /** How long the step stays. */
  holdMs: (step: number) => number;
  /** Added to the last one. */
  endMs?: number;
}

/**
 * Goes through the steps of the grid each time that it is switched on, and switches it off after the last. Where the
 * operator steps by hand, it stays on the last one. It leaves at the green.
 */
export function useGridSteps({ count, holdMs, endMs = 0 }: Steps): number {
  const active = useSceneValue((config) => config.grid.active);
  const manual = useSceneValue((config) => config.gridIntro.manual);
  const manualStep = useSceneValue((config) => config.gridIntro.step);
  const { change } = useSceneStore();
  const timers = usePausableTimers();
  const [known, setKnown] = useState({ active: false, step: 0 });
  const current = known.active === active ? known : { active, step: 0 };
  if (current !== known) setKnown(current);
  const { step } = current;
  const isLast = step >= count - 1;

  useManualGridStep(active, manual, manualStep, () => {
    if (!isLast) setKnown({ active, step: step + 1 });
  });

  const hasBegun = useRaceHasBegun(active);
  const turn = useEffectEvent(() => {
    if (isLast || hasBegun) change({ grid: { active: false } });
    else setKnown({ active, step: step + 1 });
  });
  const runs = active && count > 0 && (!manual || hasBegun);
  const stayMs = hasBegun ? 0 : holdMs(step) + (isLast ? endMs : 0);
  useEffect(() => {
    if (!runs) return;
    const timer = timers.setTimeout(() => turn(), stayMs);
    return () => timers.clearTimeout(timer);
  }, [runs, step, stayMs, timers]);
  return step;
}
