// Whether an overlay has anything to show, told by its elements: a hidden one has them too, but takes no room.
import { useEffect, useState } from 'react';

/** On an element that stands there with nothing in it. */
export const EMPTY_ATTRIBUTE = 'data-empty';

/** `host` is the element that the overlay is drawn in. */
export function hasContent(host: Element): boolean {
  return [...host.children].some((child) => {
    if (child.hasAttribute(EMPTY_ATTRIBUTE)) return false;
    // A custom graphic's box is always there; its elements come and go.
    return !child.classList.contains('custom-overlay') || [...child.children].some(isDrawn);
  });
}

function isDrawn(element: Element): boolean {
  return !element.hasAttribute(EMPTY_ATTRIBUTE) && !element.classList.contains('doc-engine-probe');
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
