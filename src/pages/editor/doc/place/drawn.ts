// Where an element is seen: styles turn, tilt and mirror it, while its frame stays as it is.
import type { Frame, Point, StyleSpec } from '#common/document/format/style.ts';
import type { Rect } from '#common/lib/rects.ts';
import { transformCss } from '../../../overlays/custom/look/effects.ts';

/**
 * From the place of a point in the untouched frame to where it is seen, both counted from the corner of what holds the
 * element. Its inverse leads back, but for tilted elements.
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
  return corners.map((corner) => {
    const seen = matrix.transformPoint(corner);
    // What is tilted lies in perspective: further away is smaller.
    return { x: seen.x / seen.w, y: seen.y / seen.w };
  });
}

/** The upright box around it, for snapping and for fitting. */
export function drawnBounds(frame: Frame, style?: StyleSpec): Rect {
  const corners = drawnCorners(frame, style);
  const xs = corners.map(({ x }) => x);
  const ys = corners.map(({ y }) => y);
  const [x, y] = [Math.min(...xs), Math.min(...ys)];
  return { x, y, w: Math.max(...xs) - x, h: Math.max(...ys) - y };
}
