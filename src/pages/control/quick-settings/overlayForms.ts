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
  grid: () => import('../availability/fire/GridSourceSettings.tsx').then((m) => m.GridSourceSettings),
  'hot-lap-cards': () => import('./hotLapRows.ts').then((m) => settingsForm(m.hotLapRows)),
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
