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
  { minFontPx, maxLines, font = styleFont(style) }: Options = {},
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
  if (maxLines) return shrinkLines(drawn, { base, least, width, maxLines, spacing, widthOf });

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
  maxLines: number;
  spacing: number;
  widthOf(part: string): number;
}

function shrinkLines(text: string, lines: Lines): ShrunkText | null {
  const { base, least, maxLines } = lines;
  const words = text.split(/\s+/).filter(Boolean);
  const widths = words.map((word) => ({ letters: [...word].length, px: lines.widthOf(word) }));
  const blank = lines.widthOf(' ');
  const fits = (size: number) => lineCount(widths, blank, size / base, lines) <= maxLines;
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

/** As a browser breaks it: between words, and within one that is longer than a line. */
function lineCount(
  words: readonly { letters: number; px: number }[],
  blank: number,
  scale: number,
  { width, spacing }: Lines,
): number {
  let count = 1;
  let used = 0;
  for (const { letters, px } of words) {
    const word = px * scale + spacing * letters;
    const gap = used > 0 ? blank * scale + spacing : 0;
    if (used + gap + word <= width) {
      used += gap + word;
      continue;
    }
    if (used > 0) count++;
    const whole = Math.ceil(word / width) - 1;
    count += whole;
    used = word - whole * width;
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
