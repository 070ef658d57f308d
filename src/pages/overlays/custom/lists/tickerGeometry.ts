import { elementDefaults } from '#common/document/format/defaults.ts';
import type { TickerElement } from '#common/document/format/elements.ts';
import { tickerLimits } from '#common/document/format/limits.ts';
import { clamp } from '#common/lib/clamp.ts';

type Strip = Pick<TickerElement, 'frame' | 'itemWidth' | 'gap' | 'speedPxPerSec'>;

/** Drawn at once, all copies counted. */
export const MAX_STRIP_ITEMS = 240;

/** How often the items stand behind each other so that the frame is never empty, and how long they take to pass. */
export function tickerGeometry(
  { frame, itemWidth, gap = elementDefaults.ticker.gap, speedPxPerSec }: Strip,
  count: number,
): { cycle: number; copies: number; durationMs: number } {
  const [slowest, fastest] = tickerLimits.pxPerSec;
  const speed = Number.isFinite(speedPxPerSec) ? clamp(speedPxPerSec, slowest, fastest) : slowest;
  const cycle = count * (itemWidth + gap);
  return {
    cycle,
    copies: Math.max(2, Math.ceil(frame.w / Math.max(1, cycle)) + 1),
    durationMs: Math.round((cycle / speed) * 1000),
  };
}

export function itemsPerPage({ frame, itemWidth, gap = elementDefaults.ticker.gap }: Strip): number {
  return Math.max(1, Math.floor((frame.w + gap) / (itemWidth + gap)));
}
