// How an overlay is drawn in a theme and with the operator's settings, where that is no part of its own code. For those who
// fetch it ahead: the overlays find their drawings by themselves.
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { battleLooks } from './graphics/battle/battleLooks.ts';
import { driverCardLooks, driverCardStyles, loadClassicCard } from './graphics/driver/driverCardLooks.ts';
import { statusLooks } from './graphics/flags/statusLooks.ts';
import { loadLeagueFigures } from './graphics/looks/loadLeagueFigures.ts';
import { gridDrawing, gridIntro } from './timing/grid/gridDrawing.ts';
import { podiumLooks } from './timing/podium/podiumLooks.ts';
import { fastestLapLooks } from './timing/popups/fastestLapLooks.ts';
import { resultsLooks } from './timing/results/contracts.ts';
import { penaltyLooks } from './timing/session/penaltyLooks.ts';
import { pitCardLooks } from './timing/session/pitCardLooks.ts';
import { towerDrawing } from './timing/tower/contracts.ts';

type Load = (() => Promise<unknown>) | undefined;
type FindLook = (themeId: string, config: SceneConfig) => Load | readonly Load[];

export const overlayLooks: { readonly [K in OverlayKey]?: FindLook } = {
  battle: (themeId) => battleLooks[themeId],
  'driver-card': (themeId, { driverCard: { style }, norvaneLeagueData }) => [
    driverCardLooks[themeId] ?? (style === 'classic' ? loadClassicCard : driverCardStyles[style]),
    themeId === 'norvane' && norvaneLeagueData?.driverCard.length ? loadLeagueFigures : undefined,
  ],
  'fastest-lap': (themeId) => fastestLapLooks[themeId],
  grid: (themeId, { grid }) => gridDrawing(grid.style, themeId) ?? gridIntro,
  leaderboard: (themeId, { leaderboard }) => towerDrawing(themeId, leaderboard.roadStyle),
  penalty: (themeId) => penaltyLooks[themeId],
  'pit-popup': (themeId) => pitCardLooks[themeId],
  podium: (themeId) => podiumLooks[themeId],
  results: (themeId) => resultsLooks[themeId],
  status: (themeId) => statusLooks[themeId],
};
