// A drawing as one element of a graphic: only its shapes and colours are read, never the file itself.
import type { VectorElement, VectorPath } from '#common/document/format/elements.ts';
import { isPathData } from '#common/document/format/isPathData.ts';
import { vectorLimits as limits } from '#common/document/format/limits.ts';
import { clamp } from '#common/lib/clamp.ts';
import { sum } from '#common/lib/sum.ts';
import { inlineStyles } from './inlineStyles.ts';
import { colourValue, parseSvgColour } from './svgColour.ts';
import {
  gradientFill,
  inheritPaint,
  ownPaint,
  type Paint,
  readDash,
  readLength,
  rootPaint,
} from './svgPaint.ts';
import { type Outline, shapeOutline } from './svgShape.ts';
import { parseTransformList } from './svgTransform.ts';

/**
 * unsupported: no SVG that can be read, or one without a size. tooDetailed: too many or too deeply
 * nested elements, or too much path data. tooManyShapes: still too many after merging. empty:
 * nothing visible was found.
 */
export type SvgError = 'unsupported' | 'tooDetailed' | 'tooManyShapes' | 'empty';
/**
 * Check ok first: the element is there only when it is true. Its id, name and frame are for the
 * caller to add.
 */
export type ParsedSvg =
  | {
      readonly ok: true;
      readonly element: Pick<VectorElement, 'type' | 'viewBox' | 'paths'>;
      /** Something of the drawing was left out or drawn in a simpler way. */
      readonly simplified: boolean;
    }
  | { readonly ok: false; readonly error: SvgError };

const SVG_NS = 'http://www.w3.org/2000/svg';
/**
 * Also held against a file's size in SvgImport before the text is read.
 */
export const SVG_MAX_LETTERS = 1_000_000;
const MAX_ELEMENTS = 5000;
/** Groups in groups: each is a step of its own while the drawing is read. */
const MAX_DEPTH = 200;

const words = (list: string): ReadonlySet<string> => new Set(list.split(' '));
/** Nobody misses them: they draw nothing where they stand. */
const silent = words(
  'defs title desc metadata style linearGradient radialGradient symbol clipPath mask pattern filter marker',
);
/**
 * Elements in neither of these two lists nor in silent, such as text or image, are left out and
 * make the drawing simplified.
 */
const groups = words('g svg a');
const shapes = words('path rect circle ellipse line polyline polygon');
/** Effects that a vector can't show; the shape itself comes in. */
const effects = words('clip-path mask filter stroke-dashoffset marker-start marker-mid marker-end');

/** `room`: letters of path data that the graphic has left. */
export function parseSvg(text: string, room: number = limits.data): ParsedSvg {
  const refuse = (error: SvgError): ParsedSvg => ({ ok: false, error });
  // A text that is too long isn't parsed at all and ends as unsupported.
  const root = text.length <= SVG_MAX_LETTERS ? readRoot(text) : null;
  const size = root && sizeOf(root);
  if (!root || !size) return refuse('unsupported');
  const elements = [...root.querySelectorAll('*')];
  // Has to come before readShapes, which calls itself for each level of groups and could run out
  // of stack.
  if (elements.length > MAX_ELEMENTS || isTooDeep(elements)) return refuse('tooDetailed');

  // Shrinks, never enlarges: with a limit of 4096 a drawing 8192 wide gets 0.5 and one 100 wide
  // keeps 1.
  const scale = Math.min(1, limits.viewBox / Math.max(size.w, size.h));
  // The translation reaches the points first, then the scale: in a box that begins at 10 20, the
  // point 10 20 lands on 0 0.
  const drawing = readShapes(root, new DOMMatrix().scale(scale).translate(-size.x, -size.y));
  if (drawing.shapes.length === 0) return refuse('empty');
  // Merged only when there are too many, so other drawings keep a path for each shape.
  const merged = drawing.shapes.length > limits.paths ? mergeNeighbours(drawing.shapes) : drawing.shapes;
  if (merged.length > limits.paths) return refuse('tooManyShapes');

  const paths = writePaths(merged, room);
  if (!paths) return refuse('tooDetailed');
  const viewBox = { w: rounded(size.w * scale), h: rounded(size.h * scale) };
  return { ok: true, element: { type: 'vector', viewBox, paths }, simplified: drawing.simplified };
}

/** In the order of the drawing. */
function isTooDeep(elements: readonly Element[]): boolean {
  const depths = new Map<Element | null, number>();
  // Document order puts a parent before its children, so its depth is already known. The root
  // isn't in the list and counts as 0: a group right below it gets 1, one inside that 2.
  for (const element of elements) depths.set(element, (depths.get(element.parentElement) ?? 0) + 1);
  return Math.max(0, ...depths.values()) > MAX_DEPTH;
}

