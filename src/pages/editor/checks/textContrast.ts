// Whether the texts of a graphic can be read on what the graphic itself draws behind them.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { colourOf } from '#common/document/format/paints.ts';
import { type ThemeColourKey, themeColourTokens } from '#common/domain/themes/colours.ts';
import type { Rect } from '#common/lib/rects.ts';
import {
  colourToHex,
  contrastColour,
  contrastRatio,
  minContrastFor,
  parseCssColour,
  type Rgb,
  toOklch,
} from '../../core/theme/colour.ts';
import { type AnyText, isText } from '../doc/place/textRoles.ts';
import {
  type Ground,
  gradientColours,
  hardestOf,
  hasOutline,
  isMeasurable,
  type Scenery,
  settled,
  withLayer,
  withOwnFill,
} from './ground.ts';
import { inFrames, type Letters } from './letters.ts';
import { PALE_INK } from './limits.ts';
import { type LookColours, type Measured, measureColour, over } from './measureColour.ts';

export interface HardText {
  readonly element: AnyText;
  readonly fg: string;
  /** Of what lies behind it that on which it is the hardest to read. */
  readonly bg: string;
  readonly ratio: number;
  readonly min: number;
  /** The nearest shade that can be read; null when there is none. */
  readonly fix: string | null;
  /** A colour of the look that can be read and is of the same kind, for texts that have one of the look. */
  readonly token?: ThemeColourKey;
  /** How letters of that colour would stand out there, at the hardest place. */
  readonly contrastOf: (colour: string) => number;
}

/** What lets the race picture through is judged on the darkest and on the brightest one. */
const races: readonly [Rgb, Rgb] = [
  [0, 0, 0],
  [255, 255, 255],
];

/** Texts that can't be read whatever the race picture shows. Those whose colour or ground can't be measured are left out. */
export function textContrastFindings(
  doc: Pick<GraphicDoc, 'elements'>,
  colours: LookColours,
  letters: Letters = inFrames,
): readonly HardText[] {
  const [onDark, onBright] = races.map((race) =>
    textsOn(doc.elements, () => null, { letters, scenery: { colours, race } }),
  );
  const bright = new Map(onBright?.map((hard) => [hard.element, hard]));
  return (onDark ?? []).flatMap((dark) => {
    const other = bright.get(dark.element);
    return other ? [other.ratio > dark.ratio ? other : dark] : [];
  });
}

interface Sight {
  readonly letters: Letters;
  readonly scenery: Scenery;
}

/** What lies behind a place, whatever stands there. */
type Behind = (place: Rect) => Ground;

function textsOn(siblings: readonly GraphicElement[], around: Behind, sight: Sight): HardText[] {
  const { letters, scenery } = sight;
  return siblings.flatMap((element, index) => {
    if (!isMeasurable(element.style ?? {})) return [];
    const behind: Behind = (place) =>
      siblings
        .slice(0, index)
        .reduce((ground, layer) => withLayer(ground, layer, place, scenery), around(place));
    const on: Behind = (place) => withOwnFill(behind(place), element, place, scenery);
    if (isText(element)) return hardText(element, on(letters.rectOf(element)), sight) ?? [];
    return partsOf(element).flatMap((part) => textsOn(part, heldBy(element, on), sight));
  });
}

export function partsOf(element: GraphicElement): readonly (readonly GraphicElement[])[] {
  if (element.type === 'stack') return [element.children];
  if (element.type === 'ticker') return [element.row];
  return element.type === 'repeater' ? [element.row, element.groupHeader ?? []] : [];
}

/** What it holds stands in each of its rows, or anywhere in it. */
function heldBy(holder: GraphicElement, on: Behind): Behind {
  const { frame, type } = holder;
  if (type !== 'repeater' || (holder.columns ?? 1) > 1) return () => settled(on(frame));
  return ({ x, w }) => on({ x: frame.x + x, y: frame.y, w, h: frame.h });
}

function hardText(element: AnyText, ground: Ground, { letters, scenery }: Sight): HardText | null {
  const { colours } = scenery;
  const { style = {} } = element;
  const isEmpty = element.type === 'text' && element.text.trim() === '';
  if (isEmpty || hasOutline(style) || ground === null || ground === 'unknown') return null;
  const inks = inksOf(element, colours);
  if (inks.every(({ a }) => a <= PALE_INK)) return null;
  const min = minContrastFor(letters.styleOf(element));
  // Letters of several colours are read by the half that stands out.
  const judged = inks.flatMap((ink) => hardestOn(ground, ink) ?? []).toSorted((a, b) => a.ratio - b.ratio);
  const middle = judged[Math.floor(judged.length / 2)];
  if (!middle || middle.ratio >= min) return null;
  const { fg, bg, ratio } = middle;
  const contrastOf = (colour: string) => {
    const rgb = parseCssColour(colour)?.rgb;
    return (rgb && hardestOn(ground, { rgb, a: 1 })?.ratio) ?? 0;
  };
  const isReadable = (colour: string) => contrastOf(colour) >= min;
  const value = colourOf(style, 'text') ?? { token: 'text' };
  const token = 'token' in value && !style.textGradient ? readableToken(fg, isReadable, colours) : undefined;
  const shade = contrastColour(fg, bg, min);
  const fix = [shade, '#ffffff', '#000000'].find((colour) => colour !== null && isReadable(colour));
  return { element, fg, bg, ratio, min, fix: fix ?? null, ...(token && { token }), contrastOf };
}

/** Of its letters; none where nobody knows. */
function inksOf({ frame, style = {} }: AnyText, colours: LookColours): readonly Measured[] {
  const { textGradient, opacity = 1 } = style;
  const own = measureColour(colourOf(style, 'text') ?? { token: 'text' }, colours);
  const inks = textGradient ? gradientColours(textGradient, frame, frame, colours) : own && [own];
  return (inks ?? []).map(({ rgb, a }) => ({ rgb, a: a * opacity }));
}

function hardestOn(ground: readonly Rgb[], { rgb, a }: Measured) {
  const pairs = ground.map((colour) => {
    const [fg, bg] = [colourToHex(over(rgb, colour, a)), colourToHex(colour)];
    return { fg, bg, ratio: contrastRatio(fg, bg) ?? 21 };
  });
  return hardestOf(pairs.sort((one, other) => one.ratio - other.ratio));
}

/** Below it a colour is a grey. */
const GREY = 0.04;
const SAME_HUE = 30;

/** The nearest colour of the look that can be read there: a grey for greys, else one of a similar hue. */
function readableToken(
  fg: string,
  isReadable: (colour: string) => boolean,
  colours: LookColours,
): ThemeColourKey | undefined {
  const own = lookOf(fg);
  const found = themeColourTokens
    .filter(({ key }) => key !== 'line')
    .map(({ key }) => ({ key, colour: colours[key] ?? '' }))
    .filter(({ colour }) => isReadable(colour))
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
