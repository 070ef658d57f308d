/*
 * Reduces a theme's text style to the fields that carry a value. `useElementStyle` spreads the
 * element's style over the result, so an absent key matters as much as a present one.
 */
import type { StyleSpec } from '#common/document/format/style.ts';
import type { TextStyle } from '#common/domain/themes/textStyles.ts';

type Fields = Pick<
  StyleSpec,
  | 'fontId'
  | 'fontSize'
  | 'fontWeight'
  | 'letterSpacing'
  | 'lineHeight'
  | 'italic'
  | 'numerals'
  | 'uppercase'
  | 'textTransform'
>;

/** What the theme's text style adds to a style; fields of the style itself count before it. */
export function textStyleFields(source: Omit<TextStyle, 'id' | 'name' | 'role'>, current: StyleSpec): Fields {
  const { fontId, fontSize, fontWeight, letterSpacing, lineHeight, italic, numerals, textTransform } = source;
  // Spreading `false`, `undefined` or an empty string adds no key. A spacing of 0 passes
  // `isNumber` and is kept. With `uppercase: false` in `current`, a theme's 'lowercase' is dropped
  // too.
  return {
    ...(fontId && { fontId }),
    ...(isNumber(fontSize) && { fontSize }),
    ...(isNumber(fontWeight) && { fontWeight }),
    ...(isNumber(letterSpacing) && { letterSpacing }),
    ...(isNumber(lineHeight) && { lineHeight }),
    ...(italic !== undefined && { italic }),
    ...(numerals && { numerals }),
    ...(textTransform === 'uppercase' && { uppercase: true }),
    ...(textTransform &&
      textTransform !== 'uppercase' &&
      current.uppercase === undefined && { textTransform }),
  };
}

function isNumber(value: number | undefined): value is number {
  return Number.isFinite(value);
}
