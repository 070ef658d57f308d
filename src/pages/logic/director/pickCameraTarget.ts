import { type CameraCandidate, isBattleReason } from './scoreCameraTargets.ts';

export interface PickOptions {
  /** Cars that were on air a moment ago, and what that costs them. */
  recentlyShown: ReadonlySet<number>;
  varietyPenalty?: number;
  /** How much better than a battle on air another car must be, as a share of its score. */
  stickyMargin?: number;
}

/** The car to cut to; null keeps the shot. Only a battle holds it: any other car makes room for the next best. */
export function pickCameraTarget(
  candidates: readonly CameraCandidate[],
  currentCarIdx: number | null,
  { recentlyShown, stickyMargin = 0, varietyPenalty = 0 }: PickOptions,
): number | null {
  let best: { carIdx: number; score: number } | null = null;
  for (const { carIdx, score } of candidates) {
    if (carIdx === currentCarIdx) continue;
    const adjusted = score - (recentlyShown.has(carIdx) ? varietyPenalty : 0);
    if (!best || adjusted > best.score) best = { carIdx, score: adjusted };
  }
  const current = candidates.find((candidate) => candidate.carIdx === currentCarIdx);
  if (!best || !current?.reasons.some(isBattleReason)) return best?.carIdx ?? null;
  return best.score >= current.score * (1 + stickyMargin) ? best.carIdx : null;
}

export function firstOtherCar(
  candidates: readonly CameraCandidate[],
  currentCarIdx: number | null,
): number | null {
  return candidates.find(({ carIdx }) => carIdx !== currentCarIdx)?.carIdx ?? null;
}
