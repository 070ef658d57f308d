// What of a drawn graphic can't be read: measured where the browser has laid it out.
import { type Rect, sharedArea, union } from '#common/lib/rects.ts';
import { PALE_INK } from '../limits.ts';

type BrokenKind = 'cut' | 'overlap' | 'covered' | 'small';

export interface Broken {
  readonly kind: BrokenKind;
  /** The elements that it is about, each once. */
  readonly ids: readonly string[];
  readonly text: string;
}

interface Drawn {
  readonly node: Element;
  /** Of the element that draws it. */
  readonly id: string;
  readonly rect: Rect;
  /** With all that it stands in. */
  readonly opacity: number;
}

interface DrawnText extends Drawn {
  readonly text: string;
  readonly fontPx: number;
  /** "shortened": it ends in dots, or lacks its last lines. "outgrown": it has more lines than its frame has room for. */
  readonly cut: 'cut' | 'shortened' | 'outgrown' | null;
}

const FAINT = 0.01;
/** Letters keep some room above and below: so much of a line, in parts of the type size, is seen. */
const SEEN_LINE = 0.9;
/** Of the smaller of two texts, of a text, and of what lies on it. */
const SHARED = { texts: 0.25, text: 0.3, shape: 0.9 };

/** What the design says of a text. */
export interface TextTerms {
  /** It still tells what it should when it ends in dots. */
  readonly mayShorten: boolean;
  /** No smaller than this, px. */
  readonly leastPx: number;
  /** Lines that stand above or below its frame count as cut, too. */
  readonly staysInFrame?: boolean;
}

export function brokenIn(root: Element, termsOf: (id: string) => TextTerms): readonly Broken[] {
  const nodes = [...root.querySelectorAll('.custom-overlay *')].filter((node) => !node.closest('svg *'));
  const texts = nodes.flatMap((node) => textOf(node) ?? []).filter(({ opacity }) => opacity > PALE_INK);
  const shapes = nodes.flatMap((node) => shapeOf(node) ?? []).filter(({ opacity }) => opacity > PALE_INK);
  const order = new Map(nodes.map((node, index) => [node, index]));
  const isAbove = (a: Drawn, b: Drawn) => (order.get(a.node) ?? 0) > (order.get(b.node) ?? 0);
  const broken: Broken[] = [];
  texts.forEach((text, index) => {
    const { id, rect, fontPx, cut } = text;
    const area = rect.w * rect.h;
    const { mayShorten, leastPx, staysInFrame = false } = termsOf(id);
    const add = (kind: BrokenKind, ...others: readonly Drawn[]) =>
      broken.push({ kind, ids: [...new Set([id, ...others.map((other) => other.id)])], text: text.text });
    if (cut === 'cut' || (cut === 'shortened' && !mayShorten) || (cut === 'outgrown' && staysInFrame))
      add('cut');
    if (fontPx < leastPx) add('small');
    if (area === 0) return;
    for (const other of texts.slice(index + 1)) {
      const smaller = Math.min(area, other.rect.w * other.rect.h);
      if (smaller > 0 && !areNested(text, other) && sharedArea(rect, other.rect) >= SHARED.texts * smaller)
        add('overlap', other);
    }
    for (const shape of shapes) {
      if (!isAbove(shape, text) || areNested(shape, text)) continue;
      const shared = sharedArea(rect, shape.rect);
      if (shared >= SHARED.text * area || shared >= SHARED.shape * shape.rect.w * shape.rect.h)
        add('covered', shape);
    }
  });
  return broken;
}

/** How much of each text has something behind it: 1 for all of its letters. */
export function groundedShares(root: Element): ReadonlyMap<string, number> {
  const nodes = [...root.querySelectorAll('.custom-overlay *')].filter((node) => !node.closest('svg *'));
  const shapes = nodes.map(shapeOf);
  const shares = new Map<string, number>();
  nodes.forEach((node, index) => {
    const text = textOf(node);
    const area = text ? text.rect.w * text.rect.h : 0;
    if (!text || area === 0) return;
    const under = shapes.slice(0, index + 1).map((shape) => (shape ? sharedArea(text.rect, shape.rect) : 0));
    shares.set(text.id, Math.min(shares.get(text.id) ?? 1, Math.max(...under) / area));
  });
  return shares;
}

