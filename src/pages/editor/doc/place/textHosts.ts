// The panels that texts stand on.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement, PanelElement } from '#common/document/format/elements.ts';
import type { Frame, Point, Size, StyleSpec } from '#common/document/format/style.ts';
import type { TextStyle } from '#common/domain/themes/textStyles.ts';
import { clamp } from '#common/lib/clamp.ts';
import { intersects, type Rect } from '#common/lib/rects.ts';
import { DEFAULT_TEXT_PX } from '../../../overlays/custom/look/textMeasure.ts';
import { contains } from './freeSpot.ts';
import { type AnyText, isText, resolvedStyle, type TextRole, textRoleOf } from './textRoles.ts';

/** Kept between texts, px: from left to right, and from top to bottom. */
export const TEXT_GAP = { x: 16, y: 6 } as const;
/** Smaller panels are rules and chips, px. */
const LEAST_HOST: Size = { w: 60, h: 30 };
/** Of a picture 1080 px high: a panel doesn't grow nearer to its edge. */
const SAFE_MARGIN = 40;
/** Panels on a card that are smaller than this share of it are plates and chips. */
const LEAST_PART = 0.2;
/** A panel that one picture covers by more than this share is the plate of the picture. */
const LEAST_PICTURE = 0.5;
/** Edges that are meant to be the same, px. */
const SAME_EDGE = 2;

export interface HostedText {
  readonly el: AnyText;
  readonly style: StyleSpec;
  /** Px. */
  readonly size: number;
  readonly role: TextRole;
}

export const isSeen = ({ off }: GraphicElement) => !off;

/** Between the edge of a panel and what stands on it. */
export function innerPadding({ w, h }: Size): number {
  return clamp(Math.round(Math.min(w, h) * 0.1), 4, 24);
}

/** A circle: a number belongs into its middle, and it stays round. */
export function isRound({ frame: { w, h }, style }: Pick<GraphicElement, 'frame' | 'style'>): boolean {
  return w === h && (style?.radius ?? 0) >= w / 2;
}

export function coversBox({ w, h }: Frame, box: Size): boolean {
  return w >= box.w && h >= box.h;
}

function panelsOf({ elements, box }: GraphicDoc): PanelElement[] {
  return elements.filter(
    (element): element is PanelElement =>
      element.type === 'panel' &&
      isSeen(element) &&
      element.frame.w >= LEAST_HOST.w &&
      element.frame.h >= LEAST_HOST.h &&
      (coversBox(element.frame, box) || !isPlate(element, elements)),
  );
}

const areaOf = ({ w, h }: Size) => w * h;

const pictures: ReadonlySet<GraphicElement['type']> = new Set([
  'image',
  'driverPhoto',
  'carRender',
  'cameraFrame',
]);

/** Made for a logo or a photo: words beside it would have to widen it. */
function isPlate({ frame }: PanelElement, elements: readonly GraphicElement[]): boolean {
  const onIt = elements.filter((element) => isSeen(element) && contains(frame, element.frame));
  return (
    !onIt.some(isText) &&
    onIt.some(({ type, frame: own }) => pictures.has(type) && areaOf(own) > LEAST_PICTURE * areaOf(frame))
  );
}

/** Those that lie in no other of them, from the largest. */
function outermost(panels: readonly PanelElement[]): PanelElement[] {
  const grown = ({ x, y, w, h }: Frame) => ({ x: x - 1, y: y - 1, w: w + 2, h: h + 2 });
  return panels
    .toSorted((a, b) => areaOf(b.frame) - areaOf(a.frame))
    .filter((panel, index, sorted) => {
      const larger = sorted.slice(0, index);
      return !larger.some((other) => contains(grown(other.frame), panel.frame));
    });
}

/** The panel that the element stands on: the card around it, or the large part of the card that holds it. */
function hostOf(
  element: GraphicElement,
  panels: readonly PanelElement[],
  box: Size,
): PanelElement | undefined {
  const { x, y, w, h } = element.frame;
  const middle = { x: x + w / 2, y: y + h / 2, w: 0, h: 0 };
  const around = panels.filter((panel) => panel !== element && contains(panel.frame, middle));
  const inside = around.filter(({ frame }) => !coversBox(frame, box));
  const card = outermost(inside)[0] ?? outermost(around)[0];
  const parts = inside.filter(({ frame }) => card && areaOf(frame) >= LEAST_PART * areaOf(card.frame));
  return parts.toSorted((a, b) => areaOf(a.frame) - areaOf(b.frame))[0] ?? card;
}

