import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { movedBy } from './keptIn.ts';

/** As much of a new element's strength as lets what it would cover be seen. */
const GHOST = 0.6;

/**
 * A changed graphic for a canvas that goes on showing the old one: what lies elsewhere on the picture is drawn there, and new
 * elements are faint.
 */
export function asTried(next: GraphicDoc, now: GraphicDoc): GraphicDoc {
  const known = new Set(now.elements.map(({ id }) => id));
  const elements = next.elements.map((element) => (known.has(element.id) ? element : faint(element)));
  const from = { x: 0, y: 0, ...now.anchor };
  const to = { x: 0, y: 0, ...next.anchor };
  const [dx, dy] = [to.x - from.x, to.y - from.y];
  if (dx === 0 && dy === 0) return { ...next, elements };
  const { anchor: _, ...others } = next;
  return {
    ...others,
    ...(now.anchor && { anchor: now.anchor }),
    box: now.box,
    elements: movedBy(elements, dx, dy),
  };
}

const faint = (element: GraphicElement): GraphicElement => ({
  ...element,
  style: { ...element.style, opacity: GHOST * (element.style?.opacity ?? 1) },
});
