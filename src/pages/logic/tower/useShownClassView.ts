import equal from 'fast-deep-equal';
import { type TowerClassView, towerClassView } from '#common/domain/scene/towerClassView.ts';
import { isPylonFamilyTheme } from '#common/domain/themes/lookup.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';

/** What the tower shows of several classes, for operators. */
export function useShownClassView(): TowerClassView {
  const isPylon = isPylonFamilyTheme(useOverlayThemeId('leaderboard'));
  return useSceneValue(({ leaderboard }) => {
    const chosen = towerClassView(leaderboard);
    // While its pages turn, the tower shows one class after the other. Pylons have pages of their own.
    const showsAll = chosen.kind === 'followed' && leaderboard.cycleBottom && !isPylon;
    return showsAll ? ({ kind: 'all' } as const) : chosen;
  }, equal);
}
