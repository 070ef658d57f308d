import equal from 'fast-deep-equal';
import type { ThemeState } from './state.ts';
import { type ApplicableTheme, customThemeChange } from './themeChanges.ts';

/** Whether a theme, on air or in a league's set-up, has this look as it is stored. Names, logos and teams can be changed without it. */
export function isAsStored(look: ApplicableTheme, theme: ThemeState): boolean {
  const { brand: _brand, teamTable: _teams, ...change } = customThemeChange(theme, look);
  return Object.entries(change).every(([key, value]) =>
    equal(filled(value), filled(theme[key as keyof typeof change])),
  );
}

/** An absent field and an empty one look the same. */
function filled(value: unknown): unknown {
  const isEmpty = !value || (typeof value === 'object' && Object.keys(value).length === 0);
  return isEmpty ? null : value;
}
