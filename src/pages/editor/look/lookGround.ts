// What a look is laid over: whatever it leaves open stays as it is there.
import { createContext, use, useSyncExternalStore } from 'react';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { currentThemeState, followTheme } from '../../core/theme/pageTheme.ts';

/** Null: the look on air. */
export const LookGroundContext = createContext<ThemeState | null>(null);

export function useLookGround(): ThemeState {
  const onAir = useSyncExternalStore(followTheme, currentThemeState);
  return use(LookGroundContext) ?? onAir;
}
