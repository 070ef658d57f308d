import { findOverlay } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';

/** In stage pixels. */
export interface DesignSize {
  readonly w: number;
  readonly h: number;
}

/** Strips that are as wide as the picture, and a mark that grows with its words: in their boxes they would shrink. */
const sourceWidths: Partial<Record<OverlayKey, number>> = {
  'horizontal-leaderboard': 1824,
  ticker: 1920,
  stewards: 1920,
  'corner-bug': 380,
};

/** The size that a source of the overlay alone has; `document` is that of a custom graphic. */
export function overlayDesignSize(
  key: string,
  document: DesignSize | null,
  { raceInfo, championshipOverlay, driverCamWall }: SceneConfig,
): DesignSize | null {
  if (document) return { w: document.w, h: document.h };
  const isWide =
    (key === 'championship-standings' && championshipOverlay.takeover) ||
    (key === 'driver-cam-wall' && driverCamWall?.fullScreen);
  if (isWide) return { w: 1920, h: 1080 };
  if (key === 'race-info') return { w: raceInfo.cardW, h: raceInfo.cardH };
  const entry = findOverlay(key);
  return entry ? { w: sourceWidths[entry.key] ?? entry.w, h: entry.h } : null;
}
