// A copy of a graphic for a canvas of another shape.
import { asNewGraphic } from '#common/document/asNewGraphic.ts';
import { type CanvasSize, docCanvas, isCanvasSize, isDefaultCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Size } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import { patched } from '#common/lib/patched.ts';
import { movedBy } from '../doc/place/keptIn.ts';
import { canvasPlacement } from '../doc/place/screenPlace.ts';
import { coversBox } from '../doc/place/textHosts.ts';
import { scaledInside, scaledTo } from '../doc/scale.ts';
import { tidyGraphic } from '../doc/tidy.ts';
import { typeInfo } from '../doc/typeInfo.ts';
import { nearGroups, type PlacedGroup, placeGroup, placeGroups } from './layerGroups.ts';

/** What had to give way. */
export interface ResizeReport {
  /** Of the group that shrank most; 1 when none did. */
  readonly minScale: number;
  /** Texts that stay larger than what is around them, so that they can be read. */
  readonly textHeld: number;
}

interface Resized {
  readonly doc: GraphicDoc;
  readonly report: ResizeReport;
}

/** Type doesn't get smaller than this, px: the pictures are seen on telephones. */
const READABLE_PX = 20;

/** A new draft; the graphic itself stays as it is. */
export function resizeToCanvas(source: GraphicDoc, target: CanvasSize, name?: string): Resized {
  if (!isCanvasSize(target)) throw new RangeError('canvas_invalid');
  const { w, h } = target;
  const { doc, report } = laidOut(source, target);
  const canvas = isDefaultCanvas({ canvas: target }) ? undefined : { w, h };
  const sized = patched(doc, { canvas, canvasOnAir: undefined, variantOf: source.variantOf ?? source.id });
  // Options of quick settings place layers, too.
  return { doc: asNewGraphic(tidyGraphic(sized, source), name ?? `${source.name} ${w}x${h}`), report };
}

function laidOut(source: GraphicDoc, target: CanvasSize): Resized {
  const from = docCanvas(source);
  if (from.w === target.w && from.h === target.h)
    return { doc: source, report: { minScale: 1, textHeld: 0 } };
  let textHeld = 0;
  const onTextHeld = () => {
    textHeld += 1;
  };
  const isWhole = canvasPlacement(source).mode === 'layers';
  const { doc, ...report } = (isWhole ? layersOn : boxOn)(source, from, target, onTextHeld);
  const elements = doc.elements.map((element, index) => {
    const was = source.elements[index];
    return was && isInside(was, source.box) ? keptWhole(element, doc.box) : element;
  });
  return { doc: { ...doc, elements }, report: { ...report, textHeld } };
}

interface Laid {
  readonly doc: GraphicDoc;
  readonly minScale: number;
}

/** The graphic is as large as the picture: its layers are laid out again. */
function layersOn(source: GraphicDoc, from: CanvasSize, target: CanvasSize, onTextHeld: () => void): Laid {
  const { elements, groups, anchor } = source;
  const isBackground = ({ frame }: GraphicElement) => frame.x <= 0 && frame.y <= 0 && coversBox(frame, from);
  const near = nearGroups(
    elements.filter((element) => !isBackground(element)),
    from,
    target,
    groups,
  );
  const placed = placeGroups(near, from, target);
  const moved = new Map(placed.flatMap((group) => membersOf(group, onTextHeld)).map((one) => [one.id, one]));
  return {
    doc: patched(source, {
      box: { w: target.w, h: target.h },
      elements: elements.map((element) => moved.get(element.id) ?? background(element, from, target)),
      anchor: anchor && {
        x: Math.round((anchor.x * target.w) / from.w),
        y: Math.round((anchor.y * target.h) / from.h),
      },
    }),
    minScale: Math.min(1, ...placed.map(({ scale }) => scale)),
  };
}

/** The graphic is smaller than the picture: it moves and shrinks as one. */
function boxOn(source: GraphicDoc, from: CanvasSize, target: CanvasSize, onTextHeld: () => void): Laid {
  const { anchor, box, elements } = source;
  const bounds = { x: anchor?.x ?? 0, y: anchor?.y ?? 0, ...box };
  const group = placeGroup(elements, from, target, bounds);
  const { x, y, w, h } = group.placed;
  const place = { x: Math.round(x), y: Math.round(y) };
  const inBox = { ...group, bounds: { ...box, x: 0, y: 0 }, placed: { ...group.placed, x: 0, y: 0 } };
  return {
    doc: patched(source, {
      box: { w: clamp(Math.round(w), 1, target.w), h: clamp(Math.round(h), 1, target.h) },
      anchor: anchor || place.x !== 0 || place.y !== 0 ? place : undefined,
      elements: membersOf(inBox, onTextHeld),
    }),
    minScale: group.scale,
  };
}

function membersOf(group: PlacedGroup, onTextHeld: () => void): readonly GraphicElement[] {
  const { members, bounds, placed, scale, x, y } = group;
  const by = { x, y, text: Math.min(scale, y), smallestPx: READABLE_PX, onTextHeld };
  const scaled = scaledInside(movedBy(members, -bounds.x, -bounds.y), by);
  return movedBy(scaled, Math.round(placed.x), Math.round(placed.y));
}

/** It covers the new canvas as it did the old one, and reaches as far over its edges. */
function background(element: GraphicElement, from: CanvasSize, target: CanvasSize): GraphicElement {
  const { x, y, w, h } = element.frame;
  const frame = { x, y, w: w + target.w - from.w, h: h + target.h - from.h };
  const by = { x: frame.w / w, y: frame.h / h };
  const scaled = scaledTo(element, frame, { ...by, text: Math.min(1, by.x, by.y), smallestPx: READABLE_PX });
  // In another shape a picture would leave two sides free.
  return scaled.type === 'image' ? { ...scaled, fit: 'cover' } : scaled;
}

function isInside({ frame: { x, y, w, h } }: GraphicElement, box: Size): boolean {
  return x >= 0 && y >= 0 && x + w <= box.w && y + h <= box.h;
}

/** What has stood inside doesn't reach over the edges now. */
function keptWhole(element: GraphicElement, box: Size): GraphicElement {
  const { frame } = element;
  const shrink = typeInfo(element.type).keepsShape ? Math.min(1, box.w / frame.w, box.h / frame.h) : 1;
  const w = clamp(Math.floor(frame.w * shrink), 1, box.w);
  const h = clamp(Math.floor(frame.h * shrink), 1, box.h);
  const place = { x: clamp(frame.x, 0, box.w - w), y: clamp(frame.y, 0, box.h - h) };
  return patched(element, { frame: { ...place, w, h } });
}
