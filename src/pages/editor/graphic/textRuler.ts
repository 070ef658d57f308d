// How much room texts take in a look.
import { type CSSProperties, useEffect, useMemo } from 'react';
import type { StyleSpec } from '#common/document/format/style.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import type { TextStyle } from '#common/domain/themes/textStyles.ts';
import { currentThemeState } from '../../core/theme/pageTheme.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { textCss } from '../../overlays/custom/look/textCss.ts';
import { DEFAULT_TEXT_PX, letterWidths } from '../../overlays/custom/look/textMeasure.ts';
import { textStyleFields } from '../../overlays/custom/look/textStyle.ts';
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

/** Of letters that look as on air, in places outside of a graphic. */
export const lettersCss = (theme: ThemeState, style: StyleSpec): CSSProperties => ({
  ...lookFonts(theme).texts,
  ...textCss(style),
});

/** Shows a text style of the look, no larger than that, px. */
export function textStyleCss(theme: ThemeState, source: TextStyle, maxSize = 40): CSSProperties {
  const {
    fontSize = DEFAULT_TEXT_PX,
    letterSpacing = 0,
    lineHeight = 0,
    ...style
  } = textStyleFields(source, {});
  const by = Math.min(1, maxSize / fontSize);
  return lettersCss(theme, {
    ...style,
    fontSize: Math.round(fontSize * by),
    letterSpacing: letterSpacing * by,
    lineHeight: Math.round(lineHeight * by),
  });
}

let onCanvas: TextRuler | null = null;

/** For the canvas: changes of its graphic measure as it draws. */
export function useAsPageRuler(): void {
  const ruler = useTextRuler();
  useEffect(() => {
    onCanvas = ruler;
    return () => {
      onCanvas = null;
    };
  }, [ruler]);
}

/** In the look of the canvas; without one in the look on air. */
export const pageRuler = (): TextRuler => onCanvas ?? textRulerOf(currentThemeState());

/** In the look around. Another one as soon as texts measure otherwise. */
export function useTextRuler(): TextRuler {
  const { theme } = useTheme();
  const arrivals = useStore(fontArrivals, (count) => count);
  return useMemo(() => textRulerOf(theme), [theme, arrivals]);
}
