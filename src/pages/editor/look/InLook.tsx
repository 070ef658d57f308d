import type { ReactNode } from 'react';
import { ThemeStateContext } from '../../core/theme/ThemeStateContext.ts';
import { useLook } from './lookEditor.ts';
import { useThemeOf } from './lookGround.ts';

/** What is chosen here is chosen in the open look: colour pickers offer its colours, not those on air. */
export function InLook({ children }: { children: ReactNode }) {
  return <ThemeStateContext value={useThemeOf(useLook((now) => now))}>{children}</ThemeStateContext>;
}
