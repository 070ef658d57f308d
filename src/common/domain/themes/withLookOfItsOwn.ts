import type { ThemeState } from './state.ts';

/**
 * For a copy of a set-up, and for the next show in the look of the one before: it looks the same. Nothing is stored under
 * the new id, so the first change begins a look from what is there, and leaves the original's alone.
 */
export function withLookOfItsOwn(theme: ThemeState): ThemeState {
  if (!theme.customThemeId) return theme;
  const random = Math.random().toString(36).slice(2, 12).padEnd(10, '0');
  return { ...theme, customThemeId: `look-${random}` };
}
