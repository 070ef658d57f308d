// Lengths of a style in another size. What has one keeps it: a thin line doesn't vanish.
import type { DataTextElement, TextElement } from '#common/document/format/elements.ts';
import { docLimits, styleLimits as limits } from '#common/document/format/limits.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import { patched } from '#common/lib/patched.ts';
import { DEFAULT_TEXT_PX } from '../../overlays/custom/look/textMeasure.ts';

export interface Scaling {
  readonly x: number;
  readonly y: number;
  /** Of type, and of lines, corners and shadows as far as nothing narrower holds them. */
  readonly text: number;
  /** Type doesn't get smaller than this, px. */
  readonly smallestPx?: number;
  readonly onTextHeld?: () => void;
}

/** Texts that have to fit may still shrink down to this, px. */
const USUAL_LEAST_PX = 12;

type Range = readonly [min: number, max: number];

export function scaledLength(length: number, by: number, [min, max]: Range = anyLength): number {
  const least = Math.min(1, Math.abs(length));
  const scaled = Math.sign(length) * Math.max(least, Math.round(Math.abs(length) * by));
  return clamp(scaled, min, max);
}

const anyLength: Range = [-docLimits.frame, docLimits.frame];

/** Lines, corners, shadows and room at the edges. */
export function scaledStyle(style: StyleSpec, by: number): StyleSpec {
  if (by === 1) return style;
  const to = (length: number | undefined, range?: Range) =>
    length === undefined ? undefined : scaledLength(length, by, range);
  const each = <Sides extends object>(sides: Sides | undefined, range: Range) =>
    sides && Object.fromEntries(Object.entries(sides).map(([side, length]) => [side, to(length, range)]));
  const { textStroke, textShadow, boxShadow, glow, filters } = style;
  const shadow = <S extends { x: number; y: number; blur: number }>(one: S, range: Range) => ({
    ...one,
    x: to(one.x, range),
    y: to(one.y, range),
    blur: to(one.blur, [0, range[1]]),
  });
  const dropRange: Range = [-limits.dropShadow, limits.dropShadow];
  return patched(style, {
    radius: to(style.radius),
    borderWidth: to(style.borderWidth),
    padding: to(style.padding),
    perspective: to(style.perspective, limits.perspective),
    radiusCorners: each(style.radiusCorners, limits.cornerRadius),
    borderSides: each(style.borderSides, limits.borderSide),
    textStroke: textStroke && { ...textStroke, width: to(textStroke.width, limits.textStroke) },
    textShadow: textShadow && shadow(textShadow, limits.shadowOffset),
    boxShadow: boxShadow?.map((one) => ({
      ...shadow(one, limits.shadowOffset),
      spread: to(one.spread, limits.shadowOffset),
    })),
    glow: glow && { ...glow, blur: to(glow.blur, limits.glowBlur) },
    filters: filters?.dropShadow
      ? { ...filters, dropShadow: shadow(filters.dropShadow, dropRange) }
      : filters,
  });
}

/** The type of a style, and what goes with its size. */
export function scaledType(style: StyleSpec, by: Scaling): StyleSpec {
  const { fontSize } = style;
  if (!fontSize || fontSize <= 0) return style;
  const size = typeSize(fontSize, by);
  const { letterSpacing, lineHeight } = style;
  const ratio = size / fontSize;
  return patched(style, {
    fontSize: size,
    letterSpacing: letterSpacing && Math.round(letterSpacing * ratio * 100) / 100,
    lineHeight: lineHeight && scaledLength(lineHeight, ratio, limits.lineHeight),
  });
}

function typeSize(size: number, { text, smallestPx = docLimits.smallestFontPx }: Scaling): number {
  const scaled = Math.round(size * text);
  return text < 1 ? Math.max(scaled, Math.min(size, smallestPx)) : scaled;
}

/** Type that is held at its smallest size gets the height that it needs, and fits itself into its width. */
export function scaledText<E extends TextElement | DataTextElement>(
  element: E,
  oldHeight: number,
  by: Scaling,
): E {
  const { style = {}, frame, fit, minFontPx } = element;
  // Type from a style of the theme keeps its size there.
  const fontSize = style.fontSize ?? (style.textStyleId ? undefined : DEFAULT_TEXT_PX);
  const isSame = by.text === 1 && by.x >= 1 && by.y >= 1;
  if (isSame || !fontSize || fontSize <= 0) return element;
  const next = scaledType({ ...style, fontSize }, by);
  const size = next.fontSize ?? fontSize;
  const ratio = size / fontSize;
  if (by.text < 1 && size > Math.round(fontSize * by.text)) by.onTextHeld?.();
  const mustFit = by.x < ratio && (fit === undefined || fit === 'clip');
  const newFit = mustFit ? 'shrink' : fit;
  return patched(element, {
    style: next,
    frame: { ...frame, h: Math.max(frame.h, by.text < 1 ? Math.round(oldHeight * ratio) : 0) },
    fit: newFit,
    minFontPx:
      newFit === 'shrink' || minFontPx !== undefined ? leastSize(minFontPx, size, by.text) : undefined,
  });
}

/** None when the text couldn't shrink any more. */
function leastSize(least: number | undefined, size: number, by: number): number | undefined {
  const { smallestFontPx } = docLimits;
  const scaled = Math.max(Math.min(size, USUAL_LEAST_PX), least ? Math.round(least * by) : 0);
  const next = clamp(scaled, smallestFontPx, Math.max(smallestFontPx, size));
  return next > size ? undefined : next;
}