/** Where a new text belongs: the panel of the selection, else that under the point, else the largest with texts. */
export function hostPanelFor(
  doc: GraphicDoc,
  selectedId: string | undefined,
  point: Point | null,
): PanelElement | undefined {
  const panels = panelsOf(doc);
  const selected = doc.elements.find(({ id }) => id === selectedId);
  const own = panels.find((panel) => panel === selected) ?? (selected && hostOf(selected, panels, doc.box));
  if (own) return own;
  const texts = doc.elements.filter((element) => isText(element) && isSeen(element));
  const hosts = new Set(texts.map((text) => hostOf(text, panels, doc.box)));
  const withTexts = panels.filter((panel) => hosts.has(panel));
  const sorted = outermost(withTexts.length > 0 ? withTexts : panels);
  const under = point && sorted.find(({ frame }) => contains(frame, { ...point, w: 0, h: 0 }));
  return under ?? sorted[0];
}

/** The texts on the panel; without one, those that stand free. */
export function hostTexts(
  doc: GraphicDoc,
  host: PanelElement | undefined,
  styles: readonly TextStyle[],
): HostedText[] {
  const panels = panelsOf(doc);
  const texts = doc.elements.filter(isText).filter((text) => {
    const own = isSeen(text) ? hostOf(text, panels, doc.box) : null;
    if (own === null) return false;
    return host ? own === host : !own || coversBox(own.frame, doc.box);
  });
  const sized = texts.map((el) => {
    const style = resolvedStyle(el.style, styles);
    return { el, style, size: style.fontSize ?? DEFAULT_TEXT_PX };
  });
  const largest = Math.max(1, ...sized.map(({ size }) => size));
  return sized.map((text) => ({ ...text, role: textRoleOf(text.el, text.style, largest) }));
}

export interface Grown {
  readonly id: string;
  readonly frame: Frame;
}

/** The panels that have to grow so that the text has room behind what stands there, or below it. Null: they can't. */
export function growHostFor(
  doc: GraphicDoc,
  host: PanelElement,
  size: Size,
  obstacles: readonly Rect[],
): Grown[] | null {
  if (host.locked || isRound(host)) return null;
  const right = growth(doc, host, size, obstacles, 'x');
  return right === 'impossible' ? blockedAsNull(growth(doc, host, size, obstacles, 'y')) : right;
}

const blockedAsNull = (grown: Grown[] | 'impossible' | null) => (grown === 'impossible' ? null : grown);

const sides = { x: 'w', y: 'h' } as const;

/** "impossible": there is no room that way. Null: something stands in the way. */
function growth(
  { box, elements }: GraphicDoc,
  host: PanelElement,
  size: Size,
  obstacles: readonly Rect[],
  axis: 'x' | 'y',
): Grown[] | 'impossible' | null {
  const side = sides[axis];
  const across = axis === 'x' ? 'y' : 'x';
  const endOf = (frame: Rect) => frame[axis] + frame[side];
  const margin = Math.round((SAFE_MARGIN * Math.min(box.w, box.h)) / 1080);
  const inner = innerPadding(host.frame);
  const end = endOf(host.frame);
  const contentEnd = Math.max(host.frame[axis], ...obstacles.map(endOf));
  const padding = Math.max(inner, Math.min(40, end - contentEnd));
  const needed = contentEnd + TEXT_GAP[axis] + size[side] + padding;
  const limit = Math.max(end, box[side] - margin);
  const room = host.frame[sides[across]] - 2 * inner;
  const panels = elements.filter(
    (element) =>
      element.type === 'panel' && isSeen(element) && element !== host && !coversBox(element.frame, box),
  );
  const encloses = ({ frame }: GraphicElement) => contains(frame, host.frame);
  const around = panels.filter(encloses);
  const isFree = around.every(
    ({ frame }) => Math.abs(endOf(frame) - end) <= SAME_EDGE || endOf(frame) >= needed,
  );
  // The heading of a list is as wide as the list.
  const isHeading = elements.some(
    ({ type, frame }) =>
      type === 'repeater' &&
      Math.abs(frame[axis] - host.frame[axis]) <= SAME_EDGE &&
      Math.abs(endOf(frame) - end) <= SAME_EDGE,
  );
  if (needed <= end || needed > limit || size[sides[across]] > room || !isFree || isHeading)
    return 'impossible';

  const by = Math.ceil(needed - end);
  const along = ({ frame }: GraphicElement) =>
    frame[axis] >= host.frame[axis] - SAME_EDGE &&
    frame[across] >= host.frame[across] - SAME_EDGE &&
    frame[across] + frame[sides[across]] <= host.frame[across] + host.frame[sides[across]] + SAME_EDGE;
  const grow = [
    host,
    ...panels.filter(
      (panel) => Math.abs(endOf(panel.frame) - end) <= SAME_EDGE && (encloses(panel) || along(panel)),
    ),
  ];
  const strip = { ...host.frame, [axis]: end, [side]: by };
  const isBlocked = elements.some(
    (element) =>
      isSeen(element) &&
      !grow.some((panel) => panel.id === element.id) &&
      !coversBox(element.frame, box) &&
      !encloses(element) &&
      intersects(element.frame, strip),
  );
  if (isBlocked || grow.some(({ locked }) => locked)) return null;
  return grow.map(({ id, frame }) => ({ id, frame: { ...frame, [side]: frame[side] + by } }));
}
