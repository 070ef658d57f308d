import { type ThemeColourKey, themeColourTokens } from '#common/domain/themes/colours.ts';
import { findTheme, recommendedTheme } from '#common/domain/themes/lookup.ts';

export type ThemeColours = Readonly<Partial<Record<ThemeColourKey, string>>>;

/** All colours of a look: those that it leaves out are its theme's. */
export function resolveThemeColours(
  colors: ThemeColours,
  themeId: string = recommendedTheme,
): Readonly<Record<ThemeColourKey, string>> {
  const own = findTheme(themeId)?.colors ?? {};
  const entries = themeColourTokens.map(({ key, swatch }) => [
    key,
    colors[key]?.trim() || own[key] || swatch,
  ]);
  return Object.fromEntries(entries) as Record<ThemeColourKey, string>;
}
