import { type Rect, rectOf, union } from '../frame/covers.tsx';

/** The area that an overlay really takes, in page pixels. A custom graphic's own box is the whole stage. */
export function measureOverlayBox(element: Element | null): Rect | null {
  if (!element?.classList.contains('custom-overlay')) return rectOf(element);
  return [...element.children].reduce(unionOfDrawn, null);
}

function unionOfDrawn(area: Rect | null, element: Element): Rect | null {
  if (element.classList.contains('doc-engine-probe')) return area;
  // A group is as large as its canvas, however little stands in it.
  if (getComputedStyle(element).contain.includes('layout')) {
    return [...element.children].reduce(unionOfDrawn, area);
  }
  const rect = rectOf(element);
  return rect ? union(area, rect) : area;
}

/** Of what is drawn in the frame's own element. */
export function measureOverlay(host: Element): Rect | null {
  return measureOverlayBox(host.firstElementChild);
}
