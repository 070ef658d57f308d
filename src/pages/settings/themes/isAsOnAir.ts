import equal from 'fast-deep-equal';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { type ApplicableTheme, customThemeChange } from '../../core/theme/themeChanges.ts';

/** Whether viewers have this look as it is stored. Names, logos and teams can be changed without it. */
export function isAsOnAir(look: ApplicableTheme, live: ThemeState): boolean {
  const { brand: _brand, teamTable: _teams, ...change } = customThemeChange(live, look);
  return Object.entries(change).every(([key, value]) =>
    equal(filled(value), filled(live[key as keyof typeof change])),
  );
}

/** An absent field and an empty one look the same. */
function filled(value: unknown): unknown {
  const isEmpty = !value || (typeof value === 'object' && Object.keys(value).length === 0);
  return isEmpty ? null : value;
}
