// The laps at which the stages of a race end, as the operator types them. The race's end is none of them.

export const STAGES = { min: 2, max: 10 } as const;

/** "number": one is no lap; "twice": two stages end at the same; "inside": one doesn't end before the race. */
export type PlanFault = 'number' | 'twice' | 'inside';

/** A whole number above 0, or null. */
export function readLap(text: string): number | null {
  const lap = /^\s*\d+\s*$/.test(text) ? Number(text) : 0;
  return Number.isSafeInteger(lap) && lap > 0 ? lap : null;
}

/** The laps in their order, or what is wrong with them. Without a race length nobody knows whether they fit. */
export function readPlan(
  texts: readonly string[],
  raceLaps: number | null,
): { readonly laps: readonly number[] } | { readonly fault: PlanFault } {
  const laps = texts.map(readLap).filter((lap) => lap !== null);
  if (laps.length < texts.length) return { fault: 'number' };
  if (raceLaps !== null && laps.some((lap) => lap >= raceLaps)) return { fault: 'inside' };
  if (new Set(laps).size < laps.length) return { fault: 'twice' };
  return { laps: laps.sort((a, b) => a - b) };
}

/** Ends of so many stages of equal length; a short race has no more stages than laps. */
export function evenStages(raceLaps: number, stages: number): readonly number[] {
  const count = Math.min(stages, raceLaps);
  return Array.from({ length: Math.max(0, count - 1) }, (_, index) =>
    Math.round(((index + 1) * raceLaps) / count),
  );
}
