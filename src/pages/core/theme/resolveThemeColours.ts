import { type ThemeColourKey, themeColourTokens } from '#common/domain/themes/colours.ts';
import { findTheme, recommendedTheme } from '#common/domain/themes/lookup.ts';
import { readableInk } from './colour.ts';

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
  const all = Object.fromEntries(entries) as Record<ThemeColourKey, string>;
  return colors.line?.trim() || !turnsPanels(colors, themeId) ? all : { ...all, line: all.text };
}

/** Panels are light where the theme's are dark, or dark where they are light: its lines would not be seen on them. */
export function turnsPanels({ panel }: ThemeColours, themeId?: string): boolean {
  const own = panel?.trim();
  return own ? readableInk(own) !== readableInk(resolveThemeColours({}, themeId).panel) : false;
}
