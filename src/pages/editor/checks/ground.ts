// What letters stand on, as far as the design tells it.
import type { GraphicElement } from '#common/document/format/elements.ts';
import { fillOf } from '#common/document/format/paints.ts';
import {
  type GradientFill,
  type ImageFill,
  type StyleSpec,
  texturePrefix,
} from '#common/document/format/style.ts';
import { type Rect, sharedArea } from '#common/lib/rects.ts';
import { colourToHex, contrastRatio, parseCssColour, type Rgb } from '../../core/theme/colour.ts';
import { builtinTextures } from '../../overlays/custom/builtinTextures.ts';
import { gradientAngle, stopAt } from '../../overlays/custom/look/gradients.ts';
import { isText } from '../doc/place/textRoles.ts';
import { type LookColours, type Measured, measureColour, over } from './measureColour.ts';

/** The colours that letters there meet, each as often as it lies behind them; "unknown" where nobody can tell. Null: nothing but the race picture. */
export type Ground = readonly Rgb[] | 'unknown' | null;

export interface Scenery {
  readonly colours: LookColours;
  /** What the race picture shows where something lets it through. */
  readonly race: Rgb;
}

export const hasOwnGround = ({ style = {} }: Pick<GraphicElement, 'style'>): boolean =>
  fillOf(style) !== undefined || style.materialId !== undefined || style.backdropBlur !== undefined;

/** A hairline around the letters helps nobody to read them. */
export const hasOutline = ({ textStroke }: StyleSpec): boolean => (textStroke?.width ?? 0) >= 1;

/** Of the place of a text: what covers less isn't its ground. */
export const COVERED = 0.5;
/** What covers that much leaves nothing of what lies below it. */
const WHOLE = 0.98;

const isGround = (layer: GraphicElement): boolean =>
  !layer.off && ((!isText(layer) && layer.type !== 'panel') || hasOwnGround(layer));

/** How much of the place lies on any of the layers: 0 to 1. */
export function backedShare(layers: readonly GraphicElement[], place: Rect): number {
  const frames = layers.filter(isGround).map(({ frame }) => frame);
  if (frames.some((frame) => coveredShare(frame, place) >= WHOLE)) return 1;
  const isOn = (x: number, y: number) =>
    frames.some((frame) => x >= frame.x && x < frame.x + frame.w && y >= frame.y && y < frame.y + frame.h);
  const spots = ACROSS.flatMap((down) =>
    ALONG.map((right) => isOn(place.x + right * place.w, place.y + down * place.h)),
  );
  return spots.filter(Boolean).length / spots.length;
}

function coveredShare(frame: Rect, place: Rect): number {
  const area = place.w * place.h;
  return area > 0 ? sharedArea(frame, place) / area : 0;
}

/** These let see what lies behind them, unless they have a ground of their own. */
const open: ReadonlySet<string> = new Set(['stack', 'repeater', 'ticker']);

/** The layer on top of what was there. */
export function withLayer(under: Ground, layer: GraphicElement, place: Rect, scenery: Scenery): Ground {
  if (!isGround(layer) || coveredShare(layer.frame, place) < COVERED) return under;
  const { style = {}, type, frame } = layer;
  if (!fillOf(style) && open.has(type)) return under;
  const isWhole = coveredShare(frame, place) >= WHOLE;
  return withFill(under, { style, frame, isWhole }, place, scenery);
}

interface Filled {
  readonly style: StyleSpec;
  readonly frame: Rect;
  /** Nothing of the place lies beside it. */
  readonly isWhole?: boolean;
}

/** The same ground for an element without one of its own. */
export function withOwnFill(under: Ground, layer: GraphicElement, place: Rect, scenery: Scenery): Ground {
  const { style = {}, frame } = layer;
  if (!isMeasurable(style)) return 'unknown';
  return fillOf(style) ? withFill(under, { style, frame }, place, scenery) : under;
}

function withFill(
  under: Ground,
  { style, frame, isWhole = true }: Filled,
  place: Rect,
  scenery: Scenery,
): Ground {
  if (!isMeasurable(style)) return 'unknown';
  const own = fillColours(style, frame, place, scenery.colours);
  if (!own) return 'unknown';
  const { opacity = 1 } = style;
  const hides = opacity >= 1 && own.every(({ a }) => a >= 1);
  if (under === 'unknown') return hides && isWhole ? own.map(({ rgb }) => rgb) : 'unknown';
  const behind = under ?? [scenery.race];
  // Two gradients were looked at in the same places.
  const seen =
    own.length === behind.length
      ? own.map(({ rgb, a }, index) => over(rgb, behind[index] ?? rgb, a * opacity))
      : own.flatMap(({ rgb, a }) => behind.map((colour) => over(rgb, colour, a * opacity)));
  return thinned(isWhole ? seen : [...seen, ...(under ?? [])]);
}

