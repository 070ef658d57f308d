import type { DataTextElement, TextElement } from '#common/document/format/elements.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import type { Rect } from '#common/lib/rects.ts';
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
  const { frame, maxLines } = text;
  const fit = text.fit ?? 'clip';
  const { padding = 0, align = 'left', lineHeight, letterSpacing = 0 } = style;
  const base = style.fontSize ?? DEFAULT_TEXT_PX;
  const shrunk = fit === 'shrink' ? shrinkText(text, words, style, widthOf) : null;
  const size = shrunk?.fontSize ?? base;
  const room = roomFor(style, frame.w);
  // A plain text is drawn whole, in as many lines as it needs.
  const isFree = text.type === 'text' && !text.fit && !maxLines;
  const parts = linePartsOf(isFree || maxLines ? words : words.replaceAll('\n', ' '), widthOf);
  const widths = breakLines(parts, isFree || maxLines ? room : Number.POSITIVE_INFINITY, {
    scale: size / base,
    spacing: letterSpacing,
  });
  const isNarrowed = (shrunk?.narrowing ?? 0) >= NARROWEST_LETTERS;
  const width = isNarrowed ? room : Math.max(...widths);
  const lines = widths.length;
  const line = lineHeight || size * LINE_FACTOR;
  const height = (lines - 1) * line + size;
  const letters = {
    x: frame.x + padding + (frame.w - 2 * padding - width) * shares[align],
    y: frame.y + (frame.h - height) / 2,
    w: width,
    h: height,
  };
  return { size, lines, letters, isCut: !isFree && !isNarrowed && isCutOff() };

  function isCutOff(): boolean {
    if (maxLines) return lines > maxLines || (lines > 1 && height > frame.h + TOLERANCE);
    if (fit !== 'clip') return width > room + TOLERANCE;
    return letters.x < frame.x - TOLERANCE || letters.x + width > frame.x + frame.w + TOLERANCE;
  }
}
