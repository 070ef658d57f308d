// What viewers read in the crawl, and who put it there.
import type { SimState } from '#common/domain/live/simState.ts';
import { listeners } from '#common/lib/listeners.ts';
import { epochSessionKey } from '#common/race/sessionKeys.ts';
import type { OverlayHub } from '../contracts.ts';
import type { HubState } from './hubState.ts';

export interface Announcement extends Pick<OverlayHub, 'applyAnnouncement' | 'onOperatorWords'> {
  /**
   * Race control's own words stay until they are taken off, or the penalty is that they tell of. `by` names who sits
   * there, `offers` the prepared announcements that he answers.
   */
  announce(text: string, by: string | undefined, offers: readonly string[]): void;
  /** How long viewers still need for what somebody else has put on air. */
  unreadMs(by?: string): number;
  /** When it goes by itself, wall clock in ms; null when it doesn't. */
  endsAt(): number | null;
  /** Takes every state of the race. */
  followRace(state: SimState): void;
  stop(): void;
}

/** `onShown`: there are words on air now. `isTakenBack`: a penalty that such offers tell of. */
export function createAnnouncement(
  state: HubState,
  onShown: () => void,
  isTakenBack: (offers: readonly string[]) => boolean,
): Announcement {
  let end: NodeJS.Timeout | undefined;
  /** The session that it was made in; null until a live state names it. */
  let announcedIn: string | null = null;
  let announcedAt = 0;
  let announcer: string | undefined;
  let answered: readonly string[] = [];
  let endsAt: number | null = null;
  const operatorWords = listeners<string>();

  function applyAnnouncement(text: string | null, dwellMs = 0) {
    clearTimeout(end);
    announcedIn = null;
    announcedAt = Date.now();
    announcer = undefined;
    answered = [];
    const announcement = text?.trim() || null;
    endsAt = announcement && dwellMs > 0 ? Date.now() + dwellMs : null;
    state.publish({ announcement });
    if (!announcement) return;
    onShown();
    if (dwellMs > 0) end = setTimeout(applyAnnouncement, dwellMs, null);
  }

  return {
    applyAnnouncement,
    announce(text, by, offers) {
      if (isTakenBack(offers)) return;
      applyAnnouncement(text);
      announcer = by;
      answered = offers;
      if (state.meta.announcement) operatorWords.emit(state.meta.announcement);
    },
    onOperatorWords: operatorWords.subscribe,
    endsAt: () => endsAt,
    unreadMs(by) {
      const { announcement, sceneConfig } = state.meta;
      // Who words his own message anew needn't wait.
      if (announcement === null || (by !== undefined && by === announcer)) return 0;
      const { dwellSec } = sceneConfig.autoRaceControl.config.stewardMessages;
      return Math.max(0, announcedAt + dwellSec * 1000 - Date.now());
    },
    /** An announcement can still concern the next session's grid, but not its race. */
    followRace(race) {
      if (isTakenBack(answered)) applyAnnouncement(null);
      if (state.meta.announcement === null || race.replay.state !== 'live') return;
      const session = epochSessionKey(race);
      announcedIn ??= session;
      if (session !== announcedIn && race.racePhase === 'racing') applyAnnouncement(null);
    },
    stop: () => clearTimeout(end),
  };
}
