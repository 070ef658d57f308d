import { type RefCallback, useCallback, useState } from 'react';
import type { StripPlay } from './useStripPlay.ts';

/** Of the content as it is drawn, px. */
const naturalHeights = { sc: 566, chq: 492 } as const;

/** Scales the content into towers that are lower. `extra`: px of a line that isn't always there. */
export function useStripFitScale(
  { kind }: Pick<StripPlay, 'kind'>,
  extra: number,
): { readonly ref: RefCallback<HTMLElement>; readonly scale: number; readonly height: number } {
  const [height, setHeight] = useState(0);
  const ref = useCallback((element: HTMLElement | null) => {
    if (!element) return;
    const sizes = new ResizeObserver(() => setHeight(element.offsetHeight));
    sizes.observe(element);
    return () => sizes.disconnect();
  }, []);
  return { ref, scale: height > 0 ? Math.min(1, height / (naturalHeights[kind] + extra)) : 1, height };
}
