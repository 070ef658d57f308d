import { createContext } from 'react';
import type { ThemeState } from '#common/domain/themes/state.ts';

/** The look of a part of the page that shows another one than the page itself. Null = the one on air. */
export const ThemeStateContext = createContext<ThemeState | null>(null);
