// How an overlay is drawn in a theme and with the operator's settings, where that is no part of its own code. For those who
// fetch it ahead: the overlays find their drawings by themselves. Each table comes alone, or every source would load them all.
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';

type Load = (() => Promise<unknown>) | undefined;
type FindLook = (themeId: string, config: SceneConfig) => Promise<Load | readonly Load[]>;

export const overlayLooks: { readonly [K in OverlayKey]?: FindLook } = {
  battle: async (themeId) => (await import('./graphics/battle/battleLooks.ts')).battleLooks[themeId],
  'driver-card': async (themeId, { driverCard: { style }, norvaneLeagueData }) => {
    const looks = await import('./graphics/driver/driverCardLooks.ts');
    const own = looks.driverCardLooks[themeId];
    const card = own ?? (style === 'classic' ? looks.loadClassicCard : looks.driverCardStyles[style]);
    if (themeId !== 'norvane' || !norvaneLeagueData?.driverCard.length) return card;
    return [card, (await import('./graphics/looks/loadLeagueFigures.ts')).loadLeagueFigures];
  },
  'fastest-lap': async (themeId) =>
    (await import('./timing/popups/fastestLapLooks.ts')).fastestLapLooks[themeId],
  grid: async (themeId, { grid }) => {
    const { gridDrawing, gridIntro } = await import('./timing/grid/gridDrawing.ts');
    return gridDrawing(grid.style, themeId) ?? gridIntro;
  },
  leaderboard: async (themeId, { leaderboard }) =>
    (await import('./timing/tower/contracts.ts')).towerDrawing(themeId, leaderboard.roadStyle),
  penalty: async (themeId) => (await import('./timing/session/penaltyLooks.ts')).penaltyLooks[themeId],
  'pit-popup': async (themeId) => (await import('./timing/session/pitCardLooks.ts')).pitCardLooks[themeId],
  podium: async (themeId) => (await import('./timing/podium/podiumLooks.ts')).podiumLooks[themeId],
  results: async (themeId) => (await import('./timing/results/contracts.ts')).resultsLooks[themeId],
  status: async (themeId) => (await import('./graphics/flags/statusLooks.ts')).statusLooks[themeId],
};