const areNested = (a: Drawn, b: Drawn) => a.node.contains(b.node) || b.node.contains(a.node);

function drawn(node: Element): Pick<Drawn, 'id' | 'opacity'> | null {
  const holder = node.closest<HTMLElement>('[data-el]');
  const { display, visibility } = getComputedStyle(node);
  if (!holder || display === 'none' || visibility === 'hidden') return null;
  let opacity = 1;
  for (let at: Element | null = node; at && !at.classList.contains('custom-overlay'); at = at.parentElement)
    opacity *= Number(getComputedStyle(at).opacity);
  return opacity > FAINT ? { id: holder.dataset.el ?? '', opacity } : null;
}

function textOf(node: Element): DrawnText | null {
  const own = [...node.childNodes].filter(
    (child): child is Text => child instanceof Text && child.data.trim() !== '',
  );
  const seen = own.length > 0 ? drawn(node) : null;
  const holder = node.closest('[data-el]');
  if (!seen || !holder) return null;
  const style = getComputedStyle(node);
  const fontPx = Number.parseFloat(style.fontSize);
  const lines = own.flatMap((text) => linesOf(text, fontPx));
  const whole = lines.reduce<Rect | null>((all, line) => union(all, line), null);
  if (!whole) return null;
  // Not by `scrollWidth`: in whole pixels a name with dots would count as cut without them now and then.
  const isShortened = style.textOverflow === 'ellipsis' && whole.w > rectOf(node).w + 1;
  const lacksLines =
    style.whiteSpace !== 'nowrap' &&
    style.overflowY === 'hidden' &&
    node.scrollHeight > node.clientHeight + fontPx / 2;
  const frame = rectOf(holder);
  const isHeld = getComputedStyle(holder).overflowX !== 'visible';
  const isCut = isHeld && whole.w > frame.w + 1;
  const isOutgrown = lines.length > 1 && whole.h > frame.h + fontPx / 2;
  return {
    ...seen,
    node,
    fontPx,
    text: own.map(({ data }) => data.trim()).join(' '),
    rect: isHeld || isShortened ? within(whole, isShortened ? rectOf(node) : frame) : whole,
    cut:
      isCut && !isShortened
        ? 'cut'
        : isShortened || lacksLines
          ? 'shortened'
          : isOutgrown
            ? 'outgrown'
            : null,
  };
}

function linesOf(text: Text, fontPx: number): readonly Rect[] {
  const range = document.createRange();
  range.selectNodeContents(text);
  return [...range.getClientRects()]
    .filter(({ width }) => width > 0)
    .map(({ x, y, width, height }) => {
      const h = Math.min(height, SEEN_LINE * fontPx);
      return { x, y: y + (height - h) / 2, w: width, h };
    });
}

function rectOf(node: Element): Rect {
  const { x, y, width: w, height: h } = node.getBoundingClientRect();
  return { x, y, w, h };
}

function within(inner: Rect, outer: Rect): Rect {
  const x = Math.max(inner.x, outer.x);
  const y = Math.max(inner.y, outer.y);
  const w = Math.max(0, Math.min(inner.x + inner.w, outer.x + outer.w) - x);
  return { x, y, w, h: Math.max(0, Math.min(inner.y + inner.h, outer.y + outer.h) - y) };
}

const pictures = new Set(['IMG', 'CANVAS', 'VIDEO', 'svg']);
/** A ground that lets more through hides no letters. */
const OPAQUE = 0.6;

function shapeOf(node: Element): Drawn | null {
  const { backgroundImage, backgroundColor } = getComputedStyle(node);
  const alpha = Number(/^rgba\(.*,\s*([\d.]+)\)$/.exec(backgroundColor)?.[1] ?? 1);
  if (!pictures.has(node.tagName) && backgroundImage === 'none' && alpha < OPAQUE) return null;
  const rect = rectOf(node);
  const seen = rect.w >= 1 && rect.h >= 1 ? drawn(node) : null;
  return seen && { ...seen, node, rect };
}
