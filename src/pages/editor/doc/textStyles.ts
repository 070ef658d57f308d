// The text styles of the look, given to texts of a graphic.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import type { TextStyle } from '#common/domain/themes/textStyles.ts';
import { type Patch, patched } from '#common/lib/patched.ts';
import type { Edit } from './edit.ts';
import { activeElement, changeElements, patchStyle, type Selection } from './elements.ts';
import { type AnyText, isText, resolvedStyle, type TextRole, textStyleForRole } from './place/textRoles.ts';

/** Whatever a text style may set: of the text itself nothing of it stays. */
const ownLetters: Patch<StyleSpec> = {
  fontId: undefined,
  fontSize: undefined,
  fontWeight: undefined,
  italic: undefined,
  letterSpacing: undefined,
  lineHeight: undefined,
  numerals: undefined,
  uppercase: undefined,
  textTransform: undefined,
};

/** Letters of which nothing special is said. */
const plainLetters: Patch<StyleSpec> = {
  italic: false,
  letterSpacing: 0,
  lineHeight: 0,
  numerals: 'proportional',
  uppercase: false,
};

/** Taken away, a field would be that of the text style again: a text that wears one says "no" by itself. */
export function lettersPatch({ textStyleId }: StyleSpec, patch: Patch<StyleSpec>): Patch<StyleSpec> {
  if (textStyleId === undefined) return patch;
  const gone = Object.entries(plainLetters).filter(
    ([field]) => field in patch && patch[field as keyof StyleSpec] === undefined,
  );
  return { ...patch, ...Object.fromEntries(gone) };
}

/** The selected texts. Of several, locked ones are left as they are. */
export function selectedTexts(doc: GraphicDoc, selection: Selection): AnyText[] {
  const { ids } = selection;
  return ids
    .flatMap((id) => activeElement(doc, { ...selection, ids: [id] }) ?? [])
    .filter(isText)
    .filter(({ locked }) => !locked || ids.length === 1);
}

const ofTexts =
  (patch: Patch<StyleSpec>): Edit =>
  (doc, selection) =>
    patchStyle(patch)(doc, { ...selection, ids: selectedTexts(doc, selection).map(({ id }) => id) });

/** They follow the style from then on, in their own colour. */
export const applyTextStyle = (textStyleId: string): Edit => ofTexts({ ...ownLetters, textStyleId });

/** As looks without text styles of their own write such texts. */
export const applyTextRole = (role: TextRole, numberFontId?: string): Edit => {
  const { color: _, ...style } = textStyleForRole(role, [], numberFontId);
  return ofTexts({ ...ownLetters, textStyleId: undefined, ...style });
};

/** They look as before, and don't change with the style any more. */
export const detachTextStyle =
  (styles: readonly TextStyle[]): Edit =>
  (doc, selection) => {
    const ids = selectedTexts(doc, selection).map(({ id }) => id);
    return changeElements(doc, { ...selection, ids }, (element) => {
      const { textStyleId, ...style } = resolvedStyle(element.style, styles);
      return textStyleId === undefined ? element : patched(element, { style });
    });
  };
