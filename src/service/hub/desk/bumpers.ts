// Adverts on air: one, or an ad break of several. The pages that play them say when they have ended; without such a page
// the hub counts the time.
import { sequenceDurationMs } from '#common/domain/scene/media/duration.ts';
import type { HubOptions, OverlayHub } from '../contracts.ts';
import { BUMPER_GRACE_MS, BUMPER_TAIL_MS } from '../ws/constants.ts';
import type { HubState } from './hubState.ts';

export interface Bumpers
  extends Pick<OverlayHub, 'listBumpers' | 'triggerBumper' | 'triggerAdBreak' | 'clearBumper'> {
  /** Ends the advert with that number, and no later one. Where one page has failed, others still play it. */
  endBumper(nonce: number, failed?: boolean): void;
  /** A page that plays adverts has gone. */
  onPlayerLeft(): void;
  stop(): void;
}

/** `hasPlayers`: some connected page plays the adverts with that number on air. */
export function createBumpers(
  state: HubState,
  options: HubOptions,
  hasPlayers: (nonce: number) => boolean,
): Bumpers {
  const { forwardClientMessage, hasLinkReceivers, usage, log } = options;
  const media = () => state.meta.sceneConfig.media;
  let fires = 0;
  let timer: NodeJS.Timeout | undefined;
  let playerLeftAt = Number.NEGATIVE_INFINITY;

  function fireBumperSequence(ids: string[]): boolean {
    if (!media().enabled) {
      log.warn('[wsHub] bumper fire ignored — advertisements are disarmed (media.enabled=false)');
      return false;
    }
    if (ids.length === 0) return false;
    if (forwardClientMessage) {
      forwardClientMessage({ kind: 'triggerAdBreak', ids });
      return true;
    }
    usage?.feature('bumper');
    fires += 1;
    state.publish({ activeBumper: { ids, nonce: fires } });
    clearTimeout(timer);
    const lengthMs = sequenceDurationMs(ids, media().items);
    if (lengthMs !== null) timer = setTimeout(endWithoutPlayers, lengthMs + BUMPER_TAIL_MS, fires);
    return true;
  }

  /** A browser source that is just being reloaded comes back and plays on. */
  function endWithoutPlayers(nonce: number) {
    const isPlayed = hasPlayers(nonce) || hasLinkReceivers?.();
    const graceMs = isPlayed ? BUMPER_GRACE_MS : playerLeftAt + BUMPER_GRACE_MS - Date.now();
    if (graceMs > 0) timer = setTimeout(endWithoutPlayers, graceMs, nonce);
    else endBumper(nonce);
  }

  function endBumper(nonce: number, failed = false) {
    if (state.meta.activeBumper?.nonce !== nonce || (failed && hasPlayers(nonce))) return;
    clearTimeout(timer);
    state.publish({ activeBumper: null });
  }

  return {
    listBumpers: () =>
      media()
        .items.filter((item) => item.role === 'ad')
        .map(({ id, name }) => ({ id, label: name.trim() || id })),
    triggerBumper: (id) => fireBumperSequence([id]),
    triggerAdBreak: (ids = media().adBreak) => fireBumperSequence([...ids]),
    clearBumper() {
      if (forwardClientMessage) forwardClientMessage({ kind: 'clearBumper' });
      else if (state.meta.activeBumper) endBumper(state.meta.activeBumper.nonce);
    },
    endBumper,
    onPlayerLeft() {
      playerLeftAt = Date.now();
    },
    stop: () => clearTimeout(timer),
  };
}
