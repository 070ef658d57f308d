// Whether an overlay has anything to show, told by its elements: a hidden one has them too, but takes no room.
import { useEffect, useState } from 'react';

/** On an element that stands there with nothing in it. */
export const EMPTY_ATTRIBUTE = 'data-empty';

/** `host` is the element that the overlay is drawn in. */
export function hasContent(host: Element): boolean {
  return [...host.children].some((child) => {
    if (child.hasAttribute(EMPTY_ATTRIBUTE)) return false;
    // A custom graphic's box is always there; its elements come and go.
    if (child.classList.contains('custom-overlay')) return [...child.children].some(isElementShown);
    // So are the zones that cards come into, one or several of them.
    return [...child.children].some((zone) => zone.childElementCount > 0 || isDrawn(zone)) || isDrawn(child);
  });
}

function isElementShown(element: Element): boolean {
  if (element.matches(elementWrappers)) {
    const [drawn] = element.children;
    return drawn !== undefined && isElementShown(drawn);
  }
  return !element.hasAttribute(EMPTY_ATTRIBUTE) && !element.classList.contains('doc-engine-probe');
}

/** Whether something is seen of the element itself, not only of those in it. */
export function isDrawn(element: Element): boolean {
  if (!(element instanceof HTMLElement) || /^(IMG|VIDEO|CANVAS|IFRAME)$/.test(element.tagName)) return true;
  const { backgroundColor, backgroundImage, boxShadow, borderStyle } = getComputedStyle(element);
  return (
    backgroundColor !== 'rgba(0, 0, 0, 0)' ||
    backgroundImage !== 'none' ||
    boxShadow !== 'none' ||
    borderStyle !== 'none' ||
    [...element.childNodes].some((node) => node instanceof Text && node.data.trim() !== '')
  );
}

/** Follows it while enabled; false otherwise. */
export function useHasContent(host: Element | null, enabled: boolean): boolean {
  const [content, setContent] = useState(false);
  const isWatching = enabled && host !== null;
  useEffect(() => {
    if (!isWatching) return;
    const check = () => setContent(hasContent(host));
    const observer = new MutationObserver(check);
    observer.observe(host, {
      childList: true,
      subtree: true,
      attributes: true,
      attributeFilter: [EMPTY_ATTRIBUTE],
    });
    check();
    return () => observer.disconnect();
  }, [isWatching, host]);
  return isWatching && content;
}

/** Nodes around an element of an operator's graphic: what is drawn of it stands in them. */
export const elementWrappers = '[data-around], [data-emph], [data-element-states], [data-kf]';
