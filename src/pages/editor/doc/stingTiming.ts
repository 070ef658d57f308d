// When a graphic covers the picture, if it is played as a sting: all of it comes in, stands for a moment, and leaves.
import { isDefaultCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { fillOf } from '#common/document/format/paints.ts';
import type { FillSpec, Point } from '#common/document/format/style.ts';
import type { DesignSting } from '#common/domain/scene/stings/designs.ts';
import { clamp } from '#common/lib/clamp.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import type { Rect } from '#common/lib/rects.ts';
import { fillAlpha } from '../../overlays/custom/look/fillAlpha.ts';
import { drawnBounds, drawnCorners } from './place/drawn.ts';
import { docMotionLength, layerTimings } from './timing.ts';

export interface StingTiming extends Pick<DesignSting, 'durationMs' | 'coverStartMs' | 'coverEndMs'> {
  /** Of the picture, at its fullest: 0 to 1. */
  readonly coveredShare: number;
}

/** So long everything stands, for words to be read. */
const HOLD_MS = 500;
/** What the settings of stings hold, in ms. */
const length = { least: 200, most: 10_000 } as const;
/** Round corners and hair lines between two parts let nothing through that anybody sees. */
const FULL = 0.98;
/** Less of it hides no cut, and isn't meant to. */
const LEAST_SHARE = 0.5;
/** Through that nobody sees the cut. */
const OPAQUE = 0.9;
/** Middles of the fields that are looked at. */
const grid = { columns: 48, rows: 27 } as const;

export const stingTiming: (doc: GraphicDoc) => StingTiming = oncePer((doc) => {
  const { enterEnd, exitStart, total } = docMotionLength(doc, HOLD_MS);
  const times = coveredAt(doc);
  const covered = times.filter((time) => time !== null);
  const coveredShare = covered.length / times.length;
  const durationMs = Math.round(clamp(total, length.least, length.most));
  const coverEndMs = Math.min(Math.round(exitStart), durationMs);
  const coverStartMs = Math.round(coveredShare >= FULL ? Math.max(...covered) : enterEnd);
  return { durationMs, coverStartMs: Math.min(coverStartMs, coverEndMs - 1), coverEndMs, coveredShare };
});

export function coversPicture(doc: GraphicDoc): boolean {
  return stingTiming(doc).coveredShare >= FULL;
}

/** Made for the full picture, it covers most of it and goes away again. */
export function canBeSting(doc: GraphicDoc): boolean {
  const leaves = layerTimings(doc).some(({ duration, exitDuration }) => duration > 0 && exitDuration > 0);
  return isDefaultCanvas(doc) && leaves && stingTiming(doc).coveredShare >= LEAST_SHARE;
}

export function designStingOf(doc: GraphicDoc): DesignSting {
  const { coveredShare: _, ...times } = stingTiming(doc);
  return { id: doc.id, ...(doc.name.trim() && { name: doc.name.trim().slice(0, 60) }), ...times };
}

/** For each field when something stands before it, in ms; null for those that stay open. */
function coveredAt(doc: GraphicDoc): readonly (number | null)[] {
  const { w, h } = doc.box;
  const { x = 0, y = 0 } = doc.anchor ?? {};
  const timings = layerTimings(doc);
  const covers = doc.elements.flatMap((element, index) => {
    if (!isCover(element, doc)) return [];
    const { start = 0, duration = 0 } = timings[index] ?? {};
    const { frame, style } = element;
    return [{ corners: drawnCorners(frame, style), around: drawnBounds(frame, style), at: start + duration }];
  });
  return Array.from({ length: grid.columns * grid.rows }, (_, index) => {
    const point = {
      x: (((index % grid.columns) + 0.5) * w) / grid.columns - x,
      y: ((Math.floor(index / grid.columns) + 0.5) * h) / grid.rows - y,
    };
    const times = covers
      // Most are nowhere near, and all of this is asked again with each change of the graphic.
      .filter(({ corners, around }) => isWithin(point, around) && isInside(point, corners))
      .map(({ at }) => at);
    return times.length > 0 ? Math.min(...times) : null;
  });
}

/** What waits for its moment, or is cut to a shape, may leave the picture open. */
function isCover({ off, visible, style = {}, ...element }: GraphicElement, doc: GraphicDoc): boolean {
  const { opacity = 1, clipPath, blendMode = 'normal' } = style;
  const fill = fillOf(style);
  if (off || visible?.all.length || opacity < OPAQUE || clipPath || blendMode !== 'normal') return false;
  if (element.type === 'image') {
    const { source = '', fit, animation } = element;
    return !animation && fit !== 'contain' && isPhoto(source.replace(/^asset:/, ''), doc);
  }
  return fill !== undefined && isOpaqueFill(fill, doc);
}

function isOpaqueFill(fill: FillSpec, doc: GraphicDoc): boolean {
  if (fill.kind === 'image') return (fill.opacity ?? 1) >= OPAQUE && isPhoto(fill.assetId, doc);
  return fillAlpha(fill) >= OPAQUE;
}

/** Other pictures can have holes. */
function isPhoto(assetId: string, { assets = [] }: GraphicDoc): boolean {
  return assets.find(({ id }) => id === assetId)?.dataUrl.startsWith('data:image/jpeg') ?? false;
}

const isWithin = ({ x, y }: Point, rect: Rect) =>
  x >= rect.x && x <= rect.x + rect.w && y >= rect.y && y <= rect.y + rect.h;

/** The corners stand in turn around a shape without dents. */
function isInside({ x, y }: Point, corners: readonly Point[]): boolean {
  const sides = corners.map((from, index) => {
    const to = corners[(index + 1) % corners.length] ?? from;
    return (to.x - from.x) * (y - from.y) - (to.y - from.y) * (x - from.x);
  });
  return sides.every((side) => side >= 0) || sides.every((side) => side <= 0);
}
