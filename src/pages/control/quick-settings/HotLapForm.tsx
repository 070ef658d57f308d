/*
 * Offers a single switch as a quick-settings form: the row reads whether the show caller is
 * enabled and writes it back, while QuickSettingsFields does the drawing and supplies config and
 * setters.
 */
import type { OverlayFormProps } from './overlayForms.ts';
import { QuickSettingsFields } from './QuickSettingsFields.tsx';
import type { QuickSettingRow } from './quickSettingsTable.ts';

const rows: readonly QuickSettingRow[] = [
  {
    kind: 'check',
    labelKey: 'control.ob.cfg.callHotLaps',
    get: ({ showcaller }) => showcaller.enabled,
    set: (enabled, { setShowcaller }) => setShowcaller({ enabled }),
  },
];

/** Without the caller there are no hot laps to show. */
export function HotLapForm({ overlayKey }: OverlayFormProps) {
  return <QuickSettingsFields overlayKey={overlayKey} rows={rows} />;
}
