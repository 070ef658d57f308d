// Where an element is seen: styles turn, tilt and mirror it, while its frame stays as it is.
import type { Frame, Point, StyleSpec } from '#common/document/format/style.ts';
import type { Rect } from '#common/lib/rects.ts';
import { transformCss } from '../../../overlays/custom/look/effects.ts';

/**
 * From the place of a point in the untouched frame to where it is seen, both counted from the corner of what holds the
 * element: `seenAt` and `placeUnder` lead there and back.
 */
export function drawnMatrix(frame: Frame, style: StyleSpec = {}): DOMMatrix {
  const { transform, origin } = transformCss(style);
  if (!transform) return new DOMMatrix();
  const pivotX = frame.x + frame.w * shareOf(origin, 'left', 'right');
  const pivotY = frame.y + frame.h * shareOf(origin, 'top', 'bottom');
  return new DOMMatrix()
    .translate(pivotX, pivotY)
    .multiply(new DOMMatrix(transform))
    .translate(-pivotX, -pivotY);
}

/** What is tilted lies in perspective: further away is smaller. */
export function seenAt(matrix: DOMMatrix, { x, y }: Point): Point {
  const seen = matrix.transformPoint({ x, y });
  return { x: seen.x / seen.w, y: seen.y / seen.w };
}

/** The point of the untouched frame that is seen there. Null for what is seen from its edge. */
export function placeUnder(matrix: DOMMatrix, { x, y }: Point): Point | null {
  const { m11, m12, m14, m21, m22, m24, m41, m42, m44 } = matrix;
  // Two lines that cross in the point.
  const [a, b, c] = [m11 - x * m14, m21 - x * m24, x * m44 - m41];
  const [d, e, f] = [m12 - y * m14, m22 - y * m24, y * m44 - m42];
  const size = a * e - b * d;
  return Math.abs(size) < 1e-6 ? null : { x: (c * e - b * f) / size, y: (a * f - c * d) / size };
}

function shareOf(origin: string, first: string, last: string): number {
  if (origin.includes(first)) return 0;
  return origin.includes(last) ? 1 : 0.5;
}

/** Clockwise from the top left. */
export function drawnCorners(frame: Frame, style?: StyleSpec): Point[] {
  const { x, y, w, h } = frame;
  const corners = [
    { x, y },
    { x: x + w, y },
    { x: x + w, y: y + h },
    { x, y: y + h },
  ];
  if (!style || !transformCss(style).transform) return corners;
  const matrix = drawnMatrix(frame, style);
  return corners.map((corner) => seenAt(matrix, corner));
}

/** The upright box around it, for snapping and for fitting. */
export function drawnBounds(frame: Frame, style?: StyleSpec): Rect {
  const corners = drawnCorners(frame, style);
  const xs = corners.map(({ x }) => x);
  const ys = corners.map(({ y }) => y);
  const [x, y] = [Math.min(...xs), Math.min(...ys)];
  return { x, y, w: Math.max(...xs) - x, h: Math.max(...ys) - y };
}
