/*
 * Gives components the theme in force where they stand, an override from the context or the one on
 * air, with setters for the latter. The setters end in `change`, which shows the fields on this
 * page and then sends them to the hub. Those that extend what is set read `currentThemeState()` at
 * the call, so they build on the theme on air, not on an override.
 */
import { use, useMemo } from 'react';
import { clampLogoScale } from '#common/domain/themes/scales.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import {
  type ApplicableTheme,
  changeColours,
  changeTheme,
  customThemeChange,
  type ThemeChange,
  withoutOldLook,
} from '#common/domain/themes/themeChanges.ts';
import { getOverlayHubClient } from '../live/pageClient.ts';
import { currentThemeState, showThemeChange } from './pageTheme.ts';
import { ThemeStateContext } from './ThemeStateContext.ts';
import { useThemeOnAir } from './useThemeOnAir.ts';

/** The theme that is shown here, and what changes the one on air for every page. */
export function useTheme() {
  // Called in its own line, since a hook behind `??` would run in some renders only.
  const onAir = useThemeOnAir();
  const theme = use(ThemeStateContext) ?? onAir;
  return useMemo(() => ({ theme, ...setters }), [theme]);
}

const setters = {
  setFont: (fontId: string) => change({ fontId }),
  setFontOverride: (fontOverride: boolean) => change({ fontOverride }),
  /** Of the control windows. */
  setMode: (controlMode: ThemeState['controlMode']) => change({ controlMode }),
  setLogoScale: (scale: number) => change({ logoScale: clampLogoScale(scale) }),
  setThemeId(themeId: string) {
    // Shown on this page only: the hub gets just what `changeTheme` returns.
    showThemeChange(withoutOldLook(currentThemeState()));
    change(changeTheme(themeId));
  },
  setBrand: (patch: Partial<ThemeState['brand']>) =>
    change({ brand: { ...currentThemeState().brand, ...patch } }),
  setColors: (patch: Readonly<Record<string, string | undefined>>) =>
    change({ colors: changeColours(currentThemeState().colors, patch) }),
  applyCustomTheme: (look: ApplicableTheme) => change(customThemeChange(currentThemeState(), look)),
};

function change(fields: ThemeChange): void {
  showThemeChange(fields);
  getOverlayHubClient().setTheme(fields);
}
