// What the search of the settings finds in these sections.
import type { SearchRow } from '../searchRow.ts';
import './accountTexts.ts';
import { profileFields } from './profileFields.ts';

export const accountRows: readonly SearchRow[] = [
  { labelKey: 'control.settings.account.signOut.action', termsKey: 'control.settings.account.signOut.terms' },
  { labelKey: 'control.settings.account.reset.open' },
];

/**
 * Follows `profileFields`, so a field added there gets a search row too. The fields for social
 * accounts have none here.
 */
export const profileRows: readonly SearchRow[] = [
  { labelKey: 'control.settings.profile.photo' },
  ...profileFields.map(({ labelKey }) => ({ labelKey })),
];
