import { type RefObject, useLayoutEffect } from 'react';

/** Smaller figures can't be read. */
const LEAST_FIT = 0.7;
const STEP = 0.05;
/** So close to that the cells also move together. */
const NARROW_FIT = LEAST_FIT + 0.1;

/** `--fit` makes the cells of a row so small that all have room. */
export function useCellFit(row: RefObject<HTMLElement | null>, enabled: boolean): void {
  useLayoutEffect(() => {
    const element = row.current;
    if (!element || !enabled) return;
    // Some measures have a least size, so the factor can't be reckoned.
    const shrink = () => {
      for (let factor = 1; ; factor -= STEP) {
        element.style.setProperty('--fit', factor.toFixed(2));
        if (element.scrollWidth <= element.clientWidth || factor < LEAST_FIT + STEP / 2) return factor;
      }
    };
    const fit = () => {
      element.removeAttribute('data-tight');
      if (shrink() > NARROW_FIT) return;
      element.setAttribute('data-tight', '');
      shrink();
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
