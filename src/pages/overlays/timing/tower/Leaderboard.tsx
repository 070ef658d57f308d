import './tower.css';
import { towerFamily } from '#common/domain/themes/lookup.ts';
import { lazyPage } from '../../../core/boot/lazyPage.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { findLook } from './contracts.ts';

/** The running order of the field, in the drawing that its theme has for it. */
export function Leaderboard() {
  useSceneClass('leaderboard');
  const themeId = useOverlayThemeId('leaderboard');
  const roadStyle = useSceneValue((config) => config.leaderboard.roadStyle);
  const family = towerFamily(themeId, roadStyle);
  const look = findLook('leaderboard', family === 'standard' ? themeId : family, 'standard');
  const Tower = look && lazyPage(look);
  return <div className="lb-home">{Tower && <Tower />}</div>;
}
