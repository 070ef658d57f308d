import { isImageUrl, type MediaItem } from './item.ts';

/** How long a card or picture without a time of its own stays in an ad break. */
export const BUMPER_CARD_HOLD_MS = 4000;

/** How long these adverts run one after the other; null when that isn't known or they stay until cleared. */
export function sequenceDurationMs(ids: readonly string[], items: readonly MediaItem[]): number | null {
  let total = 0;
  for (const id of ids) {
    const item = items.find((one) => one.id === id);
    if (!item) continue; // skipped on air, too
    const ms = durationOf(item, ids.length === 1);
    if (ms === null) return null;
    total += ms;
  }
  return total;
}

function durationOf(item: MediaItem, alone: boolean): number | null {
  const isVideo = item.kind === 'media' && !!item.mediaUrl && !isImageUrl(item.mediaUrl);
  if (isVideo && item.loop && alone) return null;
  if (item.holdMs > 0) return item.holdMs;
  if (isVideo) return item.durationMs || null;
  return alone ? null : BUMPER_CARD_HOLD_MS;
}
