// How large a text may be drawn in its place.
import type { DataTextElement, TextElement } from '#common/document/format/elements.ts';
import { docLimits } from '#common/document/format/limits.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { borderWidths } from './borderRing.ts';
import { breakLines, linePartsOf } from './textLines.ts';
import { type FontInUse, textWidth } from './textWidth.ts';

/** Of a style that names none. */
export const DEFAULT_TEXT_PX = 24;
/** Height of a line, in parts of the type size. */
export const LINE_FACTOR = 1.2;

/** Letters of this part of their width are still read at a glance; a text that needs narrower ones is cut. */
export const NARROWEST_LETTERS = 0.65;

/** So much of its size stays free beside a text that has shrunk: it would run into its neighbour, or fill its plate. */
const AIR = 0.25;

export type FittedText = Pick<TextElement | DataTextElement, 'fit' | 'minFontPx' | 'maxLines' | 'frame'>;

export interface ShrunkText {
  fontSize: number;
  /** It would have to be smaller still. */
  overflows: boolean;
  /** How narrow its letters must then be for one line to hold them without spacing, as a part of their width. */
  narrowing?: number;
  /** How wide the line is then, px. */
  narrowed?: number;
}

/** Null for a text that fits at the size of its style. */
export function shrinkText(
  { minFontPx, maxLines, frame }: FittedText,
  text: string,
  style: StyleSpec,
  widthOf: LetterWidths,
): ShrunkText | null {
  const width = roomFor(style, frame.w);
  if (text === '' || width <= 0) return null;
  const base = style.fontSize ?? DEFAULT_TEXT_PX;
  const least = Math.max(docLimits.smallestFontPx, Math.min(minFontPx ?? 0, base));
  const spacing = style.letterSpacing ?? 0;
  if (maxLines) return shrinkLines(text, { base, least, width, height: frame.h, maxLines, style, widthOf });

  const extra = spacing * [...text].length;
  const measured = widthOf(text);
  if (measured + extra <= width) return null;
  const size = (width - extra) / (measured / base + AIR);
  if (size >= least) return { fontSize: Math.min(base, tenthBelow(size)), overflows: false };
  const usual = (measured * least) / base + Math.min(0, extra);
  const narrowing = Math.min(1, (width - AIR * least) / usual);
  return { fontSize: least, overflows: true, narrowing, narrowed: usual * narrowing };
}

/** Spacing behind the last letter moves a centred text aside; its box makes up for that. */
export function roomFor(style: StyleSpec, width: number): number {
  const { padding = 0, align, letterSpacing = 0 } = style;
  const { left = 0, right = 0 } = borderWidths(style) ?? {};
  return width - left - right - 2 * padding - (align === 'center' ? Math.abs(letterSpacing) : 0);
}

/** How wide words are at the size of their style, px; without its spacing. */
export type LetterWidths = (words: string) => number;

export function letterWidths(style: StyleSpec, font: FontInUse): LetterWidths {
  const type = {
    ...font,
    fontSize: `${style.fontSize ?? DEFAULT_TEXT_PX}px`,
    fontWeight: String(style.fontWeight ?? 400),
    fontStyle: style.italic ? 'italic' : 'normal',
  };
  return (words) => textWidth(cased(words, style), type);
}

interface Lines {
  base: number;
  least: number;
  width: number;
  height: number;
  maxLines: number;
  style: StyleSpec;
  widthOf: LetterWidths;
}

function shrinkLines(text: string, lines: Lines): ShrunkText | null {
  const { base, least, width, height, maxLines, widthOf } = lines;
  const { lineHeight, letterSpacing = 0 } = lines.style;
  const parts = linePartsOf(text, widthOf);
  const fits = (size: number) => {
    const widths = breakLines(parts, width, { scale: size / base, spacing: letterSpacing });
    // A word that is longer than a line gets smaller before it is broken.
    if (widths.some((one) => one > width)) return false;
    const count = widths.length;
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

function cased(text: string, { textTransform, uppercase }: StyleSpec): string {
  const form = textTransform ?? (uppercase ? 'uppercase' : undefined);
  if (form === 'uppercase') return text.toUpperCase();
  if (form === 'lowercase') return text.toLowerCase();
  return form ? text.replace(/(?<!\p{L})\p{L}/gu, (letter) => letter.toUpperCase()) : text;
}

function tenthBelow(size: number): number {
  return Math.floor(size * 10) / 10;
}
