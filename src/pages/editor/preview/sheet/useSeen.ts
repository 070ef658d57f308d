/*
 * Joins two signals into one boolean: the intersection observer and the document's
 * `visibilitychange` both end in `tell`, which combines the latest of each.
 */
import { type RefObject, useEffect, useState } from 'react';

/** Whether any of the element is on the screen, and the window isn't covered. */
export function useSeen(element: RefObject<HTMLElement | null>): boolean {
  const [isSeen, setSeen] = useState(true);
  useEffect(() => {
    const watched = element.current;
    if (!watched) return;
    let isOnScreen = true;
    const tell = () => setSeen(isOnScreen && !document.hidden);
    const observer = new IntersectionObserver((entries) => {
      // Entries come oldest first, so the last one holds the present state.
      isOnScreen = entries.at(-1)?.isIntersecting ?? false;
      tell();
    });
    observer.observe(watched);
    document.addEventListener('visibilitychange', tell);
    return () => {
      observer.disconnect();
      document.removeEventListener('visibilitychange', tell);
    };
  }, [element]);
  return isSeen;
}
