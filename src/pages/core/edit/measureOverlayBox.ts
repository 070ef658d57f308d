// Where an overlay is seen. Its elements may reach further: cards stand in zones that take up half the picture.
import { type Rect, union } from '#common/lib/rects.ts';
import { EMPTY_ATTRIBUTE, elementWrappers, isDrawn } from '../frame/overlayContent.ts';
import { rectOf } from '../frame/rectOf.ts';

/** The area that an overlay takes in its frame, in page pixels; null while it shows nothing. */
export function measureOverlay(host: Element): Rect | null {
  return drawnParts(host).reduce((area: Rect | null, part) => {
    const rect = rectOf(part);
    return rect ? union(area, rect) : area;
  }, null);
}

/** Calls back when the overlay takes another area: one of its parts comes, goes or changes its size. */
export function observeOverlay(host: Element, onChange: () => void): () => void {
  let parts: readonly Element[] = [];
  const sizes = new ResizeObserver(onChange);
  const watch = () => {
    const now = drawnParts(host);
    if (now.length === parts.length && now.every((part, index) => part === parts[index])) return;
    parts = now;
    sizes.disconnect();
    for (const part of parts) sizes.observe(part);
    onChange();
  };
  const changes = new MutationObserver(watch);
  // Elements of custom graphics come and go by that attribute.
  changes.observe(host, { childList: true, subtree: true, attributeFilter: [EMPTY_ATTRIBUTE] });
  watch();
  return () => {
    sizes.disconnect();
    changes.disconnect();
  };
}

/** The outermost elements that can be seen themselves. */
function drawnParts(host: Element): Element[] {
  return [...host.children].flatMap((child) => {
    if (child.hasAttribute(EMPTY_ATTRIBUTE)) return [];
    if (child.classList.contains('custom-overlay')) return customParts(child);
    // What a picture is drawn in is as large as the picture, with or without anything in it.
    if (child.classList.contains('picture-overlay')) return drawnParts(child);
    return child.childElementCount === 0 || isDrawn(child) ? child : drawnParts(child);
  });
}

/** A custom graphic's elements are boxes that the operator has placed, with or without anything in them. */
function customParts(box: Element): Element[] {
  return [...box.children].flatMap((element) => {
    if (element.classList.contains('doc-engine-probe')) return [];
    if (element.classList.contains('engine-overlay')) return drawnParts(element);
    if (element.matches(elementWrappers)) return customParts(element);
    // A group is as large as its canvas, however little stands in it.
    return getComputedStyle(element).contain.includes('layout') ? customParts(element) : element;
  });
}
