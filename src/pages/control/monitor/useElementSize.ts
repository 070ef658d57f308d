/*
 * Measures an element before the first paint and again whenever a ResizeObserver reports a change,
 * until the element is swapped or unmounted.
 */
import { useLayoutEffect, useState } from 'react';
import type { Size } from './monitorLayout.ts';

const unknown: Size = { width: 0, height: 0 };

/** The room inside the element; 0 × 0 until it is drawn. */
export function useElementSize(element: Element | null): Size {
  const [size, setSize] = useState(unknown);
  useLayoutEffect(() => {
    if (!element) return;
    const measure = () => {
      const { clientWidth: width, clientHeight: height } = element;
      // Returning the old object for equal numbers lets React skip the render.
      setSize((before) => (before.width === width && before.height === height ? before : { width, height }));
    };
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(element);
    return () => observer.disconnect();
  }, [element]);
  return size;
}
