import { useEffect, useEffectEvent, useRef } from 'react';

/** Calls back each time the operator steps on, while the board is up and stepped by hand. */
export function useManualGridStep(active: boolean, manual: boolean, step: number, onStep: () => void): void {
  const known = useRef(step);
  const go = useEffectEvent(onStep);
  useEffect(() => {
    if (known.current === step) return;
    known.current = step;
    if (active && manual) go();
  }, [active, manual, step]);
}
