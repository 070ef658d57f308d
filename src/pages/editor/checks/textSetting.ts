/*
 * Joins the brand kit of a theme with the text ruler, so that styles, number font and measure come
 * from one object.
 */
import type { ThemeState } from '#common/domain/themes/state.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import type { TextSetting } from '../doc/place/addElements.ts';
import { resolvedStyle } from '../doc/place/textRoles.ts';
import { sampleOf, widthOf } from '../graphic/textRuler.ts';
import { brandKitOf } from '../look/brandKit.ts';

/** How texts are set in the look, and how wide they are there. */
export const textSettingOf: (theme: ThemeState) => TextSetting = oncePer((theme) => {
  const { textStyles, fontId, numberFontId } = brandKitOf(theme);
  return {
    styles: textStyles,
    ...(numberFontId && { numberFontId }),
    // Resolved against the same styles that are handed out, so the width belongs to the text as
    // set.
    measure: (text, style) => widthOf(text, resolvedStyle(style, textStyles), fontId),
    sampleOf,
  };
});
