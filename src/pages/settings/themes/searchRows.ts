// What the search of the settings finds among the themes.
import type { SearchRow } from '../searchRow.ts';
import './themeTexts.ts';

export const themeRows: readonly SearchRow[] = [
  { labelKey: 'control.themes.leagueLogo', termsKey: 'control.themes.leagueLogo.terms' },
];
