/** Samples further apart than this are a jump (a tow, a reset), not driving. */
export const MAX_LAP_STEP = 0.2;

/** Whether a move from one lap fraction to the next crossed the line. */
export function isLineCrossing(from: number, to: number): boolean {
  return to < from && to + 1 - from < MAX_LAP_STEP;
}

/** The fraction driven between two samples, or null when the car can't have driven it. */
export function lapStep(from: number, to: number, dt: number): number | null {
  if (!(dt > 0)) return null;
  if (isLineCrossing(from, to)) return to + 1 - from;
  const step = to - from;
  return step < 0 || step > MAX_LAP_STEP ? null : step;
}

export function isLapFraction(pct: number): boolean {
  return pct >= 0 && pct <= 1;
}
