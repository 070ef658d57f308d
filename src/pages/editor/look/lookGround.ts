// What a look is laid over: whatever it leaves open stays as it is there.
import { createContext, use, useMemo } from 'react';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { customThemeChange } from '#common/domain/themes/themeChanges.ts';
import { applyThemePatch } from '#common/domain/themes/themePatch.ts';
import { useThemeOnAir } from '../../core/theme/useThemeOnAir.ts';
import type { CustomTheme } from '../state/look.ts';

/** Null: the look on air. */
export const LookGroundContext = createContext<ThemeState | null>(null);

export function useLookGround(): ThemeState {
  const onAir = useThemeOnAir();
  return use(LookGroundContext) ?? onAir;
}

/** The look as viewers would have it. */
export function useThemeOf(look: CustomTheme): ThemeState {
  const ground = useLookGround();
  return useMemo(() => applyThemePatch(ground, customThemeChange(ground, look)), [ground, look]);
}
