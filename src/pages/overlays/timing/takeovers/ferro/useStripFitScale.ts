import { type RefCallback, useCallback, useState } from 'react';
import type { StripPlay } from './useStripPlay.ts';

/** Of the content as it is drawn, whole and without its facts, px. */
const naturalHeights = { sc: 566, chq: 492 } as const;
const shortHeights = { sc: 382, chq: 277 } as const;
/** Smaller facts can't be read on a screen. */
const LEAST_SCALE = 0.6;

/**
 * Scales the content into towers that are lower. `extra`: px of a line that isn't always there. `isShort`: only the words
 * of the moment have room.
 */
export function useStripFitScale(
  { kind }: Pick<StripPlay, 'kind'>,
  extra: number,
): {
  readonly ref: RefCallback<HTMLElement>;
  readonly scale: number;
  readonly height: number;
  readonly isShort: boolean;
} {
  const [height, setHeight] = useState(0);
  const ref = useCallback((element: HTMLElement | null) => {
    if (!element) return;
    const sizes = new ResizeObserver(() => setHeight(element.offsetHeight));
    sizes.observe(element);
    return () => sizes.disconnect();
  }, []);
  const scaleOf = (natural: number) => (height > 0 ? Math.min(1, height / natural) : 1);
  const whole = scaleOf(naturalHeights[kind] + extra);
  const isShort = whole < LEAST_SCALE;
  return { ref, scale: isShort ? scaleOf(shortHeights[kind]) : whole, height, isShort };
}
