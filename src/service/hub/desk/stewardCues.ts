// Messages that wait for the operator's word, or for their time to run out, before they go on air. All words for viewers
// pass here: nobody's push those of another one off before they could be read.
import type { StewardCue } from '#common/domain/live/payloads.ts';
import type { Log } from '../../lib/log.ts';
import type { OverlayHub } from '../contracts.ts';
import type { Announcement } from './announcement.ts';
import type { HubState } from './hubState.ts';

const MAX_TEXT = 512;
const MAX_SENDER = 64;
const RACE_CONTROL = 'Race Control';
/** The operator answers each by itself: more than these are no help to him. */
const MAX_WAITING = 20;

export interface StewardCues
  extends Pick<OverlayHub, 'pushStewardCue' | 'fireStewardCue' | 'holdStewardCues'> {
  /** Race control's own words: at once, or when viewers have read what another desk has put on air. */
  announce(text: string | null, by?: string, offers?: readonly string[], cars?: readonly string[]): void;
  clearStewardCue(id: string): void;
  stop(): void;
}

interface Waiting extends Omit<StewardCue, 'behind'> {
  /** Race control's own words, whose, and which prepared announcements they answer. */
  own?: { by: string | undefined; offers: readonly string[]; cars: readonly string[]; saidAt: number };
  isAllowed?: (() => boolean) | undefined;
  onAired?: (() => void) | undefined;
}

export function createStewardCues(state: HubState, onAir: Announcement, log: Pick<Log, 'warn'>): StewardCues {
  let count = 0;
  let timer: NodeJS.Timeout | undefined;
  /** The operator sees the first one, so only its time runs. Those that go by themselves stand in front. */
  let row: readonly Waiting[] = [];
  const settings = () => state.meta.sceneConfig.autoRaceControl.config.stewardMessages;

  function countdownMs(cls: StewardCue['cls']): number {
    if (cls === 'official') return 0;
    const { urgentVetoSec, infoVetoSec } = settings();
    return Math.round((cls === 'urgent' ? urgentVetoSec : infoVetoSec) * 1000);
  }

  function setRow(next: readonly Waiting[]) {
    const [before] = row;
    row = [...next.filter(goesByItself), ...next.filter((cue) => !goesByItself(cue))];
    const [first] = row;
    if (first?.id === before?.id && first?.action === before?.action) return publish();
    clearTimeout(timer);
    if (first && goesByItself(first)) runTime(first, first.countdownMs);
    else publish();
  }

  /** Somebody may put other words on air meanwhile: then it waits for those, too, also for the same desk's. */
  function runTime(cue: Waiting, leastMs: number) {
    cue.countdownMs = Math.max(leastMs, onAir.unreadMs());
    if (cue.countdownMs === 0) return fireStewardCue(cue.id);
    cue.goesAt = Date.now() + cue.countdownMs;
    timer = setTimeout(runTime, cue.countdownMs, cue, 0);
    publish();
  }

  function publish() {
    const [first] = row;
    if (!first) return state.publish({ stewardCue: null });
    const { onAired: _, own: __, isAllowed: ___, ...cue } = first;
    state.publish({ stewardCue: { ...cue, behind: row.length - 1 } });
  }

  function add(cue: Omit<Waiting, 'id'>): boolean {
    if (row.length >= MAX_WAITING) return false;
    count += 1;
    setRow([...row, { id: `sc${count}`, ...cue }]);
    return true;
  }

  const without = (id: string) => row.filter((cue) => cue.id !== id);

  function fireStewardCue(id: string) {
    const cue = row.find((one) => one.id === id);
    if (!cue) return;
    if (cue.own) {
      const { by, offers, cars, saidAt } = cue.own;
      onAir.announce(cue.text, by, offers, cars, saidAt);
    } else onAir.applyAnnouncement(cue.text, settings().dwellSec * 1000);
    try {
      cue.onAired?.();
    } catch (error) {
      log.warn('[wsHub] a steward cue is on air, but its sender could not be told', { error });
    }
    setRow(without(id));
  }

  return {
    pushStewardCue(
      text,
      { cls = 'official', sender = '', hold = cls === 'official', isAllowed, onAired } = {},
    ) {
      const words = text.trim();
      if (!words) return false;
      return add({
        text: words.slice(0, MAX_TEXT),
        countdownMs: hold ? 0 : countdownMs(cls),
        sender: (sender.trim() || RACE_CONTROL).slice(0, MAX_SENDER),
        cls,
        action: hold ? 'hold' : 'autofire',
        isAllowed,
        onAired,
      });
    },
    announce(given, by, offers = [], cars = []) {
      const text = given?.trim();
      if (!text) return onAir.applyAnnouncement(null);
      const own = { by, offers, cars, saidAt: Date.now() };
      // What a desk says last must not be overtaken by what it said before.
      const isBehindOwn = row.some((cue) => cue.own !== undefined && cue.own.by === by);
      const waits =
        (isBehindOwn || onAir.unreadMs(by) > 0) &&
        add({ text, own, countdownMs: 0, sender: RACE_CONTROL, cls: 'official', action: 'autofire' });
      if (!waits) onAir.announce(text, by, offers, cars);
    },
    fireStewardCue,
    holdStewardCues() {
      const mustWait = (cue: Waiting) => goesByItself(cue) && cue.isAllowed?.() === false;
      if (!row.some(mustWait)) return;
      setRow(row.map((cue) => (mustWait(cue) ? { ...cue, countdownMs: 0, action: 'hold' } : cue)));
    },
    clearStewardCue(id) {
      if (row.some((cue) => cue.id === id)) setRow(without(id));
    },
    stop: () => clearTimeout(timer),
  };
}

const goesByItself = ({ action }: Waiting) => action === 'autofire';
