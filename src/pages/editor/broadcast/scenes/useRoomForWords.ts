import { type RefObject, useLayoutEffect } from 'react';

/** The keys of a bar show their words as long as all have room; else icons must do. */
export function useRoomForWords(bar: RefObject<HTMLElement | null>): void {
  useLayoutEffect(() => {
    const element = bar.current;
    if (!element) return;
    const fit = () => {
      element.classList.remove('icons');
      element.classList.toggle('icons', element.scrollWidth > element.clientWidth);
    };
    const observer = new ResizeObserver(fit);
    observer.observe(element);
    fit();
    return () => observer.disconnect();
  });
}
