// Texts that get smaller, or end in dots, where they have no room.
import { patched } from '#common/lib/patched.ts';
import { showsNumber } from '../../doc/place/showsNumber.ts';
import { linesOf } from '../../doc/place/textLines.ts';
import type { AnyText } from '../../doc/place/textRoles.ts';
import type { TextRuler } from '../../doc/place/textRuler.ts';
import type { Mend } from '../findings.ts';
import { SMALLEST_TEXT_PX } from '../limits.ts';
import { changeTexts, fixBy } from './mend.ts';

type Ids = readonly string[];

const isFree = ({ fit }: AnyText) => !fit || fit === 'clip';

export const fitNames = (ids: Ids, texts: TextRuler): Mend =>
  fixBy('fitNames', (doc) =>
    changeTexts(doc, ids, (text) =>
      text.type === 'dataText' && isFree(text) ? patched(text, shrinking(text, texts)) : text,
    ),
  );

/** A plain text keeps the lines that it has. */
export const shrinkTexts = (ids: Ids, texts: TextRuler): Mend =>
  fixBy('shrinkText', (doc) =>
    changeTexts(doc, ids, (text) => {
      if (showsNumber(text)) return patched(text, { fit: 'shrink', minFontPx: undefined });
      if (!isFree(text)) return text;
      return patched(text, {
        ...shrinking(text, texts),
        ...(text.type === 'text' && { maxLines: linesOf(text, texts) }),
      });
    }),
  );

const shortenTexts = (ids: Ids): Mend =>
  fixBy('shortenText', (doc) =>
    changeTexts(doc, ids, (text) =>
      text.fit === 'shrink' && !showsNumber(text)
        ? patched(text, { fit: 'ellipsis', minFontPx: undefined })
        : text,
    ),
  );

/** What helps all of these texts, which are cut in some race; null when they are no texts, or fitted already. */
export function mendCut(elements: readonly (AnyText | null)[], ruler: TextRuler): Mend | null {
  const texts = elements.filter((element) => element !== null);
  if (texts.length === 0 || texts.length < elements.length) return null;
  const ids = texts.map(({ id }) => id);
  const canShrink = (text: AnyText) => isFree(text) || (showsNumber(text) && text.fit === 'ellipsis');
  if (texts.every(canShrink)) return shrinkTexts(ids, ruler);
  const isShrunk = (text: AnyText) => text.fit === 'shrink' && !showsNumber(text);
  return texts.every(isShrunk) ? shortenTexts(ids) : null;
}

/** Down to half of the size in which they are drawn. */
export const shrinkNames = (ids: Ids, texts: TextRuler): Mend =>
  fixBy('shrinkNames', (doc) =>
    changeTexts(doc, ids, (text) => {
      const { fontSize } = texts.styleOf(text);
      const half = halfOf(fontSize);
      if (text.fit === 'shrink' && (text.minFontPx ?? 0) <= half) return text;
      return patched(text, { fit: 'shrink', minFontPx: Math.min(Math.floor(fontSize), half) });
    }),
  );

/** The longest names may get that small, px. */
export const halfOf = (fontSize: number) => Math.max(SMALLEST_TEXT_PX, Math.round(fontSize / 2));

/** It stays large enough to be read. */
function shrinking(text: AnyText, texts: TextRuler) {
  const isLarge = texts.styleOf(text).fontSize > SMALLEST_TEXT_PX;
  return { fit: 'shrink', minFontPx: isLarge ? SMALLEST_TEXT_PX : undefined } as const;
}
