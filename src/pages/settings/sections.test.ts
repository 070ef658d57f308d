/*
 * Checks that each section and league id offered to other pages leads somewhere; ids whose panel
 * isn't registered would fail too.
 */
import { expect, test } from 'vitest';
import { leagueSectionIds, settingsSectionIds } from '../control/settingsPages.ts';
import { settingsPlace } from './sections.ts';

test('whatever other pages may ask for stands in the settings', () => {
  expect([...settingsSectionIds, ...leagueSectionIds].filter((id) => !settingsPlace(id))).toEqual([]);
});
