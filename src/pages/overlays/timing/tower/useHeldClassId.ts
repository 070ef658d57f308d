import { useEffect, useState } from 'react';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';

/**
 * The class that has last stood for `holdMs`: a short visit to another one doesn't count, nor does no class at all. One
 * that has no `cars` any more gives way at once.
 */
export function useHeldClassId(
  classId: number | null,
  holdMs: number,
  cars: readonly { classId: number }[],
): number | null {
  const [held, setHeld] = useState(classId);
  useSessionReset(() => setHeld(classId));
  const isAtOnce = classId !== null && (holdMs <= 0 || !cars.some((car) => car.classId === held));
  if (isAtOnce && classId !== held) setHeld(classId);
  useEffect(() => {
    if (classId === null || classId === held) return;
    const change = setTimeout(() => setHeld(classId), holdMs);
    return () => clearTimeout(change);
  }, [classId, held, holdMs]);
  return held;
}
