import type { CSSProperties } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';

/** The element's place, and the name by which editors find it; for its outermost node. */
export function frameBox({ id, frame }: GraphicElement): { 'data-el': string; style: CSSProperties } {
  return {
    'data-el': id,
    style: { position: 'absolute', left: frame.x, top: frame.y, width: frame.w, height: frame.h },
  };
}
