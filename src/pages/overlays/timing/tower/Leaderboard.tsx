/*
 * Chooses the tower component from the theme's id and the configured road style, mounts it inside
 * a wrapper and reports that wrapper as a cover named 'tower'.
 */
import './tower.css';
import { useState } from 'react';
import { useCoverReport } from '../../../core/frame/covers.tsx';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { towerDrawing } from './contracts.ts';

/** The running order of the field, in the drawing that its theme has for it. */
export function Leaderboard() {
  useSceneClass('leaderboard');
  const themeId = useOverlayThemeId('leaderboard');
  const roadStyle = useSceneValue((config) => config.leaderboard.roadStyle);
  const Tower = lazyPage(towerDrawing(themeId, roadStyle));
  // State rather than a ref: setting it renders again, so useCoverReport gets the mounted element
  // after its first null.
  const [home, setHome] = useState<Element | null>(null);
  useCoverReport('tower', home, true);
  return (
    <div ref={setHome} className="lb-home">
      <Tower />
    </div>
  );
}
