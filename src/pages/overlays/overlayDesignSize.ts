import { findOverlay } from '#common/domain/overlays/lookup.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';

/** In stage pixels. */
export interface DesignSize {
  readonly w: number;
  readonly h: number;
}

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
  return entry ? { w: entry.w, h: entry.h } : null;
}
