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

/** All colours that letters there meet; "unknown" where nobody can tell. Null: nothing but the race picture. */
export type Ground = readonly Rgb[] | 'unknown' | null;

export interface Scenery {
  readonly colours: LookColours;
  /** What the race picture shows where something lets it through. */
  readonly race: Rgb;
}

export const hasOwnGround = ({ style = {} }: Pick<GraphicElement, 'style'>): boolean =>
  fillOf(style) !== undefined || style.materialId !== undefined || style.backdropBlur !== undefined;

/** Of the place of a text: what covers less isn't its ground. */
const COVERED = 0.5;
/** What covers that much leaves nothing of what lies below it. */
const WHOLE = 0.98;

/** Whether what stands there has the layer for a ground. */
export function backs(layer: GraphicElement, place: Rect): boolean {
  if (layer.off || ((isText(layer) || layer.type === 'panel') && !hasOwnGround(layer))) return false;
  return coveredShare(layer.frame, place) >= COVERED;
}

function coveredShare(frame: Rect, place: Rect): number {
  const area = place.w * place.h;
  return area > 0 ? sharedArea(frame, place) / area : 0;
}

/** These let see what lies behind them, unless they have a ground of their own. */
const open: ReadonlySet<string> = new Set(['stack', 'repeater', 'ticker']);

/** The layer on top of what was there. */
export function withLayer(under: Ground, layer: GraphicElement, place: Rect, scenery: Scenery): Ground {
  if (!backs(layer, place)) return under;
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
  const seen = own.flatMap(({ rgb, a }) => behind.map((colour) => over(rgb, colour, a * opacity)));
  return distinct(isWhole ? seen : [...seen, ...(under ?? [])]);
}

const distinct = (colours: readonly Rgb[]) => [...new Map(colours.map((rgb) => [rgb.join(), rgb])).values()];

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

/** Those that lie behind the place: where it begins and ends, and the stops between. One that moves brings all of them. */
export function gradientColours(
  { kind, angle, stops, animate }: GradientFill,
  frame: Rect,
  place: Rect,
  colours: LookColours,
): readonly Measured[] | null {
  const measured = stops.map(({ at, color }) => ({ at: stopAt(at), colour: measureColour(color, colours) }));
  const known = measured.flatMap(({ at, colour }) => (colour ? [{ at, colour }] : []));
  if (known.length < measured.length || known.length === 0) return null;
  const [from, to] = animate
    ? [0, 1]
    : spanOf(kind, gradientAngle({ ...(angle !== undefined && { angle }) }), frame, place);
  const between = known.filter(({ at }) => at > from && at < to).map(({ colour }) => colour);
  return [colourAt(known, from), ...between, colourAt(known, to)];
}

interface Stop {
  readonly at: number;
  readonly colour: Measured;
}

function colourAt(stops: readonly Stop[], at: number): Measured {
  const next = stops.findIndex((stop) => stop.at >= at);
  const after = stops[next] ?? stops.at(-1);
  const before = stops[next - 1] ?? (next === 0 ? after : stops.at(-1));
  if (!before || !after) return { rgb: [0, 0, 0], a: 0 };
  const share = after.at > before.at ? (at - before.at) / (after.at - before.at) : 1;
  return {
    rgb: over(after.colour.rgb, before.colour.rgb, share),
    a: after.colour.a * share + before.colour.a * (1 - share),
  };
}

/** From where to where the place reaches along the gradient of the frame. */
function spanOf(
  kind: GradientFill['kind'],
  angle: number,
  frame: Rect,
  place: Rect,
): readonly [number, number] {
  const left = Math.max(place.x, frame.x) - (frame.x + frame.w / 2);
  const top = Math.max(place.y, frame.y) - (frame.y + frame.h / 2);
  const right = Math.min(place.x + place.w, frame.x + frame.w) - (frame.x + frame.w / 2);
  const bottom = Math.min(place.y + place.h, frame.y + frame.h) - (frame.y + frame.h / 2);
  const corners = [left, right].flatMap((x) => [top, bottom].map((y) => ({ x, y })));
  if (kind === 'radial') {
    const reach = Math.hypot(frame.w, frame.h) / 2;
    const nearest = { x: Math.max(left, 0, -right), y: Math.max(top, 0, -bottom) };
    const far = Math.max(...corners.map(({ x, y }) => Math.hypot(x, y)));
    return [Math.min(1, Math.hypot(nearest.x, nearest.y) / reach), Math.min(1, far / reach)];
  }
  const turn = (angle * Math.PI) / 180;
  const [sin, cos] = [Math.sin(turn), Math.cos(turn)];
  const length = Math.abs(frame.w * sin) + Math.abs(frame.h * cos);
  const along = corners.map(({ x, y }) => 0.5 + (x * sin - y * cos) / (length || 1));
  return [Math.max(0, Math.min(...along)), Math.min(1, Math.max(...along))];
}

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
