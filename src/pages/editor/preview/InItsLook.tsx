import { type ReactNode, use } from 'react';
import { ThemeStateContext } from '../../core/theme/ThemeStateContext.ts';
import { ThemeScope } from './ThemeScope.tsx';

/** Draws a graphic in the look within which it is edited; without one in the look on air. */
export function InItsLook({ children }: { children: ReactNode }) {
  const theme = use(ThemeStateContext);
  return theme ? <ThemeScope theme={theme}>{children}</ThemeScope> : children;
}
