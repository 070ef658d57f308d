import { useMemo } from 'react';
import type { StyleSpec } from '#common/document/format/style.ts';
import { fontStack } from '#common/domain/themes/fonts.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { readDataText } from '../../overlays/custom/elements/readDataText.ts';
import { formatValue } from '../../overlays/custom/formats/formatValue.ts';
import { textWidth } from '../../overlays/custom/look/textWidth.ts';
import type { TextSetting } from '../doc/place/addElements.ts';
import { type AnyText, resolvedStyle } from '../doc/place/textRoles.ts';
import { useBrandKit } from '../look/brandKit.ts';

/** How texts are set in the look around, and how wide they are there. */
export function useTextSetting(): TextSetting {
  const { textStyles, fontId, numberFontId } = useBrandKit();
  return useMemo(
    () => ({
      styles: textStyles,
      ...(numberFontId && { numberFontId }),
      measure: (text, style) => widthOf(text, resolvedStyle(style, textStyles), fontId),
      sampleOf,
    }),
    [textStyles, fontId, numberFontId],
  );
}

function widthOf(text: string, style: StyleSpec, usualFontId: string): number {
  const {
    fontId = usualFontId,
    fontSize = 24,
    fontWeight = 400,
    italic,
    numerals,
    letterSpacing = 0,
  } = style;
  const isCapitals = style.uppercase || style.textTransform === 'uppercase';
  const width = textWidth(isCapitals ? text.toUpperCase() : text, {
    fontFamily: fontStack(fontId),
    fontStretch: 'normal',
    fontVariantNumeric: numerals ? `${numerals}-nums` : 'normal',
    fontSize: `${fontSize}px`,
    fontWeight: String(fontWeight),
    fontStyle: italic ? 'italic' : 'normal',
  });
  return width + letterSpacing * [...text].length;
}

/** Of a live value what the sample race gives. */
function sampleOf(element: AnyText): string {
  if (element.type === 'text') return element.text;
  const { binding, format, prefix = '', suffix = '' } = element;
  const { value, words, decimals, ...options } = readDataText(element, demoTopicPayload);
  const text = words ?? formatValue(format, value, '—', decimals, { ...options, binding });
  return `${prefix}${text}${suffix}`;
}
