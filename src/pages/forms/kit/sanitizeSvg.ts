// Makes sure that an uploaded SVG is a drawing and nothing else: no scripts, nothing from elsewhere, no end of shapes.

import { isHeavyDrawing } from '#common/document/isHeavyDrawing.ts';

/** Why a drawing isn't taken; each has its words under "control.upload.svg.…". */
export type SvgFault = 'size' | 'broken' | 'content' | 'outside' | 'measures';

/**
 * `refusedLogoText.ts` builds the text key from `fault` and puts `found` into the text, so a new
 * fault needs a text of its own.
 */
export class SvgRefused extends Error {
  readonly fault: SvgFault;
  /** What stands in the way, as the file spells it: "script", "onclick". */
  readonly found: string;

  constructor(fault: SvgFault, found = '') {
    super(`SVG refused: ${fault} ${found}`.trim());
    this.fault = fault;
    this.found = found;
  }
}

/**
 * The size is the one written into the drawing's root: whole pixels, each side from 1 to 2048.
 */
export interface SafeSvg {
  readonly dataUrl: string;
  readonly width: number;
  readonly height: number;
}

const SVG_NS = 'http://www.w3.org/2000/svg';
const XMLNS_NS = 'http://www.w3.org/2000/xmlns/';
const MAX_LETTERS = 1_000_000;
/**
 * The root counts too. This also bounds how deep the recursion in `refuseCircles` can go.
 */
const MAX_ELEMENTS = 2000;
const MAX_VALUE_LETTERS = 100_000;
const MAX_SIDE = 2048;
/**
 * Longer side to shorter side; exactly 100 still passes.
 */
const MAX_RATIO = 100;

const words = (list: string): ReadonlySet<string> => new Set(list.trim().split(/\s+/));

/**
 * Whatever isn't listed is refused. Names are compared with their case, as XML does.
 */
const allowedElements = words(`
  svg g defs title desc path rect circle ellipse line polyline polygon text tspan symbol
  linearGradient radialGradient stop clipPath mask pattern
  filter feBlend feColorMatrix feComposite feFlood feGaussianBlur feMerge feMergeNode feOffset
`);

const styleProperties = words(`
  fill fill-opacity fill-rule stroke stroke-width stroke-opacity stroke-linecap stroke-linejoin stroke-miterlimit
  stroke-dasharray stroke-dashoffset color opacity display visibility overflow clip-path clip-rule mask filter
  stop-color stop-opacity flood-color flood-opacity color-interpolation color-interpolation-filters paint-order
  shape-rendering text-rendering image-rendering mix-blend-mode isolation enable-background vector-effect
  font-family font-size font-style font-weight font-stretch font-variant letter-spacing word-spacing
  text-anchor text-decoration dominant-baseline alignment-baseline baseline-shift writing-mode
`);

/**
 * The style properties are included because `checkElement` turns styles into attributes of the
 * same names. Handlers such as `onclick` and links by `href` aren't listed, so they are refused.
 */
const allowedAttributes = words(`
  ${[...styleProperties].join(' ')}
  id class data-name version baseProfile role aria-label width height viewBox preserveAspectRatio transform
  x y dx dy rotate x1 y1 x2 y2 cx cy r rx ry fx fy fr d points pathLength textLength lengthAdjust
  offset gradientUnits gradientTransform spreadMethod clipPathUnits maskUnits maskContentUnits mask-type
  patternUnits patternContentUnits patternTransform filterUnits primitiveUnits
  in in2 result mode type values operator k1 k2 k3 k4 stdDeviation edgeMode
`);

/**
 * Matched anywhere in a value, in any case. The backslash is here because CSS escapes can spell a
 * word differently: `u\72l(b)` means `url(b)`.
 */
