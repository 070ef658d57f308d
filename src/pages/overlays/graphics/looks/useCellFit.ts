import { type RefObject, useLayoutEffect } from 'react';

/** Smaller figures can't be read. */
const LEAST_FIT = 0.7;
/** So close to that the cells also move together. */
const NARROW_FIT = LEAST_FIT + 0.1;

/** `--fit` makes the cells of a row so small that all have room. */
export function useCellFit(row: RefObject<HTMLElement | null>, enabled: boolean): void {
  useLayoutEffect(() => {
    const element = row.current;
    if (!element || !enabled) return;
    const measure = () => {
      element.style.setProperty('--fit', '1');
      return Math.max(LEAST_FIT, Math.min(1, element.clientWidth / element.scrollWidth));
    };
    const fit = () => {
      element.removeAttribute('data-tight');
      let factor = measure();
      if (factor <= NARROW_FIT) {
        element.setAttribute('data-tight', '');
        factor = measure();
      }
      element.style.setProperty('--fit', factor.toFixed(3));
    };
    fit();
    // Not the attributes, which it sets itself.
    const content = new MutationObserver(fit);
    content.observe(element, { childList: true, characterData: true, subtree: true });
    document.fonts.addEventListener('loadingdone', fit);
    return () => {
      document.fonts.removeEventListener('loadingdone', fit);
      content.disconnect();
      element.style.removeProperty('--fit');
      element.removeAttribute('data-tight');
    };
  }, [row, enabled]);
}
