import type { CSSProperties } from 'react';
import { styleDefaults } from '#common/document/format/defaults.ts';
import type { Frame, Point, StyleSpec } from '#common/document/format/style.ts';
import { transformCss } from '../../overlays/custom/look/effects.ts';
import { pivotShare } from '../doc/place/turned.ts';

/** A box around an element as it is seen, in pixels of the screen. `margin`: so far outside of it. */
export function seenBox(
  frame: Frame,
  style: StyleSpec,
  origin: Point,
  scale: number,
  margin = 0,
): CSSProperties {
  const [w, h] = [frame.w * scale, frame.h * scale];
  const pivot = pivotShare(style);
  // What is tilted is seen from a distance, which shrinks with the picture.
  const perspective = (style.perspective || styleDefaults.perspective) * scale;
  return {
    left: (origin.x + frame.x) * scale - margin,
    top: (origin.y + frame.y) * scale - margin,
    width: w + 2 * margin,
    height: h + 2 * margin,
    transform: transformCss({ ...style, perspective }).transform,
    transformOrigin: `${pivot.x * w + margin}px ${pivot.y * h + margin}px`,
  };
}
