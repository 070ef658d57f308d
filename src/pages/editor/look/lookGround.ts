// What a look is laid over: whatever it leaves open stays as it is there.
import { createContext, use, useMemo, useSyncExternalStore } from 'react';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { applyThemePatch } from '#common/domain/themes/themePatch.ts';
import { currentThemeState, followTheme } from '../../core/theme/pageTheme.ts';
import { customThemeChange } from '../../core/theme/themeChanges.ts';
import type { CustomTheme } from '../state/look.ts';

/** Null: the look on air. */
export const LookGroundContext = createContext<ThemeState | null>(null);

export function useLookGround(): ThemeState {
  const onAir = useSyncExternalStore(followTheme, currentThemeState);
  return use(LookGroundContext) ?? onAir;
}

/** The look as viewers would have it. */
export function useThemeOf(look: CustomTheme): ThemeState {
  const ground = useLookGround();
  return useMemo(() => applyThemePatch(ground, customThemeChange(ground, look)), [ground, look]);
}
