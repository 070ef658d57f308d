import type { CSSProperties } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { clipShapeCss } from './effects.ts';
import { stackItemStyle } from './stackItem.ts';

/** The element's place and shape, and the name by which editors find it; for its outermost node. */
export function frameBox(el: GraphicElement): { 'data-el': string; style: CSSProperties } {
  const { x, y, w, h } = el.frame;
  const clipPath = clipShapeCss(el.mask);
  return {
    'data-el': el.id,
    style: {
      boxSizing: 'border-box',
      ...(stackItemStyle(el) ?? { position: 'absolute', left: x, top: y, width: w, height: h }),
      ...(clipPath && { clipPath }),
    },
  };
}
