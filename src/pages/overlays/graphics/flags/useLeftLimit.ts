import { drawnTowerWidth, POPOUT_PX } from '#common/domain/scene/towerWidth.ts';
import { useTowerEdge } from '../../../core/frame/covers.tsx';

const GAP_PX = 12;
/** Left of a tower and what it keeps at its right: a statistic that pops out, and a gap. */
const BESIDE_TOWER_PX = 48 + POPOUT_PX + GAP_PX;
const PICTURE_PX = 1920;
/** Further right the words would have no room. */
const MOST_PX = 800;

/** Where graphics in the upper middle may begin, px: beside the theme's tower, also one that more columns have made wider. */
export function useLeftLimit(themeId: string): number {
  const widerPx = Math.min(MOST_PX, useTowerEdge() * PICTURE_PX + GAP_PX);
  return Math.max(BESIDE_TOWER_PX + drawnTowerWidth(themeId, 'card', {}), widerPx);
}
