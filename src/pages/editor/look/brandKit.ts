// What graphics take from the look around them.
import { useMemo } from 'react';
import type { ThemeColourKey } from '#common/domain/themes/colours.ts';
import { findTheme } from '#common/domain/themes/lookup.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { resolveThemeColours } from '../../core/theme/resolveThemeColours.ts';
import { useTheme } from '../../core/theme/useTheme.ts';

export interface BrandKit {
  readonly themeId: string;
  readonly colours: Readonly<Record<ThemeColourKey, string>>;
  readonly fontId: string;
  readonly numberFontId?: string;
  readonly textStyles: NonNullable<ThemeState['textStyles']>;
  readonly brand: ThemeState['brand'];
}

/** Of the look on air; below a `ThemeStateContext`, as the studio of a look has it, of that one. */
export function useBrandKit(): BrandKit {
  const { theme } = useTheme();
  return useMemo(() => brandKitOf(theme), [theme]);
}

export function brandKitOf(theme: ThemeState): BrandKit {
  const { themeId, fontId, fontOverride, numberFontId, textStyles = [], brand } = theme;
  return {
    themeId,
    colours: resolveThemeColours(theme.colors, themeId),
    // Themes keep their own font until it is replaced everywhere.
    fontId: fontOverride ? fontId : (findTheme(themeId)?.font ?? fontId),
    ...(numberFontId && { numberFontId }),
    textStyles,
    brand,
  };
}
