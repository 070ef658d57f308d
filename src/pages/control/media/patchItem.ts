/*
 * Lays changes over a media item as a new object, leaving the original as it was.
 */
import type { MediaItem } from '#common/domain/scene/media/item.ts';

/** Undefined takes a field out. */
export type ItemPatch = { readonly [K in keyof MediaItem]?: MediaItem[K] | undefined };

export function patchItem(item: MediaItem, patch: ItemPatch): MediaItem {
  // Only undefined is dropped; null, 0 and false stay.
  const entries = Object.entries({ ...item, ...patch }).filter(([, value]) => value !== undefined);
  return Object.fromEntries(entries) as unknown as MediaItem;
}
