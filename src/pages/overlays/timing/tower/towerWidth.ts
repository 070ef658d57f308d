import type { LayoutBox } from '#common/domain/scene/layout.ts';
import { towerWidth } from '#common/domain/themes/lookup.ts';

const USUAL_PX = 420;
/** Kept free at its right for a statistic that pops out. */
export const POPOUT_PX = 15 + 84;

/** Narrow looks count their width in larger pixels: the rows have the same height in all of them. */
const pixelSizes: Readonly<Record<string, number | undefined>> = { tamsar: 1.55, plov: 1.55, road: 1.4 };

/** Of the tower, in px at design size: as wide as the operator has made it, else as its theme is. */
export function drawnTowerWidth(themeId: string, roadStyle: string, { w }: LayoutBox): number {
  const ofTheme = towerWidth(themeId, roadStyle);
  const pixel = ofTheme === undefined ? 1 : (pixelSizes[themeId] ?? 1);
  return Math.round((w ?? ofTheme ?? USUAL_PX) * pixel);
}
