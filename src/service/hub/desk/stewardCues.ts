// Messages of the stewards that wait for the operator's word, or for their time to run out, before they go on air.
import type { StewardCue } from '#common/domain/live/payloads.ts';
import type { Log } from '../../lib/log.ts';
import type { OverlayHub } from '../contracts.ts';
import type { HubState } from './hubState.ts';

const MAX_TEXT = 512;
const MAX_SENDER = 64;
/** The operator answers each by itself: more than these are no help to him. */
const MAX_WAITING = 20;

export interface StewardCues
  extends Pick<OverlayHub, 'pushStewardCue' | 'fireStewardCue' | 'holdStewardCues'> {
  clearStewardCue(id: string): void;
  stop(): void;
}

interface Waiting extends Omit<StewardCue, 'behind'> {
  onAired?: (() => void) | undefined;
}

export function createStewardCues(
  state: HubState,
  applyAnnouncement: OverlayHub['applyAnnouncement'],
  log: Pick<Log, 'warn'>,
): StewardCues {
  let count = 0;
  let timer: NodeJS.Timeout | undefined;
  /** The operator sees the first one, so only its time runs. Those that go by themselves stand in front. */
  let row: Waiting[] = [];
  const settings = () => state.meta.sceneConfig.autoRaceControl.config.stewardMessages;

  function countdownMs(cls: StewardCue['cls']): number {
    if (cls === 'official') return 0;
    const { urgentVetoSec, infoVetoSec } = settings();
    return Math.round((cls === 'urgent' ? urgentVetoSec : infoVetoSec) * 1000);
  }

  /** `leastMs`: how long the one before stays on air, so that viewers can read it. */
  function setRow(next: Waiting[], leastMs = 0) {
    const isSameFirst = next[0]?.id === row[0]?.id;
    row = next;
    const [first] = row;
    if (!isSameFirst) {
      clearTimeout(timer);
      if (first?.action === 'autofire') {
        first.countdownMs = Math.max(first.countdownMs, leastMs);
        if (first.countdownMs === 0) return fireStewardCue(first.id);
        timer = setTimeout(fireStewardCue, first.countdownMs, first.id);
      }
    }
    if (!first) return state.publish({ stewardCue: null });
    const { onAired: _, ...cue } = first;
    state.publish({ stewardCue: { ...cue, behind: row.length - 1 } });
  }

  const without = (id: string) => row.filter((cue) => cue.id !== id);

  function fireStewardCue(id: string) {
    const cue = row.find((one) => one.id === id);
    if (!cue) return;
    const dwellMs = settings().dwellSec * 1000;
    applyAnnouncement(cue.text, dwellMs);
    try {
      cue.onAired?.();
    } catch (error) {
      log.warn('[wsHub] a steward cue is on air, but its sender could not be told', { error });
    }
    setRow(without(id), dwellMs);
  }

  return {
    pushStewardCue(text, { cls = 'official', sender = '', hold = cls === 'official', onAired } = {}) {
      const words = text.trim();
      if (!words || row.length >= MAX_WAITING) return false;
      count += 1;
      const cue: Waiting = {
        id: `sc${count}`,
        text: words.slice(0, MAX_TEXT),
        countdownMs: hold ? 0 : countdownMs(cls),
        sender: (sender.trim() || 'Race Control').slice(0, MAX_SENDER),
        cls,
        action: hold ? 'hold' : 'autofire',
        onAired,
      };
      const firstHeld = row.findIndex(({ action }) => action === 'hold');
      const at = hold || firstHeld < 0 ? row.length : firstHeld;
      setRow(row.toSpliced(at, 0, cue));
      return true;
    },
    fireStewardCue,
    holdStewardCues() {
      if (row[0]?.action !== 'autofire') return;
      clearTimeout(timer);
      setRow(row.map((cue) => ({ ...cue, countdownMs: 0, action: 'hold' })));
    },
    clearStewardCue(id) {
      if (row.some((cue) => cue.id === id)) setRow(without(id));
    },
    stop: () => clearTimeout(timer),
  };
}
