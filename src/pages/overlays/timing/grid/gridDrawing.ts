import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';

const styles = {
  asphalt: () => import('./AsphaltGrid.tsx').then((m) => m.AsphaltGrid),
  cards: () => import('./CardsGrid.tsx').then((m) => m.CardsGrid),
  featured: () => import('./FeaturedGrid.tsx').then((m) => m.FeaturedGrid),
  lanes: () => import('./LanesGrid.tsx').then((m) => m.LanesGrid),
};
const ferroWalk = () => import('./ferro/FerroGridWalk.tsx').then((m) => m.FerroGridWalk);

export const gridIntro = () => import('./GridIntro.tsx').then((m) => m.GridIntro);

/** The drawing of a style in a theme; null for the one that introduces the drivers. */
export function gridDrawing(style: SceneConfig['grid']['style'], themeId: string) {
  if (themeId === 'ferro-signal' && (style === 'asphalt' || style === 'intro')) return ferroWalk;
  return style === 'intro' ? null : styles[style];
}
