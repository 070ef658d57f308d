import { defaultFontId } from '#common/domain/themes/fonts.ts';
import { findTheme } from '#common/domain/themes/lookup.ts';
import type { ThemeSource } from '../state/look.ts';

/** The theme as it comes, also while the one on air is changed: nothing of that comes along. */
export function blankLook(base: string): ThemeSource {
  const name = findTheme(base)?.name ?? base;
  const theme = {
    id: base,
    name,
    base,
    colors: {},
    brand: { focusTeam: null },
    fontId: defaultFontId,
    fontOverride: false,
  };
  return { kind: 'custom', theme };
}