const forbiddenInValues = /[\\<>@]|javascript:|data:|https?:|\/\/|var\(|expression\(/i;
/**
 * The reference must be the whole value, with the same quote or none on both sides; `url(#a) red`
 * doesn't match. Group 2 is the id.
 */
const localReference = /^url\(\s*(["']?)#([\w-]+)\1\s*\)$/i;

/** The drawing as an address that can be stored and shown. Throws `SvgRefused`. */
export function sanitizeSvg(svg: string): SafeSvg {
  if (svg.length > MAX_LETTERS) throw new SvgRefused('size');
  // Only a declaration at the very start is cut off; any later `<?` falls to the next check.
  const markup = svg.replace(/^\s*<\?xml.*?\?>/s, '');
  // Looks at the text before it is parsed, so declared entities never reach the parser. A match
  // inside a comment is refused as well.
  const declared = /<!DOCTYPE|<!ENTITY|<\?/i.exec(markup);
  if (declared) throw new SvgRefused('content', declared[0]);

  const doc = new DOMParser().parseFromString(markup.trimStart(), 'image/svg+xml');
  const root = doc.documentElement;
  // `DOMParser` doesn't throw on torn XML: it returns a document with a `parsererror` element in
  // it.
  const isSvg = root.localName === 'svg' && root.namespaceURI === SVG_NS;
  if (!isSvg || doc.querySelector('parsererror')) throw new SvgRefused('broken');

  const elements = [root, ...root.querySelectorAll('*')];
  if (elements.length > MAX_ELEMENTS) throw new SvgRefused('size');
  // This pass also rewrites the elements: styles become attributes, and declarations of prefixes
  // go.
  const references = new Map(elements.map((element) => [element, checkElement(element, element === root)]));
  refuseCircles(root, references);
  if (isHeavyDrawing(markup)) throw new SvgRefused('size');

  // Has to come before the serializing, because it writes width, height and perhaps a viewBox into
  // the root.
  const { width, height } = fitSize(root);
  // Written from the checked tree and not from the uploaded text, so the changes above are in it.
  // The encoding matters: a bare `#`, as in `url(#a)`, would end the data address early.
  const dataUrl = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(new XMLSerializer().serializeToString(doc))}`;
  return { dataUrl, width, height };
}

/** Gives the ids that the element refers to. */
function checkElement(element: Element, isRoot: boolean): readonly string[] {
  // The namespace counts as well as the name: a `rect` of XHTML is refused.
  if (element.namespaceURI !== SVG_NS || !allowedElements.has(element.localName)) {
    throw new SvgRefused('content', element.nodeName);
  }
  const references: string[] = [];
  const check = (name: string, value: string, allowed: ReadonlySet<string>) => {
    if (!allowed.has(name)) throw new SvgRefused('content', name);
    const reference = checkValue(name, value);
    if (reference !== null) references.push(reference);
  };
  // Goes over a copy, because the loop removes and adds attributes and the live list would shift
  // under it.
  for (const { name, value, namespaceURI } of [...element.attributes]) {
    if (isRoot && name === 'xmlns' && value === SVG_NS) continue;
    // Drawing programs name prefixes in every file. What uses one is refused.
    if (namespaceURI === XMLNS_NS && name !== 'xmlns') {
      element.removeAttribute(name);
      continue;
    }
    if (name === 'style') {
      // `style="fill: red;"` becomes `fill="red"`. It replaces a `fill` attribute of the same
      // element, just as a style outranks an attribute in CSS.
      for (const [property, setting] of declarations(value)) {
        check(property, setting, styleProperties);
        element.setAttribute(property, setting);
      }
      element.removeAttribute('style');
      continue;
    }
    // Catches prefixed attributes such as `xml:space`, and also `xmlns` on elements below the
    // root.
    if (namespaceURI !== null) throw new SvgRefused('content', name);
    check(name, value, allowedAttributes);
    // The same letters as in `localReference`, so any id let through here can be referred to.
    if (name === 'id' && !/^[\w-]{1,80}$/.test(value)) throw new SvgRefused('content', `id="${value}"`);
  }
  return references;
}

function declarations(style: string): readonly (readonly [property: string, value: string])[] {
  return style
    .split(';')
    .filter((part) => part.trim() !== '')
    .map((part) => {
      const colon = part.indexOf(':');
      // Below 1 covers both a missing colon (-1) and a missing property name (0).
      if (colon < 1) throw new SvgRefused('content', part.trim());
      return [part.slice(0, colon).trim(), part.slice(colon + 1).trim()];
    });
}

/** The id that the value refers to, if any. */
function checkValue(name: string, value: string): string | null {
  if (value.length > MAX_VALUE_LETTERS) throw new SvgRefused('size');
  if (forbiddenInValues.test(value)) throw new SvgRefused('outside', name);
  // Finds `url(` anywhere in the value; from here on, anything but one plain local reference is
  // refused.
  if (!/url\s*\(/i.test(value)) return null;
  const id = localReference.exec(value)?.[2];
  if (id === undefined) throw new SvgRefused('outside', name);
  return id;
}

/** A shape that is made of itself would never be finished. */
function refuseCircles(root: Element, references: ReadonlyMap<Element, readonly string[]>): void {
  const byId = new Map<string, Element>();
  for (const element of references.keys()) {
    if (!element.hasAttribute('id')) continue;
    // With two elements of one id, the walk could follow another one than the browser draws.
    if (byId.has(element.id)) throw new SvgRefused('content', `id="${element.id}"`);
    byId.set(element.id, element);
  }
  const referred = (id: string): Element => {
    const element = byId.get(id);
    if (!element) throw new SvgRefused('outside', `#${id}`);
    return element;
  };
  // `path` holds the elements between the root and the current one, `done` those walked to their
  // end. Meeting one on the path closes a circle; one that is done, such as a gradient used twice,
  // needn't be walked again.
  const path = new Set<Element>();
  const done = new Set<Element>();
  const walk = (element: Element) => {
    if (path.has(element)) throw new SvgRefused('content', `#${element.id}`);
    if (done.has(element)) return;
    path.add(element);
    // Children count like references. That is how a group inside mask `a` that is masked by `a` is
    // found: mask, group, and the mask again while it is still on the path.
    for (const next of [...element.children, ...(references.get(element) ?? []).map(referred)]) walk(next);
    path.delete(element);
    done.add(element);
  };
  walk(root);
}

/** Writes a size in pixels into the root, in its own proportions. */
function fitSize(root: Element): { width: number; height: number } {
  const viewBox = root.getAttribute('viewBox');
  const box =
    viewBox === null
      ? null
      : viewBox
          .trim()
          .split(/[\s,]+/)
          .map(Number);
  const side = (name: 'width' | 'height', ofBox: number): number => {
    // Takes plain numbers and `px` only. For others, such as `20mm` or `50%`, the side of the
    // viewBox stands in; without four numbers there it is 0, which is refused below.
    const own = /^(\d+\.?\d*|\.\d+)(px)?$/.exec(root.getAttribute(name)?.trim() ?? '')?.[1];
    return own === undefined ? ((box?.length === 4 ? box[ofBox] : undefined) ?? 0) : Number(own);
  };
  const width = side('width', 2);
  const height = side('height', 3);
  const isBoxSound =
    !box || (box.length === 4 && box.every(Number.isFinite) && Number(box[2]) > 0 && Number(box[3]) > 0);
  // The product is tested too, since two very long numbers can overflow to infinity.
  const isSound = width > 0 && height > 0 && Number.isFinite(width * height);
  const ratio = Math.max(width, height) / Math.min(width, height);
  if (!isBoxSound || !isSound || ratio > MAX_RATIO) throw new SvgRefused('measures');

  // Takes the size before shrinking: without a viewBox, a smaller width and height would crop the
  // drawing and not scale it.
  if (!box) root.setAttribute('viewBox', `0 0 ${width} ${height}`);
  const share = Math.min(1, MAX_SIDE / Math.max(width, height));
  // Drawings are only ever shrunk. The least of 1 is for sides under half a pixel, which would
  // round to 0.
  const size = {
    width: Math.max(1, Math.round(width * share)),
    height: Math.max(1, Math.round(height * share)),
  };
  root.setAttribute('width', String(size.width));
  root.setAttribute('height', String(size.height));
  return size;
}
