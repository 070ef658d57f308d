import { createContext } from 'react';

/** The theme that everything below is drawn in, whatever is on air. */
export const ThemeIdOverrideContext = createContext<string | null>(null);
