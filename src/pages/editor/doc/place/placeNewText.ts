// A new text looks as if it had always been there: set like its neighbours, in line with them, and in free room.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { PanelElement } from '#common/document/format/elements.ts';
import type { Frame, Point, Size, StyleSpec } from '#common/document/format/style.ts';
import type { TextStyle } from '#common/domain/themes/textStyles.ts';
import { intersects, type Rect } from '#common/lib/rects.ts';
import { LINE_FACTOR } from '../../../overlays/custom/look/textMeasure.ts';
import { findTextSpot, type TextSpot } from './findTextSpot.ts';
import { contains } from './freeSpot.ts';
import {
  type Grown,
  growHostFor,
  type HostedText,
  hostPanelFor,
  hostTexts,
  innerPadding,
  isRound,
  isSeen,
  TEXT_GAP,
} from './textHosts.ts';
import { resolvedStyle, type TextRole, textStyleForRole } from './textRoles.ts';

export interface NewText {
  readonly role: TextRole;
  /** The words, or what the value may look like. */
  readonly sample: string;
  readonly numeric?: boolean;
  /** As large as it would be by itself. */
  readonly frame: Size;
  /** In place of that of its neighbours. */
  readonly keepStyle?: StyleSpec;
  readonly keepFrame?: boolean;
}

export interface TextSurroundings {
  readonly selectedId?: string | undefined;
  /** What the operator looks at: there it belongs. */
  readonly point?: Point | null;
  readonly view?: Rect | null;
  /** Of the look. */
  readonly styles?: readonly TextStyle[];
  readonly numberFontId?: string;
  /** How wide the text is in that style, px. */
  readonly measure: (text: string, style: StyleSpec) => number;
}

export interface TextPlacement {
  /** Null: no panel has room for it. */
  readonly frame: Frame | null;
  readonly style: StyleSpec;
  /** Panels that have to grow for it. */
  readonly grown: readonly Grown[];
  readonly hostId: string | null;
  readonly align?: 'right' | 'center';
}

/** Type of panels without texts: so many lines have room, and none is smaller, px. */
const LINES_OF_PANEL = 2.5;
const LEAST_PX = 12;
const WIDEST_FREE = 360;

export function placeNewText(doc: GraphicDoc, text: NewText, around: TextSurroundings): TextPlacement {
  const { styles = [], point = null, view, selectedId } = around;
  const host = hostPanelFor(doc, selectedId, point);
  const texts = hostTexts(doc, host, styles);
  const like = comparable(texts, text.role, selectedId);
  const chosen =
    text.keepStyle ??
    (like ? styleLike(like, text) : textStyleForRole(text.role, styles, around.numberFontId));
  const own = resolvedStyle(chosen, styles).fontSize;
  const capped = host && !like && !text.keepStyle ? cappedSize(own ?? 26, host.frame) : own;
  const fontSize = like && !text.keepStyle ? like.size : (capped ?? text.frame.h / LINE_FACTOR);
  const nothing: TextPlacement = {
    frame: null,
    style: sized(chosen, fontSize, own),
    grown: [],
    hostId: null,
  };
  if (!host) return nothing;

  const obstacles = doc.elements
    .filter((element) => isSeen(element) && element !== host && !contains(element.frame, host.frame))
    .map(({ frame }) => frame)
    .filter((frame) => intersects(frame, host.frame));
  const sizeAt = (size: number, style: StyleSpec) => sizeOf(text, size, style, around, host);
  if (isRound(host) && obstacles.length === 0 && !text.keepFrame) {
    const { x, y, w, h } = host.frame;
    const line = sizeAt(fontSize, chosen).h;
    const frame = { x, y: Math.round(y + (h - line) / 2), w, h: line };
    return { ...nothing, frame, hostId: host.id, align: 'center' };
  }
  const search = (
    area: Rect,
    size: number,
    { style, alignedOnly = false }: { style: StyleSpec; alignedOnly?: boolean },
  ) => {
    const target = like
      ? { x: like.el.frame.x + like.el.frame.w + TEXT_GAP.x, y: like.el.frame.y }
      : { x: area.x, y: area.y };
    const place = sizeAt(size, style);
    const spot = findTextSpot(place, {
      area,
      obstacles,
      texts: texts.map(({ el, style: { align } }) => ({ frame: el.frame, alignsRight: align === 'right' })),
      target,
      view: view ?? null,
      alignedOnly,
    });
    return spot && found(spot, place, sized(style, size, resolvedStyle(style, styles).fontSize), host);
  };
  const isInView = ({ frame }: TextPlacement) => !view || (frame !== null && contains(view, frame));

  const area = contentArea(host, texts);
  const first = search(area, fontSize, { style: chosen });
  if (first && isInView(first)) return first;
  const others = text.keepStyle || text.keepFrame ? [] : ladder(texts, fontSize);
  const smaller = others.flatMap((other) => {
    const placed = search(area, other.size, { style: styleLike(other, text), alignedOnly: true });
    return placed ? [placed] : [];
  });
  const fallback = smaller.find(isInView) ?? first ?? smaller[0];
  if (fallback) return fallback;

  if (obstacles.length === 0 && !text.keepFrame) {
    // Nobody wants a plate to follow the words that a new text begins with.
    const size = Math.min(fontSize, cappedSize(fontSize, host.frame));
    const line = sizeAt(size, chosen).h;
    const frame = { x: area.x, y: Math.round(area.y + (area.h - line) / 2), w: area.w, h: line };
    return { frame, style: sized(chosen, size, own), grown: [], hostId: host.id };
  }
  const grown = growHostFor(doc, host, sizeAt(fontSize, chosen), obstacles);
  const larger = grown?.find(({ id }) => id === host.id)?.frame;
  if (!grown || !larger) return nothing;
  const placed = search(contentArea({ ...host, frame: larger }, texts), fontSize, { style: chosen });
  return placed ? { ...placed, grown } : nothing;
}

