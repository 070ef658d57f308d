// Messages of the stewards that wait for the operator's word, or for their time to run out, before they go on air.
import type { StewardCue } from '#common/domain/live/payloads.ts';
import type { Log } from '../../lib/log.ts';
import type { OverlayHub } from '../contracts.ts';
import type { HubState } from './hubState.ts';

const MAX_TEXT = 512;
const MAX_SENDER = 64;

export interface StewardCues
  extends Pick<OverlayHub, 'pushStewardCue' | 'fireStewardCue' | 'holdStewardCue'> {
  clearStewardCue(id: string): void;
  stop(): void;
}

export function createStewardCues(
  state: HubState,
  applyAnnouncement: OverlayHub['applyAnnouncement'],
  log: Pick<Log, 'warn'>,
): StewardCues {
  let count = 0;
  let timer: NodeJS.Timeout | undefined;
  let tellAired: (() => void) | undefined;
  const settings = () => state.meta.sceneConfig.autoRaceControl.config.stewardMessages;

  function countdownMs(cls: StewardCue['cls']): number {
    if (cls === 'official') return 0;
    const { urgentVetoSec, infoVetoSec } = settings();
    return Math.round((cls === 'urgent' ? urgentVetoSec : infoVetoSec) * 1000);
  }

  /** The pending cue, when it is still this one. */
  function take(id: string): StewardCue | null {
    const cue = state.meta.stewardCue;
    if (cue?.id !== id) return null;
    clearTimeout(timer);
    state.publish({ stewardCue: null });
    return cue;
  }

  function fireStewardCue(id: string) {
    const cue = take(id);
    if (!cue) return;
    applyAnnouncement(cue.text, settings().dwellSec * 1000);
    try {
      tellAired?.();
    } catch (error) {
      log.warn('[wsHub] a steward cue is on air, but its sender could not be told', { error });
    }
  }

  return {
    pushStewardCue(text, { cls = 'official', sender = '', hold = cls === 'official', onAired } = {}) {
      const words = text.trim();
      if (!words) return false;
      clearTimeout(timer);
      count += 1;
      tellAired = onAired;
      const cue: StewardCue = {
        id: `sc${count}`,
        text: words.slice(0, MAX_TEXT),
        countdownMs: hold ? 0 : countdownMs(cls),
        sender: (sender.trim() || 'Race Control').slice(0, MAX_SENDER),
        cls,
        action: hold ? 'hold' : 'autofire',
      };
      state.publish({ stewardCue: cue });
      if (hold) return true;
      if (cue.countdownMs > 0) timer = setTimeout(fireStewardCue, cue.countdownMs, cue.id);
      else fireStewardCue(cue.id);
      return true;
    },
    fireStewardCue,
    holdStewardCue() {
      const { stewardCue } = state.meta;
      if (stewardCue?.action !== 'autofire') return;
      clearTimeout(timer);
      state.publish({ stewardCue: { ...stewardCue, countdownMs: 0, action: 'hold' } });
    },
    clearStewardCue: (id) => void take(id),
    stop: () => clearTimeout(timer),
  };
}
