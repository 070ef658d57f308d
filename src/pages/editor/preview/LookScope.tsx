import { type ComponentProps, useMemo } from 'react';
import { applyThemePatch } from '#common/domain/themes/themePatch.ts';
import { customThemeChange } from '../../core/theme/themeChanges.ts';
import { useLookGround } from '../look/lookGround.ts';
import type { CustomTheme } from '../state/look.ts';
import { ThemeScope } from './ThemeScope.tsx';

interface Props extends Omit<ComponentProps<typeof ThemeScope>, 'theme'> {
  look: CustomTheme;
}

/** Draws overlays and graphics in a look that isn't on air. */
export function LookScope({ look, ...props }: Props) {
  const ground = useLookGround();
  const theme = useMemo(() => applyThemePatch(ground, customThemeChange(ground, look)), [ground, look]);
  return <ThemeScope theme={theme} {...props} />;
}
