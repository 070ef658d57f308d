import { useSyncExternalStore } from 'react';
import type { PublishedGraphic } from '#common/domain/live/payloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';

/** The operator's published graphics, without their documents; null until they are known. */
export function usePublishedGraphics(): readonly PublishedGraphic[] | null {
  return useSyncExternalStore(hearGraphics, readGraphics);
}

/** Also in samples and previews: which graphics there are is no part of the race. */
export function hearGraphics(onChange: () => void): () => void {
  return getOverlayHubClient().on('graphics', onChange);
}

export function readGraphics(): readonly PublishedGraphic[] | null {
  return getOverlayHubClient().lastPayload('graphics')?.graphics ?? null;
}
