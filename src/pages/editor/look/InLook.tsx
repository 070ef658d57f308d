import { type ReactNode, useMemo } from 'react';
import { applyThemePatch } from '#common/domain/themes/themePatch.ts';
import { ThemeStateContext } from '../../core/theme/ThemeStateContext.ts';
import { customThemeChange } from '../../core/theme/themeChanges.ts';
import { useLook } from './lookEditor.ts';
import { useLookGround } from './lookGround.ts';

/** What is chosen here is chosen in the open look: colour pickers offer its colours, not those on air. */
export function InLook({ children }: { children: ReactNode }) {
  const ground = useLookGround();
  const look = useLook((now) => now);
  const theme = useMemo(() => applyThemePatch(ground, customThemeChange(ground, look)), [ground, look]);
  return <ThemeStateContext value={theme}>{children}</ThemeStateContext>;
}
