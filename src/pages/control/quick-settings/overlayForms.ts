// The full settings of overlays, where there are any.
import type { ComponentType } from 'react';
import { graphicIdOfKey } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { type SettingsForm, settingsForm } from '../../settings/forms/kit/settingsForm.tsx';
import { quickSettingsOf } from './quickSettingsTable.ts';

/**
 * What a form component gets: the key of the overlay whose settings it edits, so that one
 * component can serve several overlays.
 */
export interface OverlayFormProps {
  readonly overlayKey: string;
}
/**
 * A function and not a promise, so that the import starts when somebody asks for the form and not
 * when this table is loaded.
 */
type LoadForm = () => Promise<SettingsForm>;

// biome-ignore format: one overlay a line
export const overlayForms: { readonly [K in OverlayKey]?: LoadForm } = {
  // The pattern of all entries: import the module with the rows, then wrap the rows in a form.
  // Modules are evaluated once, but settingsForm runs anew on each call of a loader, and nothing
  // here keeps the result. Keys are checked against OverlayKey, and one may be left out, which
  // means that the overlay has no full form. The two driver cam cards share a module whose
  // camCardRows is a function, called with 1 or 2.
  battle: () => import('../../settings/forms/analysis/driverGraphicRows.ts').then((m) => settingsForm(m.battleRows)),
  'battle-card': () => import('../../settings/forms/analysis/driverGraphicRows.ts').then((m) => settingsForm(m.battleCardRows)),
  'booth-cams': () => import('../../settings/forms/cameras/boothCamsRows.tsx').then((m) => settingsForm(m.boothCamsRows)),
  'broadcast-team': () => import('../../settings/forms/cameras/broadcastTeamRows.ts').then((m) => settingsForm(m.broadcastTeamRows)),
  'car-render': () => import('../../settings/forms/raceState/carRenderRows.tsx').then((m) => settingsForm(m.carRenderRows)),
  'career-card': () => import('../../settings/forms/analysis/driverGraphicRows.ts').then((m) => settingsForm(m.careerCardRows)),
  'caution-counter': () => import('../../settings/forms/raceState/cautionCounterRows.tsx').then((m) => settingsForm(m.cautionCounterRows)),
  'championship-bubble': () => import('../../settings/forms/championship/cardRows.ts').then((m) => settingsForm(m.bubbleRows)),
  'championship-finals': () => import('../../settings/forms/championship/cardRows.ts').then((m) => settingsForm(m.finalsRows)),
  'championship-hero': () => import('../../settings/forms/championship/cardRows.ts').then((m) => settingsForm(m.heroRows)),
  'championship-standings': () => import('../../settings/forms/championship/standingsRows.ts').then((m) => settingsForm(m.standingsRows)),
  'championship-ticker': () => import('../../settings/forms/championship/cardRows.ts').then((m) => settingsForm(m.tickerRows)),
  'championship-titlefight': () => import('../../settings/forms/championship/cardRows.ts').then((m) => settingsForm(m.titleFightRows)),
  'draft-packs': () => import('../../settings/forms/analysis/raceGraphicRows.ts').then((m) => settingsForm(m.draftPacksRows)),
  'driver-cam-card': () => import('../../settings/forms/cameras/camCardRows.tsx').then((m) => settingsForm(m.camCardRows(1))),
  'driver-cam-card-2': () => import('../../settings/forms/cameras/camCardRows.tsx').then((m) => settingsForm(m.camCardRows(2))),
  'driver-cam-wall': () => import('../../settings/forms/cameras/camWallRows.tsx').then((m) => settingsForm(m.camWallRows)),
  'driver-card': () => import('../../settings/forms/drivers/driverCardRows.tsx').then((m) => settingsForm(m.driverCardRows)),
  'fastest-lap': () => import('../../settings/forms/analysis/raceGraphicRows.ts').then((m) => settingsForm(m.fastestLapRows)),
  'flag-banner': () => import('../../settings/forms/raceState/flagRows.ts').then((m) => settingsForm(m.flagBannerRows)),
  'flag-board': () => import('../../settings/forms/raceState/flagRows.ts').then((m) => settingsForm(m.flagBoardRows)),
  'free-pass': () => import('../../settings/forms/raceState/freePassRows.ts').then((m) => settingsForm(m.freePassRows)),
  // The entries are in alphabetical order of their keys, which makes a missing overlay easier to
  // spot.
  grid: () => import('../../settings/forms/boards/gridRows.ts').then((m) => settingsForm(m.gridRows)),
  'horizontal-leaderboard': () => import('../../settings/forms/analysis/driverGraphicRows.ts').then((m) => settingsForm(m.horizontalRows)),
  'hot-lap-cards': () => import('../../settings/forms/qualifying/hotLapRows.ts').then((m) => settingsForm(m.hotLapRows)),
  'laps-led': () => import('../../settings/forms/raceCards/lapsLedRows.ts').then((m) => settingsForm(m.lapsLedRows)),
  // The key and the rows have different names here: the settings of the leaderboard are the
  // tower's rows.
  leaderboard: () => import('../../settings/forms/tower/towerRows.ts').then((m) => settingsForm(m.towerRows)),
  // Shares its module with draft-packs, fastest-lap and weather-banner, so loading one of these
  // forms fetches the rows of all four. The yazrek-movers entry is separate and has rows of its
  // own.
  movers: () => import('../../settings/forms/analysis/raceGraphicRows.ts').then((m) => settingsForm(m.moversRows)),
  'norvane-pit-strategy': () => import('../../settings/forms/raceState/pitStrategyRows.tsx').then((m) => settingsForm(m.pitStrategyRows)),
  'norvane-track-intro': () => import('../../settings/forms/raceState/trackIntroRows.tsx').then((m) => settingsForm(m.trackIntroRows)),
  'onboard-bug': () => import('../../settings/forms/cameras/onboardBugRows.ts').then((m) => settingsForm(m.onboardBugRows)),
  'ones-to-watch': () => import('../../settings/forms/drivers/onesToWatchRows.ts').then((m) => settingsForm(m.onesToWatchRows)),
  'pit-popup': () => import('../../settings/forms/raceCards/pitPopupRows.ts').then((m) => settingsForm(m.pitPopupRows)),
  podium: () => import('../../settings/forms/boards/podiumRows.ts').then((m) => settingsForm(m.podiumRows)),
  'position-chart': () => import('../../settings/forms/analysis/positionChartRows.ts').then((m) => settingsForm(m.positionChartRows)),
  'qualifying-status': () => import('../../settings/forms/qualifying/statusRows.tsx').then((m) => settingsForm(m.qualifyingStatusRows)),
  'race-info': () => import('../../settings/forms/raceCards/raceInfoRows.ts').then((m) => settingsForm(m.raceInfoRows)),
  'race-recap': () => import('../../settings/forms/raceCards/raceRecapRows.tsx').then((m) => settingsForm(m.raceRecapRows)),
  // Comes from the same module as battle, battle-card, career-card and horizontal-leaderboard; a
  // change to something shared there reaches all five forms.
  relative: () => import('../../settings/forms/analysis/driverGraphicRows.ts').then((m) => settingsForm(m.relativeRows)),
  results: () => import('../../settings/forms/boards/resultsRows.ts').then((m) => settingsForm(m.resultsRows)),
  sponsors: () => import('../../settings/forms/sponsors/sponsorsRows.ts').then((m) => settingsForm(m.sponsorsRows)),
  'stage-counter': () => import('../../settings/forms/raceCards/stageRows.ts').then((m) => settingsForm(m.stageRows)),
  // Not to be confused with qualifying-status, whose rows come from a module of nearly the same
  // name in the qualifying folder.
  status: () => import('../../settings/forms/raceState/statusRows.ts').then((m) => settingsForm(m.statusRows)),
  'stayed-out': () => import('../../settings/forms/raceCards/stayedOutRows.tsx').then((m) => settingsForm(m.stayedOutRows)),
  // Stings and sponsors share a folder but not a module, so each form loads without the other's
  // rows.
  stings: () => import('../../settings/forms/sponsors/stingsRows.tsx').then((m) => settingsForm(m.stingsRows)),
  telemetry: () => import('../../settings/forms/raceState/telemetryRows.ts').then((m) => settingsForm(m.telemetryRows)),
  // Two modules export a tickerRows: this one for the race ticker, and cardRows.ts for
  // championship-ticker. Mixing up the paths would still give a valid form, but the wrong one.
  ticker: () => import('../../settings/forms/raceState/tickerRows.tsx').then((m) => settingsForm(m.tickerRows)),
  'track-map': () => import('../../settings/forms/raceState/trackMapRows.ts').then((m) => settingsForm(m.trackMapRows)),
  'weather-banner': () => import('../../settings/forms/analysis/raceGraphicRows.ts').then((m) => settingsForm(m.weatherBannerRows)),
  'yazrek-movers': () => import('../../settings/forms/championship/yazrekRows.ts').then((m) => settingsForm(m.yazrekMoversRows)),
  'yazrek-next-round': () => import('../../settings/forms/championship/yazrekRows.ts').then((m) => settingsForm(m.yazrekNextRoundRows)),
  'yazrek-season-card': () => import('../../settings/forms/championship/yazrekRows.ts').then((m) => settingsForm(m.yazrekSeasonRows)),
  'yazrek-title-fight': () => import('../../settings/forms/championship/yazrekRows.ts').then((m) => settingsForm(m.yazrekTitleFightRows)),
  'zeb-safety-car': () => import('../../settings/forms/raceState/safetyCarRows.ts').then((m) => settingsForm(m.safetyCarRows)),
};

/** What the operator's own graphics offer to change on air. */
export const graphicControls: (() => Promise<ComponentType<OverlayFormProps>>) | null = null;

/**
 * Takes any string, since keys of custom graphics are not in OverlayKey; the cast just lets it
 * index the table. A key without an entry gives null. The loader is returned uncalled, so asking
 * costs no import.
 */
export function overlayFormOf(overlayKey: string): LoadForm | null {
  return overlayForms[overlayKey as OverlayKey] ?? null;
}

/**
 * Tells whether there is anything to change for an overlay, from three sources: a custom graphic,
 * a full form, or rows in the quick table. It answers synchronously and loads no form, so it can
 * be asked for a whole list of overlays.
 */
export function hasQuickSettings(overlayKey: string): boolean {
  // A key that yields a graphic id belongs to a custom graphic, and that alone is enough for a
  // yes, without a look at the tables.
  const isCustom = graphicIdOfKey(overlayKey) !== null;
  // For example, "battle" is answered by its entry in overlayForms, and the quick table is not
  // consulted. A key with no graphic id, no form and an empty list of quick rows gives false.
  return isCustom || overlayFormOf(overlayKey) !== null || quickSettingsOf(overlayKey).length > 0;
}
