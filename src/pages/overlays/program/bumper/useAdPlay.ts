// Steps through the adverts that the operator has fired, and tells the service when the last one is over.
import equal from 'fast-deep-equal';
import { useCallback, useEffect, useEffectEvent, useState } from 'react';
import type { ActiveBumper } from '#common/domain/live/payloads.ts';
import { BUMPER_CARD_HOLD_MS } from '#common/domain/scene/media/duration.ts';
import { isImageUrl, type MediaItem } from '#common/domain/scene/media/item.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';

export interface AdStep {
  /** Another one for each showing, also of the same advert. */
  readonly key: string;
  /** Undefined for one that was deleted: it is skipped. */
  readonly item: MediaItem | undefined;
  /** What a break shows after it. */
  readonly following: MediaItem | undefined;
  /** No break of several: what has no time of its own stays until it is cleared. */
  readonly single: boolean;
}

interface Play extends ActiveBumper {
  /** Past the last one, the break is over. */
  readonly index: number;
  /** An advert could not be shown here. */
  readonly failed: boolean;
}

/** Ends the advert that is on; `failed`: because it can't be shown. */
export type EndAdvert = (failed?: boolean) => void;

/** What is on now; `next` ends it. Only a page on air says that all is over. */
export function useAdPlay(isOnAir: boolean): { step: AdStep | null; next: EndAdvert } {
  const active = useTopic('session', ({ activeBumper }) => activeBumper ?? null, equal) ?? null;
  const items = useSceneValue(({ media }) => media.items);
  const [play, setPlay] = useState<Play | null>(() => begin(active));
  const [fired, setFired] = useState(active?.nonce);
  if (fired !== active?.nonce) {
    setFired(active?.nonce);
    setPlay(begin(active));
  }

  const isOver = play !== null && play.index >= play.ids.length;
  useTellEnd(isOver && isOnAir ? play.nonce : null, play?.failed ?? false);

  const key = play && !isOver ? `${play.nonce}:${play.index}` : null;
  const [item, following] = [0, 1].map((ahead) =>
    play ? items.find(({ id }) => id === play.ids[play.index + ahead]) : undefined,
  );
  const single = play?.ids.length === 1;
  // An advert that fades out may still call: only the one that is on ends itself.
  const next = useCallback(
    (failed = false) => {
      setPlay((now) =>
        now && `${now.nonce}:${now.index}` === key
          ? { ...now, index: now.index + 1, failed: now.failed || failed }
          : now,
      );
    },
    [key],
  );

  const arm = useEffectEvent(() => {
    const holdMs = adHoldMs(item, single);
    return holdMs === null ? undefined : setTimeout(next, holdMs);
  });
  const timed = key && `${key} ${item?.id}`;
  useEffect(() => {
    if (!timed) return;
    const timer = arm();
    return () => clearTimeout(timer);
  }, [timed]);

  return { step: key ? { key, item, following, single } : null, next };
}

/** Null for what ends by itself, or stays until it is cleared. */
export function adHoldMs(item: MediaItem | undefined, single: boolean): number | null {
  if (!item) return 0;
  const isVideo = isAdVideo(item);
  if (isVideo && loops(item, single)) return null;
  if (item.holdMs > 0) return item.holdMs;
  return isVideo || single ? null : BUMPER_CARD_HOLD_MS;
}

export function isAdVideo({ kind, mediaUrl }: MediaItem): boolean {
  return kind === 'media' && Boolean(mediaUrl) && !isImageUrl(mediaUrl ?? '');
}

/** In a break it would hold up the others. */
export function loops(item: MediaItem, single: boolean): boolean {
  return item.loop === true && single;
}

function begin(active: ActiveBumper | null): Play | null {
  return active && active.ids.length > 0 ? { ...active, index: 0, failed: false } : null;
}

/** Says it again whenever the service is back: else the break would stay on, and start anew with the next reload. */
function useTellEnd(nonce: number | null, failed: boolean): void {
  useEffect(() => {
    if (nonce === null) return;
    const client = getOverlayHubClient();
    client.bumperEnded(nonce, failed);
    return client.onOpenChange((isOpen) => {
      if (isOpen) client.bumperEnded(nonce, failed);
    });
  }, [nonce, failed]);
}
