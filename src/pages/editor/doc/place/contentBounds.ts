import type { GraphicDoc } from '#common/document/format/document.ts';
import { type Rect, union } from '#common/lib/rects.ts';
import { drawnBounds } from './drawn.ts';

/** What the graphic takes of the picture, as it is drawn; null when it shows nothing. */
export function contentBounds({ elements, anchor }: Pick<GraphicDoc, 'elements' | 'anchor'>): Rect | null {
  const bounds = elements
    .filter(({ off, frame }) => !off && frame.w > 0 && frame.h > 0)
    .reduce<Rect | null>((all, { frame, style }) => union(all, drawnBounds(frame, style)), null);
  return bounds && { ...bounds, x: bounds.x + (anchor?.x ?? 0), y: bounds.y + (anchor?.y ?? 0) };
}
