// Room for something new that doesn't hide what is there.
import type { Point, Size } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import { intersects, type Rect } from '#common/lib/rects.ts';

/** Kept free around everything, px. */
const MARGIN = 16;
/** Tried to each side of the wanted place, in steps of the size. */
const STEPS_ASIDE = 3;
const STEPS_DOWN = 6;

interface Room {
  readonly box: Size;
  readonly obstacles: readonly Rect[];
  /** It must lie in there; absent: anywhere in the box. */
  readonly region?: Rect;
}

/** The free place nearest to the wanted one; a way aside counts for more than one up or down. Null: there is none. */
export function findFreeSpot(wanted: Point, size: Size, { box, obstacles, region }: Room): Point | null {
  const grown = obstacles.map(({ x, y, w, h }) => ({
    x: x - MARGIN,
    y: y - MARGIN,
    w: w + 2 * MARGIN,
    h: h + 2 * MARGIN,
  }));
  const fits = (at: Point) => {
    const place = { ...at, w: size.w, h: size.h };
    const isInside = contains({ x: 0, y: 0, ...box }, place) && (!region || contains(region, place));
    return isInside && !grown.some((obstacle) => intersects(obstacle, place));
  };
  if (fits(wanted)) return wanted;
  let best: Point | null = null;
  let least = Number.POSITIVE_INFINITY;
  for (const { x, y } of candidates(wanted, size, obstacles)) {
    const at = { x: Math.round(x), y: Math.round(y) };
    const distance = Math.hypot(1.5 * (at.x - wanted.x), at.y - wanted.y);
    if (distance >= least || !fits(at)) continue;
    best = at;
    least = distance;
  }
  return best;
}

function candidates({ x, y }: Point, { w, h }: Size, obstacles: readonly Rect[]): Point[] {
  const around = bothWays(STEPS_ASIDE).flatMap((aside) =>
    bothWays(STEPS_DOWN).map((down) => ({ x: x + aside * (w + MARGIN), y: y + down * (h + MARGIN) })),
  );
  const beside = obstacles.flatMap((other) => [
    { x, y: other.y + other.h + MARGIN },
    { x, y: other.y - MARGIN - h },
    { x: other.x + other.w + MARGIN, y },
    { x: other.x - MARGIN - w, y },
  ]);
  return [...around, ...beside];
}

/** 0, 1, −1, 2, −2 … */
function bothWays(most: number): number[] {
  return [0, ...Array.from({ length: most }, (_, index) => [index + 1, -index - 1]).flat()];
}

export function contains(outer: Rect, inner: Rect): boolean {
  return (
    inner.x >= outer.x &&
    inner.y >= outer.y &&
    inner.x + inner.w <= outer.x + outer.w &&
    inner.y + inner.h <= outer.y + outer.h
  );
}

/** From one element to the next where several begin at one place, px. */
export const CASCADE_STEP = 24;
/** After so many the places begin again. */
const CASCADE_LENGTH = 6;

interface Target {
  readonly box: Size;
  /** What stands there, from the lowest. */
  readonly frames: readonly Rect[];
  /** What is seen of the graphic. */
  readonly view: Rect | null;
}

/** Where something new of this size belongs, if its middle should lie on the point. */
export function placeAround(middle: Point, size: Size, { box, frames, view }: Target): Point {
  const onBox = ({ x, y }: Point) => ({ x: along(x, size.w, 0, box.w), y: along(y, size.h, 0, box.h) });
  const centred = onBox({ x: middle.x - size.w / 2, y: middle.y - size.h / 2 });
  const seen = view && cut(view, box);
  const fitsW = !seen || size.w <= seen.w;
  const fitsH = !seen || size.h <= seen.h;
  // Where it is larger than the view, it need not lie in it.
  const region = seen && {
    x: fitsW ? seen.x : centred.x,
    w: fitsW ? seen.w : size.w,
    y: fitsH ? seen.y : centred.y,
    h: fitsH ? seen.h : size.h,
  };
  const free =
    fitsW || fitsH
      ? findFreeSpot(centred, size, { box, obstacles: frames, ...(region && { region }) })
      : null;
  if (free) return free;
  if (seen && !(fitsW && fitsH)) return centred;
  const late = (frames.length % CASCADE_LENGTH) * CASCADE_STEP;
  const next = onBox({ x: centred.x + late, y: centred.y + late });
  if (!seen) return next;
  return { x: along(next.x, size.w, seen.x, seen.w), y: along(next.y, size.h, seen.y, seen.h) };
}

/** In whole pixels, inside as far as it fits. */
function along(from: number, size: number, start: number, room: number): number {
  return clamp(Math.round(from), start + Math.min(0, room - size), start + Math.max(0, room - size));
}

function cut(view: Rect, box: Size): Rect | null {
  const x = clamp(view.x, 0, box.w);
  const y = clamp(view.y, 0, box.h);
  const w = clamp(view.x + view.w, 0, box.w) - x;
  const h = clamp(view.y + view.h, 0, box.h) - y;
  return w > 0 && h > 0 ? { x, y, w, h } : null;
}