function found(
  { x, y, alignRight }: TextSpot,
  size: Size,
  style: StyleSpec,
  { id }: PanelElement,
): TextPlacement {
  return {
    frame: { x, y, ...size },
    style,
    grown: [],
    hostId: id,
    ...(alignRight && { align: 'right' as const }),
  };
}

/** Where the panel has no text of the role, the next that looks most like one. */
const alike: Readonly<Record<TextRole, readonly TextRole[]>> = {
  label: ['label'],
  body: ['body', 'display', 'label'],
  display: ['display', 'body'],
  data: ['data', 'display', 'body'],
};

/** The selected one, else the one that was added last. */
function comparable(texts: readonly HostedText[], role: TextRole, selectedId: string | undefined) {
  const roles = alike[role].map((wanted) => texts.filter((text) => text.role === wanted));
  const nearest = roles.find((found) => found.length > 0) ?? [];
  return nearest.find(({ el }) => el.id === selectedId) ?? nearest.at(-1);
}

/** Set like the other one. Its effects and its place on the panel are its own. */
function styleLike({ el }: HostedText, { numeric }: NewText): StyleSpec {
  const { rotate: _, skewX: __, skewY: ___, align: ____, sheen: _____, ...style } = el.style ?? {};
  return { ...style, ...(numeric && { numerals: 'tabular' as const }) };
}

function cappedSize(size: number, { w, h }: Size): number {
  const inner = h - 2 * innerPadding({ w, h });
  const oneLine = Math.max(LEAST_PX, Math.floor(inner / LINE_FACTOR));
  return Math.min(size, oneLine, Math.max(2 * LEAST_PX, Math.round(inner / LINES_OF_PANEL)));
}

const sized = (style: StyleSpec, size: number, own: number | undefined): StyleSpec =>
  size === own ? style : { ...style, fontSize: Math.round(size) };

/** Other sizes that the panel has already, from the largest below. */
function ladder(texts: readonly HostedText[], size: number): HostedText[] {
  const seen = new Set([size]);
  return texts
    .toSorted((a, b) => b.size - a.size)
    .filter((text) => text.size < size && !seen.has(text.size) && seen.add(text.size));
}

function sizeOf(
  text: NewText,
  size: number,
  style: StyleSpec,
  { measure }: TextSurroundings,
  host: PanelElement,
): Size {
  const { frame, sample, keepStyle, keepFrame } = text;
  if (keepFrame) return { w: frame.w, h: frame.h };
  const h = Math.ceil(size * LINE_FACTOR);
  if (sample.trim() === '')
    return { w: Math.max(24, Math.round((frame.w * size) / (keepStyle?.fontSize ?? size))), h };
  const room = Math.max(64, (host?.frame.w ?? WIDEST_FREE) - 2 * innerPadding(host.frame));
  return { w: Math.min(room, Math.ceil(measure(sample, { ...style, fontSize: size })) + 2), h };
}

/** Within the padding of the panel, and as far as its texts go already. */
function contentArea({ frame }: PanelElement, texts: readonly HostedText[]): Rect {
  const padding = innerPadding(frame);
  const inside = texts.map(({ el }) => el.frame).filter((text) => contains(frame, text));
  const left = Math.min(frame.x + padding, ...inside.map(({ x }) => x));
  const top = Math.min(frame.y + padding, ...inside.map(({ y }) => y));
  const right = Math.max(frame.x + frame.w - padding, ...inside.map(({ x, w }) => x + w));
  const bottom = Math.max(frame.y + frame.h - padding, ...inside.map(({ y, h }) => y + h));
  return { x: left, y: top, w: right - left, h: bottom - top };
}
