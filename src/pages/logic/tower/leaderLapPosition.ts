/** The count of laps and the car's own place move at different moments; near the line the car is right. */
export function leaderLapPosition(
  countedLap: number,
  car: { readonly lap: number; readonly lapDistPct: number } | null | undefined,
): { lap: number; share: number } {
  if (!car) return { lap: countedLap, share: 0 };
  const { lap, lapDistPct: share } = car;
  const isAhead = lap === countedLap + 1 && share < 0.5;
  const isBehind = lap === countedLap - 1 && share >= 0.5;
  return { lap: isAhead || isBehind ? lap : countedLap, share };
}