/** Layers of many colours on each other would have thousands. */
function thinned(colours: readonly Rgb[]): readonly Rgb[] {
  const most = ALONG.length * ACROSS.length;
  if (colours.length <= most) return colours;
  return Array.from(
    { length: most },
    (_, index) => colours[Math.floor((index * colours.length) / most)] ?? [0, 0, 0],
  );
}

/** Null for what nobody can measure. */
function fillColours(
  style: StyleSpec,
  frame: Rect,
  place: Rect,
  colours: LookColours,
): readonly Measured[] | null {
  const fill = fillOf(style);
  if (!fill) return null;
  if (fill.kind === 'solid') {
    const colour = measureColour(fill.color, colours);
    return colour && [colour];
  }
  return fill.kind === 'image' ? textureColours(fill) : gradientColours(fill, frame, place, colours);
}

/** Only those that come with the program have colours that are known. */
function textureColours({ assetId, opacity = 1 }: ImageFill): readonly Measured[] | null {
  const name = assetId.startsWith(texturePrefix) ? assetId.slice(texturePrefix.length) : '';
  if (!Object.hasOwn(builtinTextures, name)) return null;
  const { backgroundColor, backgroundImage } = builtinTextures[name as keyof typeof builtinTextures];
  const codes = `${backgroundColor} ${backgroundImage}`.match(/#[\da-f]{6}/gi) ?? [];
  return [...new Set(codes)].flatMap((code) => {
    const colour = parseCssColour(code);
    return colour ? [{ rgb: colour.rgb, a: opacity }] : [];
  });
}

/** So many places behind letters are looked at, along them and across. */
const ACROSS = [0.1, 0.3, 0.5, 0.7, 0.9];
const ALONG = [0, 1, 2, 3, 4, 5, 6, 7, 8].map((step) => (step + 0.5) / 9);

/** Spread evenly over the place; one that moves brings all of its colours everywhere. */
export function gradientColours(
  { kind, stops, animate, ...gradient }: GradientFill,
  frame: Rect,
  place: Rect,
  colours: LookColours,
): readonly Measured[] | null {
  const measured = stops.map(({ at, color }) => ({ at: stopAt(at), colour: measureColour(color, colours) }));
  const known = measured.flatMap(({ at, colour }) => (colour ? [{ at, colour }] : []));
  if (known.length < measured.length || known.length === 0) return null;
  if (animate) return known.map(({ colour }) => colour);
  const turn = (gradientAngle(gradient) * Math.PI) / 180;
  const [sin, cos] = [Math.sin(turn), Math.cos(turn)];
  const length = Math.abs(frame.w * sin) + Math.abs(frame.h * cos);
  return ACROSS.flatMap((down) =>
    ALONG.map((right) => {
      // From the middle of the frame.
      const x = place.x + right * place.w - (frame.x + frame.w / 2);
      const y = place.y + down * place.h - (frame.y + frame.h / 2);
      if (kind === 'radial') return colourAt(known, Math.hypot(x, y) / (Math.hypot(frame.w, frame.h) / 2));
      return colourAt(known, 0.5 + (x * sin - y * cos) / (length || 1));
    }),
  );
}

interface Stop {
  readonly at: number;
  readonly colour: Measured;
}

function colourAt(stops: readonly Stop[], at: number): Measured {
  const next = stops.findIndex((stop) => stop.at >= at);
  const after = stops[next] ?? stops.at(-1);
  const before = next > 0 ? stops[next - 1] : after;
  if (!before || !after) return { rgb: [0, 0, 0], a: 0 };
  const share = after.at > before.at ? (at - before.at) / (after.at - before.at) : 1;
  return {
    rgb: over(after.colour.rgb, before.colour.rgb, share),
    a: after.colour.a * share + before.colour.a * (1 - share),
  };
}

/** Of the letters: what so few of them lie on, such as the light at an edge, keeps nobody from reading. */
export const FEW = 0.2;

/** The hardest place that counts. `places`: the hardest first. */
export const hardestOf = <P>(places: readonly P[]): P | undefined => places[Math.floor(FEW * places.length)];

/** Two colours below that contrast look alike behind letters. */
const ALIKE = 1.3;

/** For what stands somewhere on it: a ground of several colours could be any of them. */
export function settled(ground: Ground): Ground {
  if (!Array.isArray(ground)) return ground;
  const [first, ...others] = ground.map(colourToHex);
  return others.every((other) => (contrastRatio(first ?? '', other) ?? 21) < ALIKE) ? ground : 'unknown';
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
