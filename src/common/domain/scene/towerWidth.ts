import { towerWidth } from '../themes/lookup.ts';
import { defaultBoxes, type LayoutBox } from './layout.ts';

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

const STAGE_PX = 1920;
/** Between the tower and the edge of the picture. */
const MARGIN_PX = 48;

/** A place at the right that was chosen for a narrower look: there the picture's edge would cut off the gaps. */
export function towerInside(box: LayoutBox = {}, themeId: string, roadStyle: string): LayoutBox {
  const { x = 0, ax, scale = defaultBoxes.leaderboard.scale, scaleX = scale } = box;
  const size = scaleX / defaultBoxes.leaderboard.scale;
  const widthPx = size * (MARGIN_PX + drawnTowerWidth(themeId, roadStyle, box));
  const isInside = x + widthPx <= STAGE_PX;
  // Wider than the picture, or outside of it: that was meant so.
  if (isInside || x >= STAGE_PX || widthPx + MARGIN_PX > STAGE_PX) return box;
  const inside = Math.floor(STAGE_PX - MARGIN_PX - widthPx);
  return { ...box, x: inside, ...(ax !== undefined && { ax: ax + inside - x }) };
}
