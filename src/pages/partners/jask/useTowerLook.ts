import { takeoverAvailable } from '#common/domain/scene/partners/boardTakeover.ts';
import { isPylonFamilyTheme } from '#common/domain/themes/lookup.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';

interface TowerLook {
  readonly themeId: string;
  readonly isPylon: boolean;
  /** Sponsors' pieces can play over it. */
  readonly hasTakeovers: boolean;
  /** The pylon's head is drawn as on television. */
  readonly isBroadcast: boolean;
}

/** How the timing tower is drawn now. */
export function useTowerLook(): TowerLook {
  const themeId = useOverlayThemeId('leaderboard');
  const hasTakeovers = useSceneValue((config) => takeoverAvailable(themeId, config.boardTakeover));
  const isBroadcast = useSceneValue((config) => config.ovalPylon.towerStyle === 'broadcast');
  return { themeId, isPylon: isPylonFamilyTheme(themeId), hasTakeovers, isBroadcast };
}
