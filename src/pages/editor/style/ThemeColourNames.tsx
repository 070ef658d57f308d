/*
 * Provides a function through context that turns a colour into the translated name of the brand
 * colour it equals, so fields further down needn't know the look.
 */
import { type ReactNode, useCallback } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { isSameColour } from '../../core/ui/canonicalColour.ts';
import { ColourNameContext } from '../../core/ui/colourNames.ts';
import { useBrandColours } from './brandColours.ts';
import '../../core/texts/themeColours/themeColourTexts.ts';

/** Below it colour fields name a colour after the one of the look that it equals. */
export function ThemeColourNames({ children }: { children: ReactNode }) {
  const t = useTranslate();
  const colours = useBrandColours();
  const nameOf = useCallback(
    (colour: string) => {
      // If several brand colours are equal, the first in the list gives the name. An empty colour
      // isn't compared and, like an unknown one, gets none.
      const known = colour && colours.find((one) => isSameColour(one.colour, colour));
      return known ? t(`control.themes.colour.${known.key}`) : undefined;
    },
    [colours, t],
  );
  return <ColourNameContext value={nameOf}>{children}</ColourNameContext>;
}