const rounded = (value: number) => Math.round(value * 100) / 100;

function readRoot(text: string): Element | null {
  const markup = text.replace(/^\s*<\?xml\s.*?\?>/s, '');
  // Refused on the bare text, before a parser could expand any entity. The one XML declaration at
  // the start is already cut off, so whatever still begins with <? is a further instruction.
  if (/<!DOCTYPE|<!ENTITY|<\?/i.test(markup)) return null;
  const doc = new DOMParser().parseFromString(markup.trimStart(), 'image/svg+xml');
  const root = doc.documentElement;
  // DOMParser doesn't throw on broken markup but answers with a document that holds a parsererror,
  // maybe inside an svg root; hence both checks.
  const isSvg = root.localName === 'svg' && root.namespaceURI === SVG_NS;
  return isSvg && !doc.querySelector('parsererror') ? root : null;
}

function sizeOf(root: Element) {
  // Numbers may be parted by blanks, commas or both. A missing attribute gives one empty part,
  // fails the count of four and leads to width and height.
  const box = (root.getAttribute('viewBox') ?? '')
    .trim()
    .split(/[\s,]+/)
    .map(readLength);
  const [x, y, w = 0, h = 0] = box;
  if (box.length === 4 && x !== undefined && y !== undefined && w > 0 && h > 0) return { x, y, w, h };
  // Without a usable viewBox the drawing begins at 0 0 and has the size of its own attributes;
  // both must be above zero.
  const own = {
    w: readLength(root.getAttribute('width')) ?? 0,
    h: readLength(root.getAttribute('height')) ?? 0,
  };
  return own.w > 0 && own.h > 0 ? { x: 0, y: 0, ...own } : null;
}

interface Shape {
  readonly outline: Outline;
  readonly look: Omit<VectorPath, 'd'>;
}

/**
 * Walks the tree in drawing order and collects each visible shape with its outline in the
 * coordinates of the result.
 */
function readShapes(root: Element, matrix: DOMMatrix) {
  // Collected beforehand, because a shape may name a gradient that stands after it.
  const gradients = new Map(
    [...root.querySelectorAll('linearGradient[id], radialGradient[id]')].map((one) => [one.id, one]),
  );
  const found: Shape[] = [];
  // Must run before the walk: it writes the rules of the style sheets into the style attributes of
  // the elements.
  let simplified = !inlineStyles(root);
  const simplify = () => {
    simplified = true;
  };

  // outer and outerPaint are what the parents hand down; each level makes its own from them, so
  // siblings don't influence each other.
  function walk(element: Element, outer: DOMMatrix, outerPaint: Paint): void {
    const { localName } = element;
    const own = ownPaint(element);
    const isHidden = own('display') === 'none' || own('visibility') === 'hidden';
    // Leaves with all that is inside and without simplify, since nothing visible gets lost.
    if (element.namespaceURI !== SVG_NS || silent.has(localName) || isHidden) return;
    const dash = own('stroke-dasharray');
    const hasEffect = [...effects].some((name) => (own(name) ?? 'none') !== 'none');
    if (hasEffect || (dash !== undefined && !readDash(dash))) simplify();
    const transform = parseTransformList(element.getAttribute('transform'));
    // A transform that can't be read would put the shapes in a wrong place, so the element is
    // dropped with its children.
    if (!transform) {
      simplify();
      return;
    }
    // The own transform works on the points first, then those of the parents.
    const inner = outer.multiply(transform);
    const paint = inheritPaint(outerPaint, element);
    if (groups.has(localName)) {
      for (const child of element.children) walk(child, inner, paint);
      return;
    }
    const outline = shapes.has(localName) ? shapeOutline(element) : null;
    if (!outline) {
      simplify();
      return;
    }
    const { a, b, c, d, e, f } = inner;
    // A line encloses nothing, so its fill is taken away; without a stroke it then counts as
    // invisible. The scale is the root of the change in area: scale(3) gives 3, scale(2 8) gives
    // 4, one width for lines that are stretched unevenly.
    const look = lookOf(localName === 'line' ? { ...paint, fill: 'none' } : paint, {
      gradients,
      simplify,
      scale: Math.sqrt(Math.abs(a * d - b * c)),
    });
    if (look) found.push({ outline: outline.matrix([a, b, c, d, e, f]), look });
  }
  walk(root, matrix, rootPaint);
  return { shapes: found, simplified };
}

