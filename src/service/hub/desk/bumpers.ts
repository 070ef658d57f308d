// Adverts on air: one, or an ad break of several. The pages that play them say when they have ended; without such a page
// the hub counts the time.
import type { StateMessage } from '#common/domain/live/hubMessages.ts';
import type { ActiveBumper } from '#common/domain/live/payloads.ts';
import { sequenceDurationMs } from '#common/domain/scene/media/duration.ts';
import type { HubOptions, OverlayHub } from '../contracts.ts';
import { BUMPER_GRACE_MS, BUMPER_TAIL_MS } from '../ws/constants.ts';
import type { HubState } from './hubState.ts';

export interface Bumpers
  extends Pick<OverlayHub, 'listBumpers' | 'triggerBumper' | 'triggerAdBreak' | 'clearBumper'> {
  /** Goes on with what an earlier run had on air. */
  resume(bumper: ActiveBumper, endsAt: number): void;
  /** When it is over even without a page that says so, wall clock in ms; null when nobody knows. */
  endsAt(): number | null;
  /** Ends the advert with that number, and no later one. Where one page has failed, others still play it. */
  endBumper(nonce: number, failed?: boolean): void;
  /** A page that plays adverts has gone. */
  onPlayerLeft(): void;
  stop(): void;
}

export interface BumperLinks {
  /** Some page plays the adverts with that number on air, here or on a linked machine. */
  hasPlayers(nonce: number): boolean;
  onBreak(): void;
}

export function createBumpers(
  state: HubState,
  options: HubOptions,
  { hasPlayers, onBreak }: BumperLinks,
): Bumpers {
  const { forwardClientMessage, usage, log } = options;
  const media = () => state.meta.sceneConfig.media;
  let fires = 0;
  let timer: NodeJS.Timeout | undefined;
  let endsAt: number | null = null;
  let playerLeftAt = Number.NEGATIVE_INFINITY;

  function play(message: Extract<StateMessage, { kind: 'triggerBumper' | 'triggerAdBreak' }>): boolean {
    const ids = message.kind === 'triggerBumper' ? [message.id] : message.ids;
    if (!media().enabled) {
      log.warn('[wsHub] bumper fire ignored — advertisements are disarmed (media.enabled=false)');
      return false;
    }
    if (ids.length === 0) return false;
    if (forwardClientMessage) {
      forwardClientMessage(message);
      return true;
    }
    usage?.feature('bumper');
    if (message.kind === 'triggerAdBreak') onBreak();
    const lengthMs = sequenceDurationMs(ids, media().items);
    show({ ids, nonce: fires + 1 }, lengthMs === null ? null : Date.now() + lengthMs + BUMPER_TAIL_MS);
    return true;
  }

  function show(activeBumper: ActiveBumper, until: number | null) {
    fires = activeBumper.nonce;
    endsAt = until;
    state.publish({ activeBumper });
    clearTimeout(timer);
    if (endsAt !== null) timer = setTimeout(endWithoutPlayers, endsAt - Date.now(), fires);
  }

  /** A browser source that is just being reloaded comes back and plays on. */
  function endWithoutPlayers(nonce: number) {
    const graceMs = hasPlayers(nonce) ? BUMPER_GRACE_MS : playerLeftAt + BUMPER_GRACE_MS - Date.now();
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
    triggerBumper: (id) => play({ kind: 'triggerBumper', id }),
    triggerAdBreak: (ids = media().adBreak) => play({ kind: 'triggerAdBreak', ids: [...ids] }),
    clearBumper() {
      if (forwardClientMessage) forwardClientMessage({ kind: 'clearBumper' });
      else if (state.meta.activeBumper) endBumper(state.meta.activeBumper.nonce);
    },
    resume: show,
    endsAt: () => endsAt,
    endBumper,
    onPlayerLeft() {
      playerLeftAt = Date.now();
    },
    stop: () => clearTimeout(timer),
  };
}
