import { useLayoutEffect, useRef, useState } from 'react';

/** Short enough to be over before the next lap counts. */
const ROLL_MS = 600;

/**
 * The number on its way to the target; the first one, any that follows none, and that of another subject are there at
 * once. So is one that runs, as a gap does: a new way for each new target would leave it behind for as long as it runs.
 */
export function useCountRoll(
  target: number | null,
  enabled: boolean,
  subject?: number | null,
): number | null {
  /** Null while nothing rolls. */
  const [rolling, setRolling] = useState<number | null>(null);
  const shown = useRef(target);
  const shownOf = useRef(subject);
  const changedAt = useRef(-Infinity);
  const arrivesAt = useRef(0);

  useLayoutEffect(() => {
    const start = performance.now();
    const hasStood = start - changedAt.current >= ROLL_MS;
    changedAt.current = start;
    if (hasStood) arrivesAt.current = start + ROLL_MS;
    const rollMs = arrivesAt.current - start;
    const from = shownOf.current === subject ? shown.current : null;
    shownOf.current = subject;
    if (!enabled || target === null || from === null || from === target || rollMs <= 0) {
      shown.current = target;
      setRolling(null);
      return;
    }
    const isWhole = Number.isInteger(target);
    let frame = 0;
    function roll(now: number) {
      const left = Math.max(0, 1 - Math.max(0, now - start) / rollMs);
      const value = (target as number) + ((from as number) - (target as number)) * left ** 3;
      shown.current = isWhole ? Math.round(value) : value;
      setRolling(left > 0 ? shown.current : null);
      if (left > 0) frame = requestAnimationFrame(roll);
    }
    roll(start);
    return () => cancelAnimationFrame(frame);
  }, [target, enabled, subject]);
  return enabled && target !== null && rolling !== null ? rolling : target;
}
