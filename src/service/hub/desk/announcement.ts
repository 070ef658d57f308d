// What viewers read in the crawl, and who put it there.
import { isCautionFlag } from '#common/domain/enums.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import { listeners } from '#common/lib/listeners.ts';
import { CAUTION_CALLED_MS, tellOfCaution } from '#common/race/raceControlFeed.ts';
import { epochSessionKey } from '#common/race/sessionKeys.ts';
import type { WordsOnAir } from '../../race/store/onAirMemory.ts';
import type { OverlayHub } from '../contracts.ts';
import type { HubState } from './hubState.ts';

export interface Announcement extends Pick<OverlayHub, 'applyAnnouncement' | 'onOperatorWords'> {
  /**
   * Race control's own words stay until they are taken off, or the penalty or caution is over that they tell of. `by`
   * names who sits there, `offers` the prepared announcements that he answers, `cars` whose incident it is: once they are
   * disqualified, nothing is open any more. `saidAt`: they have waited since.
   */
  announce(
    text: string,
    by: string | undefined,
    offers: readonly string[],
    cars?: readonly string[],
    saidAt?: number,
  ): void;
  /** How long viewers still need for what somebody else has put on air. */
  unreadMs(by?: string): number;
  onAir(): WordsOnAir | null;
  /** Goes on with what an earlier run had on air. */
  resume(words: WordsOnAir): void;
  /** Takes every state of the race. */
  followRace(state: SimState): void;
  stop(): void;
}

/** `onShown`: somebody has put words on air. `isTakenBack`: a penalty that such offers tell of. */
export function createAnnouncement(
  state: HubState,
  onShown: () => void,
  isTakenBack: (offers: readonly string[]) => boolean,
): Announcement {
  let end: NodeJS.Timeout | undefined;
  let onAir: WordsOnAir | null = null;
  let latest: SimState | null = null;
  const operatorWords = listeners<string>();

  function show(words: WordsOnAir | null) {
    clearTimeout(end);
    onAir = words;
    state.publish({ announcement: words?.text ?? null });
    if (words && words.endsAt !== null) end = setTimeout(show, words.endsAt - Date.now(), null);
  }

  function put(
    given: string | null,
    dwellMs: number,
    from: Pick<WordsOnAir, 'by' | 'offers' | 'cars' | 'saidAt'>,
  ) {
    const text = given?.trim();
    if (!text) return show(null);
    const at = Date.now();
    show({ text, at, endsAt: dwellMs > 0 ? at + dwellMs : null, session: null, ...from });
    onShown();
  }

  function unreadMs(by?: string): number {
    // Who words his own message anew needn't wait.
    if (!onAir || (by !== undefined && by === onAir.by)) return 0;
    const { dwellSec } = state.meta.sceneConfig.autoRaceControl.config.stewardMessages;
    const ageMs = Date.now() - onAir.at;
    // The clock was set back: others must not wait until it is there again.
    return ageMs < 0 ? 0 : Math.max(0, dwellSec * 1000 - ageMs);
  }

  return {
    applyAnnouncement: (text, dwellMs = 0) => put(text, dwellMs, { offers: [] }),
    announce(text, by, offers, cars = [], saidAt = Date.now()) {
      if (isTakenBack(offers)) return;
      // It may have ended while they waited.
      if (latest && isCautionOver({ offers, saidAt }, latest)) return;
      put(text, 0, { ...(by !== undefined && { by }), offers, cars, saidAt });
      if (onAir) operatorWords.emit(onAir.text);
    },
    onOperatorWords: operatorWords.subscribe,
    onAir: () => onAir,
    resume: show,
    unreadMs,
    /** An announcement can still concern the next session's grid, but not its race; a ruling ends with its own session. */
    followRace(race) {
      if (onAir && isTakenBack(onAir.offers)) show(null);
      if (race.replay.state !== 'live') return;
      latest = race;
      if (!onAir) return;
      if (isCautionOver({ saidAt: onAir.at, ...onAir }, race)) return show(null);
      const session = epochSessionKey(race);
      const isDecided = areDisqualified(onAir.cars, race.cars);
      // Words that come after it tell of it.
      if (onAir.session === null) onAir = { ...onAir, session, ...(isDecided && { cars: [] }) };
      // Race control may have told of the decision just before the flag.
      else if (isDecided && unreadMs() === 0) show(null);
      else if (session === onAir.session) return;
      else if (race.racePhase === 'racing' || (onAir.offers.length > 0 && unreadMs() === 0)) show(null);
    },
    stop: () => clearTimeout(end),
  };
}

function isCautionOver(
  { offers, saidAt }: Required<Pick<WordsOnAir, 'offers' | 'saidAt'>>,
  { flag }: SimState,
): boolean {
  return tellOfCaution(offers) && !isCautionFlag(flag) && Date.now() - saidAt > CAUTION_CALLED_MS;
}

function areDisqualified(numbers: readonly string[] = [], cars: SimState['cars']): boolean {
  const named = cars.filter(({ carNumber }) => numbers.includes(carNumber));
  return named.length > 0 && named.every(({ carFlag }) => carFlag === 'dsq');
}
