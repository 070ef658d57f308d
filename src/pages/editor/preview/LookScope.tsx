import type { ComponentProps } from 'react';
import { useThemeOf } from '../look/lookGround.ts';
import type { CustomTheme } from '../state/look.ts';
import { ThemeScope } from './ThemeScope.tsx';

interface Props extends Omit<ComponentProps<typeof ThemeScope>, 'theme'> {
  look: CustomTheme;
}

/** Draws overlays and graphics in a look that isn't on air. */
export function LookScope({ look, ...props }: Props) {
  return <ThemeScope theme={useThemeOf(look)} {...props} />;
}
