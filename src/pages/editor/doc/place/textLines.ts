import type { TextElement } from '#common/document/format/elements.ts';
import { docLimits } from '#common/document/format/limits.ts';
import { measureWords } from '../growTexts.ts';
import type { TextSetting } from './addElements.ts';
import { resolvedStyle } from './textRoles.ts';

/** As many as it has now: a fitted text would be drawn in one. Undefined for a single one. */
export function linesOf(
  { maxLines, frame, ...text }: TextElement,
  { styles, measure, sampleOf }: TextSetting,
): number | undefined {
  const { padding = 0, ...style } = resolvedStyle(text.style, styles);
  const words = sampleOf({ ...text, frame });
  const { lines } = measureWords(words, frame.w - 2 * padding, (part) => measure(part, style));
  return maxLines ?? (lines > 1 ? Math.min(lines, docLimits.maxLines) : undefined);
}
