import type { TextElement } from '#common/document/format/elements.ts';
import { docLimits } from '#common/document/format/limits.ts';
import type { TextRuler } from './textRuler.ts';

/** As many as it has now: a fitted text would be drawn in one. Undefined for a single one. */
export function linesOf(
  { fit: _, maxLines, ...free }: TextElement,
  { set }: Pick<TextRuler, 'set'>,
): number | undefined {
  const { lines } = set(free);
  return maxLines ?? (lines > 1 ? Math.min(lines, docLimits.maxLines) : undefined);
}
