import { useSyncExternalStore } from 'react';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { currentThemeState, followTheme } from './pageTheme.ts';

/** What viewers have, also where the page around it shows another look. */
export const useThemeOnAir = (): ThemeState => useSyncExternalStore(followTheme, currentThemeState);
