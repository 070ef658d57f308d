import { findOverlay } from './lookup.ts';

/** In px. */
export interface WidthRange {
  readonly usual: number;
  readonly min: number;
  readonly max: number;
}

/** How wide the overlay can be drawn; null for those that have one width only. */
export function widthRange(overlayKey: string): WidthRange | null {
  const entry = findOverlay(overlayKey);
  if (!entry?.scalable) return null;
  if (entry.scalable === true) return rangeAround(entry.w);
  const [min, usual, max] = entry.scalable;
  return { usual, min, max };
}

export function rangeAround(usual: number): WidthRange {
  return { usual, min: Math.round(usual * 0.5), max: Math.round(usual * 1.5) };
}
