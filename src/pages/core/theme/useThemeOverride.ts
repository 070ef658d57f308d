import { use } from 'react';
import { ThemeIdOverrideContext } from './ThemeIdOverrideContext.ts';

/** The theme that a preview forces; null = the overlay's own or the one on air. */
export function useThemeOverride(): string | null {
  return use(ThemeIdOverrideContext);
}
