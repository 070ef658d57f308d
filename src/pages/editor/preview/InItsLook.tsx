import { type ReactNode, use } from 'react';
import { ThemeStateContext } from '../../core/theme/ThemeStateContext.ts';
import { ThemeScope } from './ThemeScope.tsx';

/** Around whatever is drawn: it looks as the page around says, not as what is on air. */
export function InItsLook({ children }: { children: ReactNode }) {
  const theme = use(ThemeStateContext);
  return theme ? <ThemeScope theme={theme}>{children}</ThemeScope> : children;
}
