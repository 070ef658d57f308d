// How large a text may be drawn in its place.
import { docLimits } from '#common/document/format/limits.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { defaultFontId, fontStack } from '#common/domain/themes/fonts.ts';
import { type FontInUse, textWidth } from './textWidth.ts';

/** Of a style that names none. */
export const DEFAULT_TEXT_PX = 24;
/** Height of a line, in parts of the type size. */
export const LINE_FACTOR = 1.2;

interface Options {
  minFontPx?: number | undefined;
  maxLines?: number | undefined;
  /** Of the place; several lines have to stand in it. */
  height?: number | undefined;
  /** None: that of the style. */
  font?: FontInUse | undefined;
}

export interface ShrunkText {
  fontSize: number;
  /** It would have to be smaller still. */
  overflows: boolean;
  /** How narrow its letters must then be for one line to hold them without spacing, as a part of their width. */
  narrowing?: number;
}

/** Null for a text that fits at the size of its style. */
export function shrinkFontSize(
  text: string,
  style: StyleSpec,
  width: number,
  { minFontPx, maxLines, height = Number.POSITIVE_INFINITY, font = styleFont(style) }: Options = {},
): ShrunkText | null {
  if (text === '' || width <= 0) return null;
  const base = style.fontSize ?? DEFAULT_TEXT_PX;
  const least = Math.max(docLimits.smallestFontPx, Math.min(minFontPx ?? 0, base));
  const drawn = cased(text, style);
  const type = {
    ...font,
    fontSize: `${base}px`,
    fontWeight: String(style.fontWeight ?? 400),
    fontStyle: style.italic ? 'italic' : 'normal',
  };
  const widthOf = (part: string) => textWidth(part, type);
  const spacing = style.letterSpacing ?? 0;
  if (maxLines) {
    const { lineHeight } = style;
    return shrinkLines(drawn, { base, least, width, height, maxLines, lineHeight, spacing, widthOf });
  }

  const extra = spacing * [...drawn].length;
  const measured = widthOf(drawn);
  if (measured + extra <= width) return null;
  const size = ((width - extra) / measured) * base;
  if (size >= least) return { fontSize: Math.min(base, tenthBelow(size)), overflows: false };
  const narrowing = Math.min(1, width / ((measured * least) / base + Math.min(0, extra)));
  return { fontSize: least, overflows: true, narrowing };
}

function styleFont({ fontId = defaultFontId, numerals }: StyleSpec): FontInUse {
  return {
    fontFamily: fontStack(fontId),
    fontStretch: 'normal',
    fontVariantNumeric: numerals ? `${numerals}-nums` : 'normal',
  };
}

interface Lines {
  base: number;
  least: number;
  width: number;
  height: number;
  maxLines: number;
  lineHeight: number | undefined;
  spacing: number;
  widthOf(part: string): number;
}

function shrinkLines(text: string, lines: Lines): ShrunkText | null {
  const { base, least, height, maxLines, lineHeight, widthOf } = lines;
  const measure = (part: string) => ({ px: widthOf(part), letters: [...part].length });
  const parts = text
    .split(breaks)
    .map((part) => ({ word: measure(part.trimEnd()), withBlank: measure(part) }));
  const fits = (size: number) => {
    const count = lineCount(parts, size / base, lines);
    return count === 1 || (count <= maxLines && count * (lineHeight || size * LINE_FACTOR) <= height);
  };
  if (fits(base)) return null;
  if (!fits(least)) return { fontSize: least, overflows: true };
  let low = Math.floor(least * 10);
  let high = Math.ceil(base * 10);
  while (high - low > 1) {
    const middle = (low + high) >> 1;
    if (fits(middle / 10)) low = middle;
    else high = middle;
  }
  return { fontSize: Math.max(least, low / 10), overflows: false };
}

/** Where a browser breaks a line: after blanks, and after hyphens within a name. */
const breaks = /(?<=\s|-(?=\p{L}))/u;

interface Measured {
  px: number;
  letters: number;
}

/** None are enough for a word that is longer than a line: it gets smaller before it is broken. */
function lineCount(
  parts: readonly { word: Measured; withBlank: Measured }[],
  scale: number,
  { width, spacing }: Lines,
): number {
  const widthOf = ({ px, letters }: Measured) => px * scale + spacing * letters;
  let count = 1;
  let used = 0;
  for (const { word, withBlank } of parts) {
    if (widthOf(word) > width) return Number.POSITIVE_INFINITY;
    if (used + widthOf(word) > width) {
      count++;
      used = 0;
    }
    used += widthOf(withBlank);
  }
  return count;
}

function cased(text: string, { textTransform, uppercase }: StyleSpec): string {
  const form = textTransform ?? (uppercase ? 'uppercase' : undefined);
  if (form === 'uppercase') return text.toUpperCase();
  if (form === 'lowercase') return text.toLowerCase();
  return form ? text.replace(/(?<!\p{L})\p{L}/gu, (letter) => letter.toUpperCase()) : text;
}

function tenthBelow(size: number): number {
  return Math.floor(size * 10) / 10;
}
