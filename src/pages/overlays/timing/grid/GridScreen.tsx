import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { useSceneStore } from '../../../core/scene/sceneStore.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { gridDrawing, gridIntro } from './gridDrawing.ts';

/** The starting grid in the style that the operator has chosen. */
export function GridScreen() {
  const themeId = useOverlayThemeId('grid');
  const style = useSceneValue((config) => config.grid.style);
  const drawing = gridDrawing(style, themeId);
  if (!drawing) return <IntroStyle />;
  const Style = lazyPage(drawing);
  return <Style />;
}

/** Its cards also have a switch of their own, for when the grid itself is off. */
function IntroStyle() {
  const active = useSceneValue((config) => config.grid.active);
  const isOn = useForcedShow() || active;
  const ownActive = useSceneValue((config) => config.gridIntro.active);
  const { change } = useSceneStore();
  const Intro = lazyPage(gridIntro);
  return (
    <Intro
      gridActive={ownActive && !isOn ? undefined : isOn}
      onFinished={active ? () => change({ grid: { active: false } }) : undefined}
    />
  );
}
