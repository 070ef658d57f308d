import { drawnTowerWidth, POPOUT_PX } from '../../timing/tower/towerWidth.ts';

/** Left of a tower and what it keeps at its right: a statistic that pops out, and a gap. */
const BESIDE_TOWER_PX = 48 + POPOUT_PX + 12;

/** Where graphics in the upper middle may begin beside the widest tower of the theme, px. */
export function leftLimit(themeId: string): number {
  return BESIDE_TOWER_PX + drawnTowerWidth(themeId, 'card', {});
}
