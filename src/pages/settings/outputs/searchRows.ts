// What the search of the settings finds in these sections.
import type { SearchRow } from '../searchRow.ts';
import './outputTexts.ts';

/**
 * Rows hold text keys instead of words, so the lists can be built once, whatever the language.
 */
export const obsRows: readonly SearchRow[] = [
  { labelKey: 'control.settings.obs.res.label', termsKey: 'control.settings.obs.res.terms' },
  { labelKey: 'control.settings.obs.previews.label', termsKey: 'control.settings.obs.previews.terms' },
  { labelKey: 'control.settings.obs.gpu.label', termsKey: 'control.settings.obs.gpu.terms' },
  { labelKey: 'control.settings.autoShots.label', termsKey: 'control.settings.autoShots.terms' },
  { labelKey: 'control.settings.obs.sources.label', termsKey: 'control.settings.obs.sources.terms' },
];

/**
 * A row may go without a terms key, as the first ones here do; it then offers its label alone.
 */
export const ndiRows: readonly SearchRow[] = [
  { labelKey: 'control.settings.ndi.enable' },
  { labelKey: 'control.settings.ndi.sourceName' },
  { labelKey: 'control.settings.ndi.fps', termsKey: 'control.settings.ndi.fps.terms' },
];

/**
 * A single row and not a list, so it can't be spread like the others.
 */
export const clipKeyRow: SearchRow = {
  labelKey: 'control.settings.clip.label',
  termsKey: 'control.settings.clip.terms',
};
