// Where something is painted: dots on a grid over a part of the picture.
import sharp from 'sharp';
import type { Rect } from '#common/lib/rects.ts';

export interface Painted {
  /** Page pixels. */
  readonly area: Rect;
  /** Page pixels from one dot to the next. */
  readonly step: number;
  readonly columns: number;
  /** 1 where it is painted. */
  readonly dots: Uint8Array;
}

/** Shadows are fainter. */
const SOLID = 0.45 * 255;

/** From a photograph with a transparent ground. Letters count as the whole line that they stand in. */
export async function readPainted(png: Buffer, area: Rect, letters: readonly Rect[]): Promise<Painted> {
  const { data, info } = await sharp(png)
    .ensureAlpha()
    .extractChannel(3)
    .raw()
    .toBuffer({ resolveWithObject: true });
  const dots = Uint8Array.from(data, (alpha) => (alpha > SOLID ? 1 : 0));
  return paintOver({ area, step: 1, columns: info.width, dots }, letters);
}

export function paintRects(area: Rect, step: number, rects: readonly Rect[]): Painted {
  const columns = Math.ceil(area.w / step);
  const dots = new Uint8Array(columns * Math.ceil(area.h / step));
  return paintOver({ area, step, columns, dots }, rects);
}

function paintOver(painted: Painted, rects: readonly Rect[]): Painted {
  for (const rect of rects) for (const dot of dotsIn(painted, rect)) painted.dots[dot] = 1;
  return painted;
}

function* dotsIn({ area, step, columns, dots }: Painted, { x, y, w, h }: Rect): Generator<number> {
  const rows = dots.length / columns;
  const [left, top] = [
    Math.max(0, Math.round((x - area.x) / step)),
    Math.max(0, Math.round((y - area.y) / step)),
  ];
  const right = Math.min(columns, Math.round((x + w - area.x) / step));
  const bottom = Math.min(rows, Math.round((y + h - area.y) / step));
  for (let row = top; row < bottom; row++) for (let at = left; at < right; at++) yield row * columns + at;
}

/** Of 1: how much of the part is painted over. */
export function shareOver(painted: Painted, part: Rect): number {
  let [count, over] = [0, 0];
  for (const dot of dotsIn(painted, part)) {
    count += 1;
    over += painted.dots[dot] ?? 0;
  }
  return count > 0 ? over / count : 0;
}

export interface SharedPart {
  /** Around all that is painted in both, page pixels. */
  readonly place: Rect;
  readonly px: number;
}

/** Null for nothing. Both have the same grid. */
export function sharedPart({ area, step, columns, dots }: Painted, other: Painted): SharedPart | null {
  let [left, top, right, bottom, count] = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY, 0, 0, 0];
  for (let dot = 0; dot < dots.length; dot++) {
    if (!dots[dot] || !other.dots[dot]) continue;
    const [x, y] = [dot % columns, Math.floor(dot / columns)];
    [left, top] = [Math.min(left, x), Math.min(top, y)];
    [right, bottom] = [Math.max(right, x + 1), Math.max(bottom, y + 1)];
    count += 1;
  }
  if (count === 0) return null;
  const place = {
    x: area.x + left * step,
    y: area.y + top * step,
    w: (right - left) * step,
    h: (bottom - top) * step,
  };
  return { place, px: count * step ** 2 };
}
