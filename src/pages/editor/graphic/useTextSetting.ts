import { useMemo } from 'react';
import type { TextSetting } from '../doc/place/addElements.ts';
import { resolvedStyle } from '../doc/place/textRoles.ts';
import { useBrandKit } from '../look/brandKit.ts';
import { longestSampleOf, widthOf } from './textRuler.ts';

/** How texts are set in the look around, and how wide they are there. */
export function useTextSetting(): TextSetting {
  const { textStyles, fontId, numberFontId } = useBrandKit();
  return useMemo(
    () => ({
      styles: textStyles,
      ...(numberFontId && { numberFontId }),
      measure: (text, style) => widthOf(text, resolvedStyle(style, textStyles), fontId),
      sampleOf: longestSampleOf,
    }),
    [textStyles, fontId, numberFontId],
  );
}
