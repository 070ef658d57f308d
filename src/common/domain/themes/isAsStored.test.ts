/*
 * Lays a look over the default theme state, then checks which differences still count as the same
 * look.
 */
import { expect, test } from 'vitest';
import { defaultThemeState } from './defaultThemeState.ts';
import { isAsStored } from './isAsStored.ts';
import { customThemeChange } from './themeChanges.ts';

test('a look that was saved without going on air is told from the one that viewers have', () => {
  const look = { id: 'cup', base: 'road', colors: { accent: '#00ff88' } };
  const live = { ...defaultThemeState, ...customThemeChange(defaultThemeState, look) };
  expect(isAsStored(look, live)).toBe(true);
  expect(isAsStored({ ...look, colors: { accent: '#ff8800' } }, live)).toBe(false);
  expect(isAsStored({ ...look, pageStyles: {} }, live)).toBe(true);
  // The brand is left out of the comparison, so another league name doesn't make the look a
  // different one.
  expect(isAsStored(look, { ...live, brand: { ...live.brand, leagueName: 'Birch Cup' } })).toBe(true);
});
