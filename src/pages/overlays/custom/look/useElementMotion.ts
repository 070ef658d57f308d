import type { CSSProperties } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';

/** How the element moves now: goes last into the style of its outermost node. */
export function useElementMotion(
  _el: GraphicElement,
  _staggerMs: number,
  _exiting: boolean,
): CSSProperties | undefined {
  return undefined;
}
