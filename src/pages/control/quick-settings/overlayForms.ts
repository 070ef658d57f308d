// The full settings of overlays, where there are any.
import type { ComponentType } from 'react';
import { graphicIdOfKey } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { settingsForm } from '../../settings/forms/kit/settingsForm.tsx';
import { quickSettingsOf } from './quickSettingsTable.ts';

export interface OverlayFormProps {
  readonly overlayKey: string;
}
type LoadForm = () => Promise<ComponentType<OverlayFormProps>>;

// biome-ignore format: one overlay a line
export const overlayForms: { readonly [K in OverlayKey]?: LoadForm } = {
  grid: () => import('../../settings/forms/boards/gridRows.ts').then((m) => settingsForm(m.gridRows)),
  'hot-lap-cards': () => import('./hotLapRows.ts').then((m) => settingsForm(m.hotLapRows)),
  'laps-led': () => import('../../settings/forms/raceCards/lapsLedRows.ts').then((m) => settingsForm(m.lapsLedRows)),
  leaderboard: () => import('../../settings/forms/tower/towerRows.ts').then((m) => settingsForm(m.towerRows)),
  'pit-popup': () => import('../../settings/forms/raceCards/pitPopupRows.ts').then((m) => settingsForm(m.pitPopupRows)),
  podium: () => import('../../settings/forms/boards/podiumRows.ts').then((m) => settingsForm(m.podiumRows)),
  'race-info': () => import('../../settings/forms/raceCards/raceInfoRows.ts').then((m) => settingsForm(m.raceInfoRows)),
  'race-recap': () => import('../../settings/forms/raceCards/raceRecapRows.tsx').then((m) => settingsForm(m.raceRecapRows)),
  results: () => import('../../settings/forms/boards/resultsRows.ts').then((m) => settingsForm(m.resultsRows)),
  sponsors: () => import('../../settings/forms/sponsors/sponsorsRows.ts').then((m) => settingsForm(m.sponsorsRows)),
  'stage-counter': () => import('../../settings/forms/raceCards/stageRows.ts').then((m) => settingsForm(m.stageRows)),
  'stayed-out': () => import('../../settings/forms/raceCards/stayedOutRows.tsx').then((m) => settingsForm(m.stayedOutRows)),
  stings: () => import('../../settings/forms/sponsors/stingsRows.tsx').then((m) => settingsForm(m.stingsRows)),
};

/** What the operator's own graphics offer to change on air. */
export const graphicControls: LoadForm | null = null;

export function overlayFormOf(overlayKey: string): LoadForm | null {
  return overlayForms[overlayKey as OverlayKey] ?? null;
}

export function hasQuickSettings(overlayKey: string): boolean {
  const isCustom = graphicIdOfKey(overlayKey) !== null;
  return isCustom || overlayFormOf(overlayKey) !== null || quickSettingsOf(overlayKey).length > 0;
}
