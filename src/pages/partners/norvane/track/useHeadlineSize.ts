import { type RefObject, useLayoutEffect, useRef, useState } from 'react';
import { measureWidestText } from '../../../overlays/graphics/championship/useNameFitting.ts';

/** px */
const USUAL = 88;
const COLUMN = 560;

/** The type size at which the wider line of a headline fits its column; null where the style sheet's does. */
export function useHeadlineSize(lines: readonly string[]): {
  ref: RefObject<HTMLHeadingElement | null>;
  size: number | null;
} {
  const ref = useRef<HTMLHeadingElement>(null);
  const [size, setSize] = useState<number | null>(null);
  const text = lines.join('\n');
  useLayoutEffect(() => {
    let isGone = false;
    const fit = () => {
      const headline = ref.current;
      if (!headline || isGone) return;
      const now = Number.parseFloat(getComputedStyle(headline).fontSize);
      const width = measureWidestText(headline, text.split('\n')) ?? 0;
      const fits = Math.floor((now * COLUMN) / Math.max(1, width));
      setSize(fits < USUAL ? fits : null);
    };
    fit();
    // Its letters may still be on their way.
    void document.fonts.ready.then(fit);
    return () => {
      isGone = true;
    };
  }, [text]);
  return { ref, size };
}
