import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { resolveThemeAlias } from '#common/domain/themes/lookup.ts';
import { lazyPage, preparePage } from '../../../core/boot/lazyPage.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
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

/** The drawing of a style in a theme; null for the one that introduces the drivers. */
function drawingOf(style: SceneConfig['grid']['style'], themeId: string) {
  if (themeId === 'ferro-signal' && (style === 'asphalt' || style === 'intro')) return styles.walk;
  return style === 'intro' ? null : styles[style];
}

// At hand before the grid is switched on: what has to be fetched then is on air too late.
getOverlayHubClient().on('session', ({ sceneConfig, theme }) => {
  if (!sceneConfig) return;
  const themeId = resolveThemeAlias(sceneConfig.overlayThemes.grid || theme?.themeId || '');
  preparePage(drawingOf(sceneConfig.grid.style, themeId) ?? intro).catch(() => {});
});

/** The starting grid in the style that the operator has chosen. */
export function GridScreen() {
  const themeId = useOverlayThemeId('grid');
  const style = useSceneValue((config) => config.grid.style);
  const drawing = drawingOf(style, themeId);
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
  const Intro = lazyPage(intro);
  return (
    <Intro
      gridActive={ownActive && !isOn ? undefined : isOn}
      onFinished={active ? () => change({ grid: { active: false } }) : undefined}
    />
  );
}
