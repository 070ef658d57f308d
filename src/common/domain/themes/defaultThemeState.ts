// The look of a new installation. Pages on air only read it: their build takes the value below in place of the tables that
// it comes from, so this file exports no other value.
import { type ThemeState, themeState } from './state.ts';

export const defaultThemeState: ThemeState = themeState.fallback;
