import { rangeAround, type WidthRange, widthRange } from '#common/domain/overlays/widthRange.ts';
import { towerFamily, towerWidth } from '#common/domain/themes/lookup.ts';
import type { TowerFamily } from '#common/domain/themes/registry.ts';

/** Of a tower in a theme that leaves it free. */
const USUAL_TOWER = 420;

const fixedTowers: ReadonlySet<TowerFamily> = new Set(['imsa', 'openWheel', 'norvane']);

/** How wide the overlay can be drawn in its theme; null for those that have one width only. */
export function overlayWidthRange(overlayKey: string, themeId: string, roadStyle: string): WidthRange | null {
  if (overlayKey !== 'leaderboard') return widthRange(overlayKey);
  if (fixedTowers.has(towerFamily(themeId, roadStyle))) return null;
  return rangeAround(towerWidth(themeId, roadStyle) ?? USUAL_TOWER);
}
