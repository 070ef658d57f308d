import { useEffect } from 'react';
import { reducedMotionOn } from '../page/pageKind.ts';

/** Style sheets see by an attribute of the root whether the page is to move little. `dep`: what else may change it. */
export function useReducedMotionAttribute(dep?: unknown): void {
  useEffect(() => {
    const root = document.documentElement;
    const update = () => root.toggleAttribute('data-reduced-motion', reducedMotionOn());
    update();
    const query = matchMedia('(prefers-reduced-motion: reduce)');
    query.addEventListener('change', update);
    return () => query.removeEventListener('change', update);
  }, [dep]);
}
