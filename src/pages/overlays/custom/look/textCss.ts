import type { CSSProperties } from 'react';
import type { StyleSpec } from '#common/document/format/style.ts';
import { fontStack } from '#common/domain/themes/fonts.ts';

/** How the letters of a style are set: on air, while they are typed, and where they are measured. */
export function textCss(style: StyleSpec): CSSProperties {
  const { fontId, fontSize, fontWeight, italic, align, letterSpacing, numerals, lineHeight } = style;
  const transform = style.textTransform ?? (style.uppercase ? 'uppercase' : undefined);
  return {
    // Themes set their own fonts narrower.
    ...(fontId && { fontFamily: fontStack(fontId), fontStretch: 'normal' }),
    ...(fontSize !== undefined && { fontSize }),
    ...(fontWeight !== undefined && { fontWeight }),
    ...(italic && { fontStyle: 'italic' }),
    ...(transform && { textTransform: transform }),
    ...(align && { textAlign: align }),
    ...(letterSpacing !== undefined && { letterSpacing }),
    ...(numerals && { fontVariantNumeric: `${numerals}-nums` }),
    ...(lineHeight && { lineHeight: `${lineHeight}px` }),
  };
}
