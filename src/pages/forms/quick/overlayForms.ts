// The full settings of overlays, where there are any.
import type { ComponentType } from 'react';
import { graphicIdOfKey } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type { OverlayFormProps } from '../kit/rows.ts';
import { type SettingsForm, settingsForm } from '../kit/settingsForm.tsx';
import { quickSettingsOf } from './quickSettingsTable.ts';

/**
 * A function rather than a promise, because import() starts loading as soon as it runs: a table of
 * promises would fetch every form at once. This way a form's code is fetched when its loader is
 * called. A failed import rejects the returned promise, which is left to whoever called the
 * loader.
 */
type LoadForm = () => Promise<SettingsForm>;

// biome-ignore format: one overlay a line
export const overlayForms: { readonly [K in OverlayKey]?: LoadForm } = {
  // Each entry loads a module, picks its rows and has settingsForm turn them into a component. The
  // rows may be a plain list, as for the hot-lap cards, or a function that is given a reader of
  // the config, as for the qualifying status; the two driver cam cards call camCardRows with 1 or
  // 2 to get theirs. Entries may share a module, which is evaluated only once however many of them
  // import it.
  battle: () => import('../analysis/driverGraphicRows.ts').then((m) => settingsForm(m.battleRows)),
  'battle-card': () => import('../analysis/driverGraphicRows.ts').then((m) => settingsForm(m.battleCardRows)),
  'booth-cams': () => import('../cameras/boothCamsRows.tsx').then((m) => settingsForm(m.boothCamsRows)),
  'broadcast-team': () => import('../cameras/broadcastTeamRows.ts').then((m) => settingsForm(m.broadcastTeamRows)),
  'car-render': () => import('../raceState/carRenderRows.tsx').then((m) => settingsForm(m.carRenderRows)),
  'career-card': () => import('../analysis/driverGraphicRows.ts').then((m) => settingsForm(m.careerCardRows)),
  'caution-counter': () => import('../raceState/cautionCounterRows.tsx').then((m) => settingsForm(m.cautionCounterRows)),
  'championship-bubble': () => import('../championship/cardRows.ts').then((m) => settingsForm(m.bubbleRows)),
  'championship-finals': () => import('../championship/cardRows.ts').then((m) => settingsForm(m.finalsRows)),
  'championship-hero': () => import('../championship/cardRows.ts').then((m) => settingsForm(m.heroRows)),
  'championship-standings': () => import('../championship/standingsRows.ts').then((m) => settingsForm(m.standingsRows)),
  'championship-ticker': () => import('../championship/cardRows.ts').then((m) => settingsForm(m.tickerRows)),
  'championship-titlefight': () => import('../championship/cardRows.ts').then((m) => settingsForm(m.titleFightRows)),
  'draft-packs': () => import('../analysis/raceGraphicRows.ts').then((m) => settingsForm(m.draftPacksRows)),
  'driver-cam-card': () => import('../cameras/camCardRows.tsx').then((m) => settingsForm(m.camCardRows(1))),
  'driver-cam-card-2': () => import('../cameras/camCardRows.tsx').then((m) => settingsForm(m.camCardRows(2))),
  'driver-cam-wall': () => import('../cameras/camWallRows.tsx').then((m) => settingsForm(m.camWallRows)),
  'driver-card': () => import('../drivers/driverCardRows.tsx').then((m) => settingsForm(m.driverCardRows)),
  'fastest-lap': () => import('../analysis/raceGraphicRows.ts').then((m) => settingsForm(m.fastestLapRows)),
  'flag-banner': () => import('../raceState/flagRows.ts').then((m) => settingsForm(m.flagBannerRows)),
  'flag-board': () => import('../raceState/flagRows.ts').then((m) => settingsForm(m.flagBoardRows)),
  'free-pass': () => import('../raceState/freePassRows.ts').then((m) => settingsForm(m.freePassRows)),
  // The mapped type ties the keys to OverlayKey, so a misspelt key does not compile. As each key
  // is optional, an overlay without an entry does compile, and overlayFormOf answers null for it.
  grid: () => import('../boards/gridRows.ts').then((m) => settingsForm(m.gridRows)),
  'horizontal-leaderboard': () => import('../analysis/driverGraphicRows.ts').then((m) => settingsForm(m.horizontalRows)),
  'hot-lap-cards': () => import('../qualifying/hotLapRows.ts').then((m) => settingsForm(m.hotLapRows)),
  'laps-led': () => import('../raceCards/lapsLedRows.ts').then((m) => settingsForm(m.lapsLedRows)),
  // The tower is filed under 'leaderboard', the same key by which TowerSectorsRow asks for the
  // tower's theme.
  leaderboard: () => import('../tower/towerRows.ts').then((m) => settingsForm(m.towerRows)),
  // Shares its module with 'draft-packs', 'fastest-lap' and 'weather-banner'; 'yazrek-movers' has
  // rows of its own in another module.
  movers: () => import('../analysis/raceGraphicRows.ts').then((m) => settingsForm(m.moversRows)),
  'norvane-career': () => import('../../partners/norvane/studio/historyRows.tsx').then((m) => settingsForm(m.careerRows)),
  'norvane-championship': () => import('../../partners/norvane/studio/historyRows.tsx').then((m) => settingsForm(m.championshipRows)),
  'norvane-head-to-head': () => import('../../partners/norvane/studio/historyRows.tsx').then((m) => settingsForm(m.headToHeadRows)),
  'norvane-last-here': () => import('../../partners/norvane/studio/historyRows.tsx').then((m) => settingsForm(m.lastHereRows)),
  'norvane-pit-strategy': () => import('../raceState/pitStrategyRows.tsx').then((m) => settingsForm(m.pitStrategyRows)),
  'norvane-track-intro': () => import('../raceState/trackIntroRows.tsx').then((m) => settingsForm(m.trackIntroRows)),
  'onboard-bug': () => import('../cameras/onboardBugRows.ts').then((m) => settingsForm(m.onboardBugRows)),
  'ones-to-watch': () => import('../drivers/onesToWatchRows.ts').then((m) => settingsForm(m.onesToWatchRows)),
  'pit-popup': () => import('../raceCards/pitPopupRows.ts').then((m) => settingsForm(m.pitPopupRows)),
  podium: () => import('../boards/podiumRows.ts').then((m) => settingsForm(m.podiumRows)),
  'position-chart': () => import('../analysis/positionChartRows.ts').then((m) => settingsForm(m.positionChartRows)),
  'qualifying-status': () => import('../qualifying/statusRows.tsx').then((m) => settingsForm(m.qualifyingStatusRows)),
  'race-info': () => import('../raceCards/raceInfoRows.ts').then((m) => settingsForm(m.raceInfoRows)),
  'race-recap': () => import('../raceCards/raceRecapRows.tsx').then((m) => settingsForm(m.raceRecapRows)),
  // Comes from the same module as 'battle', 'battle-card', 'career-card' and
  // 'horizontal-leaderboard', so a change to what that module imports affects the loading of all
  // five.
  relative: () => import('../analysis/driverGraphicRows.ts').then((m) => settingsForm(m.relativeRows)),
  results: () => import('../boards/resultsRows.ts').then((m) => settingsForm(m.resultsRows)),
  sponsors: () => import('../sponsors/sponsorsRows.ts').then((m) => settingsForm(m.sponsorsRows)),
  'stage-counter': () => import('../raceCards/stageRows.ts').then((m) => settingsForm(m.stageRows)),
  // Not to be confused with the statusRows file of the qualifying folder, which serves
  // 'qualifying-status'. The exports have different names, so a mixed-up path fails to compile.
  status: () => import('../raceState/statusRows.ts').then((m) => settingsForm(m.statusRows)),
  'stayed-out': () => import('../raceCards/stayedOutRows.tsx').then((m) => settingsForm(m.stayedOutRows)),
  stings: () => import('../sponsors/stingsRows.tsx').then((m) => settingsForm(m.stingsRows)),
  telemetry: () => import('../raceState/telemetryRows.ts').then((m) => settingsForm(m.telemetryRows)),
  // Here a mixed-up path would not stand out by name: the module behind 'championship-ticker'
  // exports tickerRows too, so the path alone decides which form opens.
  ticker: () => import('../raceState/tickerRows.tsx').then((m) => settingsForm(m.tickerRows)),
  'track-map': () => import('../raceState/trackMapRows.ts').then((m) => settingsForm(m.trackMapRows)),
  'weather-banner': () => import('../analysis/raceGraphicRows.ts').then((m) => settingsForm(m.weatherBannerRows)),
  'yazrek-movers': () => import('../championship/yazrekRows.ts').then((m) => settingsForm(m.yazrekMoversRows)),
  'yazrek-next-round': () => import('../championship/yazrekRows.ts').then((m) => settingsForm(m.yazrekNextRoundRows)),
  'yazrek-season-card': () => import('../championship/yazrekRows.ts').then((m) => settingsForm(m.yazrekSeasonRows)),
  'yazrek-title-fight': () => import('../championship/yazrekRows.ts').then((m) => settingsForm(m.yazrekTitleFightRows)),
  'zeb-safety-car': () => import('../raceState/safetyCarRows.ts').then((m) => settingsForm(m.safetyCarRows)),
};

