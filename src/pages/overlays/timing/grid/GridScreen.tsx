import { lazyPage, preparePage } from '../../../core/boot/lazyPage.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useSceneStore } from '../../../core/scene/sceneStore.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';

const styles = {
  asphalt: () => import('./AsphaltGrid.tsx').then((m) => m.AsphaltGrid),
  cards: () => import('./CardsGrid.tsx').then((m) => m.CardsGrid),
  featured: () => import('./FeaturedGrid.tsx').then((m) => m.FeaturedGrid),
  lanes: () => import('./LanesGrid.tsx').then((m) => m.LanesGrid),
  walk: () => import('./ferro/FerroGridWalk.tsx').then((m) => m.FerroGridWalk),
};
const intro = () => import('./GridIntro.tsx').then((m) => m.GridIntro);
// At hand before the grid is switched on: what has to be fetched then is on air too late.
for (const load of [intro, ...Object.values(styles)]) preparePage(load).catch(() => {});

/** The starting grid in the style that the operator has chosen. */
export function GridScreen() {
  const themeId = useOverlayThemeId('grid');
  const style = useSceneValue((config) => config.grid.style);
  const isWalk = themeId === 'ferro-signal' && (style === 'asphalt' || style === 'intro');
  if (style === 'intro' && !isWalk) return <IntroStyle />;
  const Style = lazyPage(styles[isWalk || style === 'intro' ? 'walk' : style]);
  return <Style />;
}

/** Its cards also have a switch of their own, for when the grid itself is off. */
function IntroStyle() {
  const active = useSceneValue((config) => config.grid.active);
  const isOn = useForcedShow() || active;
  const ownActive = useSceneValue((config) => config.gridIntro.active);
  const { change } = useSceneStore();
  const Intro = lazyPage(intro);
  return (
    <Intro
      gridActive={ownActive && !isOn ? undefined : isOn}
      onFinished={active ? () => change({ grid: { active: false } }) : undefined}
    />
  );
}
