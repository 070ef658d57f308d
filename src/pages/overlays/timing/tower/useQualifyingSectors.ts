/*
 * Answers one yes or no from the scene, under two themes: that of the session settles which
 * showcaller rules are in force, that of the leaderboard whether its look is made of columns.
 */
import type { SessionKind } from '#common/domain/enums.ts';
import { effectiveShowcaller, isShowcallerActive } from '#common/domain/scene/showcallerRules.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useSessionThemeId } from '../../../core/theme/useSessionThemeId.ts';
import { isColumnTowerLook } from '../../../logic/tower/towerLook.ts';

/** Whether the tower adds the sectors to its columns: while hot laps are called, if the operator wants them. */
export function useQualifyingSectors(kind: SessionKind): boolean {
  const themeId = useOverlayThemeId('leaderboard');
  const sessionThemeId = useSessionThemeId();
  // The selector gives a plain boolean, so no comparison of its own is needed here, unlike for one
  // that builds an object.
  return useSceneValue(({ showcaller, leaderboard }) => {
    const { enabled, qualifying } = effectiveShowcaller(showcaller, sessionThemeId);
    return (
      enabled &&
      qualifying.towerSectors &&
      isShowcallerActive(qualifying.mode, kind) &&
      isColumnTowerLook(themeId, leaderboard.roadStyle)
    );
  });
}
