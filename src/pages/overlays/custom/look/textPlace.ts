import type { DataTextElement, TextElement } from '#common/document/format/elements.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import type { Rect } from '#common/lib/rects.ts';
import { borderWidths, evenSides } from './borderRing.ts';
import { breakLines, linePartsOf } from './textLines.ts';
import {
  DEFAULT_TEXT_PX,
  type LetterWidths,
  LINE_FACTOR,
  NARROWEST_LETTERS,
  roomFor,
  shrinkText,
} from './textMeasure.ts';

export interface PlacedText {
  /** Of its letters, px. */
  readonly size: number;
  readonly lines: number;
  /** Where its words are, also those beside the frame. */
  readonly letters: Rect;
  /** Not all of its words are seen. */
  readonly isCut: boolean;
}

const shares = { left: 0, center: 0.5, right: 1 } as const;
/** Letters may lean so far out of their place, px. */
const TOLERANCE = 0.5;

/** How the words stand in the frame of the text, as it is drawn. */
export function placeText(
  text: TextElement | DataTextElement,
  words: string,
  style: StyleSpec,
  widthOf: LetterWidths,
): PlacedText {
  const { frame, fit, maxLines } = text;
  const { padding = 0, align = 'left', letterSpacing: spacing = 0 } = style;
  const base = style.fontSize ?? DEFAULT_TEXT_PX;
  const shrunk = fit === 'shrink' ? shrinkText(text, words, style, widthOf) : null;
  const size = shrunk?.fontSize ?? base;
  const room = roomFor(style, frame.w);
  // A plain text is drawn whole, in as many lines as it needs.
  const isWhole = text.type === 'text' && !fit && !maxLines;
  const breaks = isWhole || maxLines !== undefined;
  const parts = linePartsOf(breaks ? words : words.replaceAll('\n', ' '), widthOf);
  const widths = breakLines(parts, breaks ? room : Number.POSITIVE_INFINITY, { scale: size / base, spacing });
  const seen = widths.slice(0, maxLines);
  const isNarrowed = (shrunk?.narrowing ?? 0) >= NARROWEST_LETTERS;
  const w = (isNarrowed && shrunk?.narrowed) || Math.max(...seen);
  const h = (seen.length - 1) * (style.lineHeight || size * LINE_FACTOR) + size;
  const { top, right, bottom, left } = borderWidths(style) ?? evenSides();
  const x = frame.x + left + padding + (frame.w - left - right - 2 * padding - w) * shares[align];
  const y = frame.y + top + (frame.h - top - bottom - h) / 2;
  const isInFrame = x > frame.x - TOLERANCE && x + w < frame.x + frame.w + TOLERANCE;
  const isSeen = maxLines
    ? widths.length <= maxLines && w <= room + TOLERANCE && (widths.length === 1 || h <= frame.h)
    : !fit || fit === 'clip'
      ? isInFrame
      : isNarrowed || w <= room + TOLERANCE;
  return { size, lines: widths.length, letters: { x, y, w, h }, isCut: !(isWhole || isSeen) };
}
