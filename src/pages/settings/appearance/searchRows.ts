// What the search of the settings finds in these sections.
import type { SearchRow } from '../searchRow.ts';
import '../settingsTexts.ts';
import './appearanceTexts.ts';

/**
 * The keys are found in the texts that the two bare imports above register, so those must stay
 * although nothing is taken from them by name. The sticky row has no terms of its own; its atKey
 * is the label key of the row before it.
 */
export const appearanceRows: readonly SearchRow[] = [
  { labelKey: 'control.settings.appearance.mode.label', termsKey: 'control.settings.appearance.mode.terms' },
  { labelKey: 'control.settings.sim.label', termsKey: 'control.settings.sim.terms' },
  { labelKey: 'control.settings.perfWarning.label', termsKey: 'control.settings.perfWarning.terms' },
  { labelKey: 'control.settings.startMaximized.label', termsKey: 'control.settings.startMaximized.terms' },
  { labelKey: 'control.settings.navviews.label', termsKey: 'control.settings.navviews.terms' },
  { labelKey: 'control.settings.navviews.quickcue.sticky', atKey: 'control.settings.navviews.label' },
  { labelKey: 'control.studioAccess.settings.title', termsKey: 'control.studioAccess.settings.terms' },
];

/**
 * Terms are optional, as the developer row shows, and need not share the prefix of their label.
 */
export const resetRows: readonly SearchRow[] = [
  { labelKey: 'control.settings.reset.diag.label', termsKey: 'control.settings.reset.diag.terms' },
  { labelKey: 'control.telemetry.settingLabel', termsKey: 'control.telemetry.terms' },
  { labelKey: 'control.settings.developer.label' },
  { labelKey: 'control.settings.group.danger', termsKey: 'control.settings.reset.terms' },
];
