import { findOverlay, scalableOverlays } from '#common/domain/overlays/lookup.ts';
import { towerFamily, towerWidth } from '#common/domain/themes/lookup.ts';

/** Of a tower in a theme that leaves it free. */
const USUAL_TOWER = 420;

/** How wide the overlay can be drawn; null for those that have one width only. */
export function overlayWidthRange(
  overlayKey: string,
  themeId: string,
  roadStyle: string,
): { readonly usual: number; readonly min: number; readonly max: number } | null {
  if (!scalableOverlays.has(overlayKey)) return null;
  const isTower = overlayKey === 'leaderboard';
  if (isTower && towerFamily(themeId, roadStyle) === 'imsa') return null;
  const own = isTower ? (towerWidth(themeId, roadStyle) ?? USUAL_TOWER) : findOverlay(overlayKey)?.w;
  const usual = own ?? 600;
  return { usual, min: Math.round(usual * 0.5), max: Math.round(usual * 1.5) };
}
