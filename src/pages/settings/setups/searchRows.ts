// What the search of the settings finds around set-ups.
import type { SearchRow } from '../searchRow.ts';
import './setupTexts.ts';

export const setupRows: readonly SearchRow[] = [
  {
    labelKey: 'control.settings.seriesProfiles.list.label',
    termsKey: 'control.settings.seriesProfiles.terms',
  },
  { labelKey: 'control.settings.seriesProfiles.autoApply.label' },
];
