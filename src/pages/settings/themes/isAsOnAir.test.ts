/*
 * Checks when a stored look counts as the one on air, against a live state built with
 * `customThemeChange` itself.
 */
import { expect, test } from 'vitest';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { customThemeChange } from '../../core/theme/themeChanges.ts';
import { isAsOnAir } from './isAsOnAir.ts';

test('a look that was saved without going on air is told from the one that viewers have', () => {
  const look = { id: 'cup', base: 'road', colors: { accent: '#00ff88' } };
  const live = { ...defaultThemeState, ...customThemeChange(defaultThemeState, look) };
  expect(isAsOnAir(look, live)).toBe(true);
  expect(isAsOnAir({ ...look, colors: { accent: '#ff8800' } }, live)).toBe(false);
  // An empty field equals an absent one, and a changed league name doesn't count as a different
  // look.
  expect(isAsOnAir({ ...look, pageStyles: {} }, live)).toBe(true);
  expect(isAsOnAir(look, { ...live, brand: { ...live.brand, leagueName: 'Birch Cup' } })).toBe(true);
});