interface LookContext {
  readonly gradients: ReadonlyMap<string, Element>;
  readonly simplify: () => void;
  /** How much larger lines become. */
  readonly scale: number;
}

/** Null for what can't be seen. */
function lookOf(paint: Paint, context: LookContext): Shape['look'] | null {
  const fill = fillOf(paint, context);
  const stroke = strokeOf(paint, context);
  // A null fill is a gradient that couldn't be used, and drops the shape together with its stroke.
  if (!fill || (fill.kind === 'none' && !stroke)) return null;
  const opacity = rounded(paint.opacity);
  // Stroke, fill rule and opacity are written only where they differ from the plain case, which
  // keeps looks short and lets mergeNeighbours compare them as text.
  return {
    fill,
    ...(stroke && { stroke }),
    ...(paint.fillRule === 'evenodd' && { fillRule: 'evenodd' }),
    ...(opacity < 1 && { opacity }),
  };
}

function fillOf(
  { fill, color, fillOpacity }: Paint,
  { gradients, simplify }: LookContext,
): VectorPath['fill'] | null {
  // Takes the id out of url(#a), with or without quotes; the closing quote must be the same as the
  // opening one.
  const [, , id] = /^url\(\s*(["']?)#([^"')]+)\1\s*\)/.exec(fill) ?? [];
  if (id !== undefined) {
    const gradient = gradients.get(id);
    const shown = gradient && gradientFill(gradient, color, fillOpacity);
    if (!shown) simplify();
    return shown ?? null;
  }
  const colour = parseSvgColour(fill, color);
  if (colour === 'none') return { kind: 'none' };
  // A colour that can't be read becomes black and is reported, so the shape stays visible.
  if (!colour) simplify();
  return { kind: 'solid', color: colour ? colourValue(colour, fillOpacity) : { raw: '#000000' } };
}

function strokeOf(paint: Paint, { simplify, scale }: LookContext): VectorPath['stroke'] | undefined {
  const { stroke, color, strokeOpacity, strokeWidth, join, cap, dash } = paint;
  // A stroke that points to a gradient or pattern is left out, while the fill stays.
  if (stroke.startsWith('url(')) {
    simplify();
    return undefined;
  }
  const colour = parseSvgColour(stroke, color);
  // Rounded before the test, so a line of 0.004 becomes 0 and is dropped; one that is too wide is
  // cut to the upper limit.
  const width = Math.min(rounded(strokeWidth * scale), limits.strokeWidth[1]);
  if (colour === 'none' || width <= 0) return undefined;
  if (!colour) {
    simplify();
    return undefined;
  }
  const lengths = dash.map((length) => clamp(rounded(length * scale), ...limits.dash));
  // Dashes that are all 0 would draw nothing sensible, so the line is drawn solid, as it is with
  // too many lengths; only the latter counts as simplified.
  const isDashed = lengths.some((length) => length > 0);
  if (lengths.length > limits.dashes) simplify();
  return {
    color: colourValue(colour, strokeOpacity),
    width,
    ...(join !== 'miter' && { join }),
    ...(cap !== 'butt' && { cap }),
    ...(isDashed && lengths.length <= limits.dashes && { dash: lengths }),
  };
}

/** Shapes that follow each other and look the same become one. */
function mergeNeighbours(found: readonly Shape[]): readonly Shape[] {
  const merged: Shape[] = [];
  let lastLook = '';
  for (const { outline, look } of found) {
    // Looks are built by lookOf in a fixed order of keys, so the same look gives the same text.
    const lookText = JSON.stringify(look);
    const last = merged.at(-1);
    // Only direct neighbours are joined: pulling a shape past one of another look would change
    // which of them covers the other.
    if (last && lookText === lastLook)
      last.outline.segments.push(...outline.iterate(() => undefined).segments);
    else merged.push({ outline: outline.iterate(() => undefined), look });
    lastLook = lookText;
  }
  return merged;
}

/** As exact as there is room for; null when even whole pixels are too much. */
function writePaths(found: readonly Shape[], room: number): readonly VectorPath[] | null {
  // Tries two decimals, then one, then none, and takes the first that fits. The room is for all
  // paths together, and each path must also pass isPathData by itself.
  for (const decimals of [2, 1, 0]) {
    const paths = found.map(({ outline, look }) => ({ d: outline.round(decimals).toString(), ...look }));
    if (sum(paths.map(({ d }) => d.length)) <= room && paths.every(({ d }) => isPathData(d))) return paths;
  }
  return null;
}
