// Whether the texts of a graphic can be read on what the graphic itself draws behind them.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { FillSpec, Frame, StyleSpec } from '#common/document/format/style.ts';
import { type ThemeColourKey, themeColourTokens } from '#common/domain/themes/colours.ts';
import {
  colourToHex,
  contrastColour,
  contrastRatio,
  minContrastFor,
  toOklch,
} from '../../core/theme/colour.ts';
import { type AnyText, isText, textSizeOf } from '../doc/place/textRoles.ts';
import { colourOf, fillOf } from '../style/colourValue.ts';
import { type LookColours, type Measured, measureColour, over } from './measureColour.ts';

export interface HardText {
  readonly element: AnyText;
  readonly fg: string;
  readonly bg: string;
  readonly ratio: number;
  readonly min: number;
  /** The nearest shade that can be read; null when there is none. */
  readonly fix: string | null;
  /** A colour of the look that can be read and is of the same kind, for texts that have one of the look. */
  readonly token?: ThemeColourKey;
}

/** What it lies on: "unknown" where nobody can tell, null for the race picture. */
type Ground = Measured | 'unknown' | null;

/** Texts whose colour or ground can't be measured are left out. */
export function textContrastFindings(doc: GraphicDoc, colours: LookColours): readonly HardText[] {
  return findIn(doc.elements, null, colours);
}

function findIn(elements: readonly GraphicElement[], around: Ground, colours: LookColours): HardText[] {
  return elements.flatMap((element, index) => {
    const { style = {} } = element;
    if (!isMeasurable(style)) return [];
    const behind = groundBehind(elements.slice(0, index), element.frame, around, colours);
    const ground = groundOf(style, behind, colours) ?? behind;
    if (isText(element)) return hardText(element, ground, colours) ?? [];
    return partsOf(element).flatMap((part) => findIn(part, ground, colours));
  });
}

export function partsOf(element: GraphicElement): readonly (readonly GraphicElement[])[] {
  if (element.type === 'stack') return [element.children];
  if (element.type === 'ticker') return [element.row];
  return element.type === 'repeater' ? [element.row, element.groupHeader ?? []] : [];
}

/** The topmost of those below that covers the whole place, or else what lies around all of them. */
function groundBehind(
  below: readonly GraphicElement[],
  frame: Frame,
  around: Ground,
  colours: LookColours,
): Ground {
  const at = below.findLastIndex(
    (other) =>
      !other.off && covers(other.frame, frame) && groundOf(other.style ?? {}, 'unknown', colours) !== null,
  );
  const cover = below[at];
  if (!cover) return around;
  return groundOf(cover.style ?? {}, groundBehind(below.slice(0, at), frame, around, colours), colours);
}

function covers(outer: Frame, inner: Frame): boolean {
  return (
    outer.x <= inner.x &&
    outer.y <= inner.y &&
    outer.x + outer.w >= inner.x + inner.w &&
    outer.y + outer.h >= inner.y + inner.h
  );
}

/** Null for what has no ground of its own. */
function groundOf(style: StyleSpec, under: Ground, colours: LookColours): Ground {
  const fill = fillOf(style);
  if (!isMeasurable(style)) return 'unknown';
  if (!fill) return null;
  const own = fillColour(fill, colours);
  if (!own) return 'unknown';
  const share = own.a * (style.opacity ?? 1);
  if (share >= 1) return own;
  return under === null || under === 'unknown' ? 'unknown' : { rgb: over(own.rgb, under.rgb, share), a: 1 };
}

/** Two colours below that contrast look alike behind letters. */
const ALIKE = 1.3;

/** A gradient between colours that are alike counts as its first one; null for pictures and stronger gradients. */
function fillColour(fill: FillSpec, colours: LookColours): Measured | null {
  if (fill.kind === 'image') return null;
  if (fill.kind === 'solid') return measureColour(fill.color, colours);
  const [first, ...others] = fill.stops.map(({ color }) => measureColour(color, colours));
  const isAlike = (other: Measured | null) =>
    first &&
    other?.a === first.a &&
    (contrastRatio(colourToHex(first.rgb), colourToHex(other.rgb)) ?? 21) < ALIKE;
  return first && others.every(isAlike) ? first : null;
}

const usualFilters = {
  brightness: 1,
  contrast: 1,
  saturate: 1,
  hueRotate: 0,
  grayscale: 0,
  sepia: 0,
  invert: 0,
};

/** Effects change its colours in a way that nobody can tell from the design. */
export function isMeasurable({ blendMode, textImage, filters = {} }: StyleSpec): boolean {
  const isUsual = ([filter, usual]: [string, number]) =>
    (filters[filter as keyof typeof usualFilters] ?? usual) === usual;
  return (blendMode ?? 'normal') === 'normal' && !textImage && Object.entries(usualFilters).every(isUsual);
}

function hardText(element: AnyText, ground: Ground, colours: LookColours): HardText | null {
  const { style = {} } = element;
  const isEmpty = element.type === 'text' && element.text.trim() === '';
  if (isEmpty || style.textGradient || (style.textStroke?.width ?? 0) > 0) return null;
  const value = colourOf(style, 'text') ?? { token: 'text' };
  const letters = measureColour(value, colours);
  if (!letters || letters.a < 1 || ground === null || ground === 'unknown') return null;
  const [fg, bg] = [colourToHex(letters.rgb), colourToHex(ground.rgb)];
  const ratio = contrastRatio(fg, bg) ?? 21;
  const min = minContrastFor({ ...style, fontSize: textSizeOf(element, style) });
  if (ratio >= min) return null;
  const token = 'token' in value ? readableToken(fg, bg, min, colours) : undefined;
  return { element, fg, bg, ratio, min, fix: contrastColour(fg, bg, min), ...(token && { token }) };
}

/** Below it a colour is a grey. */
const GREY = 0.04;
const SAME_HUE = 30;

/** The nearest colour of the look that can be read there: a grey for greys, else one of a similar hue. */
function readableToken(
  fg: string,
  bg: string,
  min: number,
  colours: LookColours,
): ThemeColourKey | undefined {
  const own = lookOf(fg);
  const found = themeColourTokens
    .filter(({ key }) => key !== 'line')
    .map(({ key }) => ({ key, colour: colours[key] ?? '' }))
    .filter(({ colour }) => (contrastRatio(colour, bg) ?? 0) >= min)
    .map(({ key, colour }) => ({ key, look: lookOf(colour) }))
    .filter(({ look }) => isSameFamily(look, own))
    .map(({ key, look }) => ({ key, far: Math.hypot(look.l - own.l, look.a - own.a, look.b - own.b) }));
  return found.sort((a, b) => a.far - b.far)[0]?.key;
}

type Look = ReturnType<typeof lookOf>;

function lookOf(colour: string) {
  const { l, c, h } = toOklch(measureColour({ raw: colour }, {})?.rgb ?? [0, 0, 0]);
  const angle = (h * Math.PI) / 180;
  return { l, c, h, a: c * Math.cos(angle), b: c * Math.sin(angle) };
}

function isSameFamily(one: Look, other: Look): boolean {
  if (one.c < GREY || other.c < GREY) return one.c < GREY && other.c < GREY;
  const turn = Math.abs(one.h - other.h);
  return Math.min(turn, 360 - turn) <= SAME_HUE;
}
