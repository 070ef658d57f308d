import { useMemo } from 'react';
import type { ThemeColourKey } from '#common/domain/themes/colours.ts';
import { resolveThemeColours } from '../../../../core/theme/resolveThemeColours.ts';
import { useLook } from '../../../look/lookEditor.ts';

/** All colours of the open look, with those that it takes from its theme. */
export function useLookColours(): Readonly<Record<ThemeColourKey, string>> {
  const own = useLook((look) => look.colors);
  const base = useLook((look) => look.base);
  return useMemo(() => resolveThemeColours(own ?? {}, base), [own, base]);
}
