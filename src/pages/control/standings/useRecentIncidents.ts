import { useRef } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';

const MARK_MS = 8000;

/** The cars whose incidents the simulator has just counted up. Judged anew with every list of cars. */
export function useRecentIncidents(cars: readonly StandingsCar[]): ReadonlySet<number> {
  const known = useRef(new Map<number, { count: number; risenAt: number }>());
  const now = Date.now();
  const recent = new Set<number>();
  for (const { carIdx, incidentCount } of cars) {
    if (incidentCount === null) continue;
    const before = known.current.get(carIdx);
    const hasRisen = before !== undefined && incidentCount > before.count;
    const risenAt = hasRisen ? now : (before?.risenAt ?? 0);
    known.current.set(carIdx, { count: incidentCount, risenAt });
    if (now - risenAt < MARK_MS) recent.add(carIdx);
  }
  return recent;
}
