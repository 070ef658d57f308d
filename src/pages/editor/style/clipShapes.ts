// Shapes into which a box can be cut, each with one amount in percent.
import type { Point } from '#common/document/format/style.ts';

export interface ClipShape {
  readonly id: string;
  readonly min: number;
  readonly max: number;
  readonly usual: number;
  /** Clockwise from the top left; percent of the box. */
  readonly corners: (amount: number) => readonly (readonly [x: number, y: number])[];
}

const shape = (id: string, usual: number, max: number, corners: ClipShape['corners']): ClipShape => ({
  id,
  min: 1,
  max,
  usual,
  corners,
});

/** In the order of editors. */
// biome-ignore format: one shape a line
export const clipShapes: readonly ClipShape[] = [
  shape('slantRight', 12, 60, (a) => [[0, 0], [100, 0], [100 - a, 100], [0, 100]]),
  shape('slantLeft', 12, 60, (a) => [[a, 0], [100, 0], [100, 100], [0, 100]]),
  shape('slantBoth', 12, 60, (a) => [[a, 0], [100, 0], [100 - a, 100], [0, 100]]),
  shape('cutCorner', 15, 90, (a) => [[0, 0], [100 - a, 0], [100, a], [100, 100], [0, 100]]),
  shape('cutCorners', 15, 50, (a) => [[0, 0], [100 - a, 0], [100, a], [100, 100], [a, 100], [0, 100 - a]]),
  shape('octagon', 15, 49, (a) => [[a, 0], [100 - a, 0], [100, a], [100, 100 - a], [100 - a, 100], [a, 100], [0, 100 - a], [0, a]]),
  shape('arrowRight', 12, 60, (a) => [[0, 0], [100 - a, 0], [100, 50], [100 - a, 100], [0, 100]]),
  shape('arrowLeft', 12, 60, (a) => [[a, 0], [100, 0], [100, 100], [a, 100], [0, 50]]),
  shape('chevron', 12, 50, (a) => [[0, 0], [100 - a, 0], [100, 50], [100 - a, 100], [0, 100], [a, 50]]),
  shape('ribbon', 12, 50, (a) => [[0, 0], [100, 0], [100 - a, 50], [100, 100], [0, 100]]),
  shape('hexagon', 15, 49, (a) => [[a, 0], [100 - a, 0], [100, 50], [100 - a, 100], [a, 100], [0, 50]]),
];

export function clipPoints({ corners }: ClipShape, amount: number): readonly Point[] {
  return corners(amount).map(([x, y]) => ({ x, y }));
}

/** The shape whose corners these are, and how much it is cut; null for any other outline. */
export function findClipShape(points: readonly Point[]): { shape: ClipShape; amount: number } | null {
  for (const shape of clipShapes) {
    const amount = amountOf(shape, points);
    if (amount !== null) return { shape, amount };
  }
  return null;
}

/** All corners move evenly with the amount, so one that does move tells it. */
function amountOf(shape: ClipShape, points: readonly Point[]): number | null {
  const [start, next] = [clipPoints(shape, 0), clipPoints(shape, 1)];
  if (start.length !== points.length) return null;
  const index = start.findIndex(({ x }, at) => x !== next[at]?.x);
  const [from, to, now] = [start[index], next[index], points[index]];
  if (!from || !to || !now) return null;
  const amount = Math.round(((now.x - from.x) / (to.x - from.x)) * 100) / 100;
  if (amount < shape.min || amount > shape.max) return null;
  const isSame = clipPoints(shape, amount).every(
    ({ x, y }, at) =>
      Math.abs(x - (points[at]?.x ?? -1)) < 0.05 && Math.abs(y - (points[at]?.y ?? -1)) < 0.05,
  );
  return isSame ? amount : null;
}
