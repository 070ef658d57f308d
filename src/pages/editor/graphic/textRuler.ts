// How much room texts take in a look.
import { useMemo } from 'react';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { currentThemeState } from '../../core/theme/pageTheme.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { textCss } from '../../overlays/custom/look/textCss.ts';
import { letterWidths } from '../../overlays/custom/look/textMeasure.ts';
import { type TextRuler, textRuler } from '../doc/place/textRuler.ts';
import { useStore } from '../state/store.ts';
import { fontArrivals, lookFonts } from './lookFonts.ts';
import { longestSampleOf } from './textSamples.ts';

/** Measures as graphics are drawn in that look. */
export function textRulerOf(theme: ThemeState): TextRuler {
  const { textStyles = [], numberFontId } = theme;
  return textRuler({
    styles: textStyles,
    ...(numberFontId && { numberFontId }),
    sampleOf: longestSampleOf,
    widthOf(words, style, isNumber) {
      const { texts, numbers } = lookFonts(theme);
      const { fontFamily, fontStretch, fontVariantNumeric } = textCss(style);
      const usual = isNumber ? numbers : texts;
      const font = {
        fontFamily: fontFamily ?? usual.fontFamily,
        fontStretch: String(fontStretch ?? usual.fontStretch),
        fontVariantNumeric: fontVariantNumeric ?? usual.fontVariantNumeric,
      };
      return letterWidths(style, font)(words);
    },
  });
}

/** In the look on air. */
export const pageRuler = () => textRulerOf(currentThemeState());

/** In the look around. Another one as soon as texts measure otherwise. */
export function useTextRuler(): TextRuler {
  const { theme } = useTheme();
  const arrivals = useStore(fontArrivals, (count) => count);
  return useMemo(() => textRulerOf(theme), [theme, arrivals]);
}
