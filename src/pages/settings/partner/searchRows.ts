// What the search of the settings finds around the outside scoring service.
import type { SearchRow } from '../searchRow.ts';
import './partnerTexts.ts';

const section = 'league-yazrek';

export const yazrekRows: readonly SearchRow[] = [
  { section, labelKey: 'control.settings.yazrek.key.label', termsKey: 'control.settings.yazrek.terms' },
  { section, labelKey: 'control.settings.yazrek.discover.label' },
];
