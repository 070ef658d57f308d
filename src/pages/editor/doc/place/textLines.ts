import type { TextElement } from '#common/document/format/elements.ts';
import { docLimits } from '#common/document/format/limits.ts';
import type { TextRuler } from './textRuler.ts';

/** As many as it has now: a fitted text would be drawn in one. Undefined for a single one. */
export function linesOf(text: TextElement, { set }: Pick<TextRuler, 'set'>): number | undefined {
  const { lines } = set(text);
  return text.maxLines ?? (lines > 1 ? Math.min(lines, docLimits.maxLines) : undefined);
}