/** What the operator's own graphics offer to change on air. */
export const graphicControls = (): Promise<ComponentType<OverlayFormProps>> =>
  import('../raceDay/RaceDayBoard.tsx').then((m) => m.RaceDayControls);

/**
 * Accepts any string, since keys of the operator's own graphics are passed in as well. It hands
 * out the loader without calling it, and it is the same function each time, so a component can
 * pass it to lazyPage on every render without making a new one.
 */
export function overlayFormOf(overlayKey: string): LoadForm | null {
  // The cast has no effect at run time: a key without an entry yields undefined, which becomes
  // null. The quick settings then leave out the full form and show just the layout and camera
  // rows, or neither in the studio.
  return overlayForms[overlayKey as OverlayKey] ?? null;
}

/**
 * Answers at once and loads nothing, as it only asks whether a loader or rows exist.
 */
export function hasQuickSettings(overlayKey: string): boolean {
  // The operator's own graphics have no entry in the table, because graphicControls serves them
  // all; without this test they could be taken for overlays with no settings.
  const isCustom = graphicIdOfKey(overlayKey) !== null;
  // One of the three is enough: an overlay with no form but two quick rows gives false, false, 2 >
  // 0 and so true.
  return isCustom || overlayFormOf(overlayKey) !== null || quickSettingsOf(overlayKey).length > 0;
}
