// What happens on an evening while graphics are on air, by name, and what of it comes when it is left to the lot.
import { setTimeout as sleep } from 'node:timers/promises';
import type { HubMessage } from '#common/domain/live/hubMessages.ts';
import type { ThemeId } from '#common/domain/themes/registry.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { mockDriver } from '../../src/service/sim/mock/drivers.ts';
import { type Moment, moments } from '../../src/service/sim/mock/moments.ts';
import type { MockOverrides } from '../../src/service/sim/mock/overrides.ts';
import type { RaceOnAir } from '../onAir/followRace.ts';
import { settingsInTurn } from '../onAir/settingsInTurn.ts';
import { type Lot, picker } from '../shows/lot.ts';

/**
 * The tools that changesOf puts together under names. It takes the functions out of the object
 * before it calls them, so an implementation can't count on `this`.
 */
export interface Hands {
  readonly theme: ThemeId;
  /**
   * Asked again at every look, so it has to give the race as it stands at that moment: the waits
   * below poll it until something has changed.
   */
  race(): RaceOnAir;
  tell(message: HubMessage): Promise<void>;
  /** As a button box asks the director. */
  direct(action: string): Promise<void>;
  /** What happens in the made-up race. */
  post(what: 'set' | 'field', body: object): Promise<void>;
  switchOn(theme: ThemeId): Promise<void>;
  /** Loads the page that is on air anew. */
  reload(): Promise<void>;
  /** The service is gone at once, and comes back at that moment of an evening. */
  restart(start: Moment): Promise<void>;
}

/**
 * Building such a record changes nothing on air. An entry does its work when it is called, and can
 * be called more than once.
 */
export type Changes = Readonly<Record<string, () => Promise<void>>>;

/** No part of a race is longer. */
const STUCK_MS = 300_000;
/**
 * How long `away` holds its state before it takes it back.
 */
const AWAY_MS = 4000;
/** While a page loads, and most of its graphics are there. */
const LOADING_MS = 700;
const takeovers = ['results', 'podium', 'grid', 'race-info'];

export function changesOf(hands: Hands): Changes {
  const { race, tell, direct, post, switchOn, reload, restart } = hands;
  // Looks every 200 ms. The last look after the loop decides: what comes true during the final
  // sleep still counts, and only what is missing then throws.
  const until = async (isThere: () => boolean) => {
    const latest = Date.now() + STUCK_MS;
    while (!isThere() && Date.now() < latest) await sleep(200);
    if (!isThere()) throw new Error('That has never come');
  };
  // Looked up when a change runs, not when the record is built, so the number belongs to whoever
  // holds the place by then. The sim's own number goes before the other one.
  const carIn = (place: number) => {
    const car = race().cars.find(({ position }) => position === place);
    return `#${car?.simCarNumber ?? car?.carNumber}`;
  };
  // This name hides the theme of the hands, which is why that one is read as `hands.theme` further
  // down. The theme is told first, and switchOn is called only when that has gone through.
  const theme = (themeId: ThemeId) => async () => {
    await tell({ kind: 'setTheme', theme: { themeId } });
    await switchOn(themeId);
  };
  const configure = (config: Record<string, unknown>) => tell({ kind: 'setSceneConfig', config });
  // The line travels in a query, where a bare "#" would cut off the rest: "!dq #12" has to go as
  // "!dq%20%2312".
  const chat = (line: string) => direct(`chat-send?line=${encodeURIComponent(line)}`);
  // Gives back the change without making it, as do the helpers below that return a function. Null
  // in an override is sent like any other value, and the entries that end something rely on that.
  const state = (overrides: MockOverrides) => () => post('set', overrides);
  const field = (fieldSize: number) => () => post('field', { fieldSize });
  // Comes back at once if the race is in that phase already.
  const isOver = (phase: string) => () => until(() => race().session.racePhase === phase);
  const flag = (shown: MockOverrides['flag']) => state({ flag: shown });
  // The features take every key, but a takeover needs more than its feature: results and podium
  // get a cue, grid and race-info a switch of their own. Switching podium on sends its feature as
  // true and a cue with mode "hold"; switching it off sends false and null. The nonce is taken
  // when the change runs, so a later run carries a later one.
  const show = (keys: readonly string[], on: boolean) => () =>
    configure({
      features: Object.fromEntries(keys.map((key) => [key, on])),
      overlayCues: Object.fromEntries(
        keys.flatMap((key) =>
          key === 'results' || key === 'podium'
            ? [[key, on ? { mode: 'hold', nonce: Date.now() } : null]]
            : [],
        ),
      ),
      ...(keys.includes('grid') && { grid: { active: on } }),
      ...(keys.includes('race-info') && { raceInfo: { active: on } }),
    });
  // The drivers whom `rename` gives new names, by the ids that the mock knows them by.
  const others = [0, 3, 9].map((index) => mockDriver(index).custId);
  // Shared by all calls of `settings` on this record, so each call goes one step on, beginning
  // with 0.
  let turn = 0;
  // Entries and spreads share one object: if a theme, takeover or moment had the name of another
  // entry, the later one would replace it without a word.
  return {
    none: async () => {},
    focus: state({ focusedCarIdx: 9 }),
    focusOther: state({ focusedCarIdx: 4 }),
    focusFree: state({ focusedCarIdx: null }),
    oneClass: state({ singleClass: true }),
    allClasses: state({ singleClass: null }),
    longNames: state({ stress: { longName: true, bigNumber: true, noTeam: true } }),
    noTimes: state({ stress: { nullTiming: true } }),
    usualNames: state({ stress: null }),
    // The second of the three becomes "Jo Ng 1" with the number "301".
    rename: () =>
      configure({
        onAirOverrides: Object.fromEntries(
          others.map((custId, index) => [
            custId,
            { name: `Jo Ng ${index}`, number: `30${index}`, setAt: '' },
          ]),
        ),
      }),
    settings: () => configure(settingsInTurn(turn++)),
    de: () => configure({ language: 'de' }),
    en: () => configure({ language: 'en' }),
    es: () => configure({ language: 'es' }),
    ...Object.fromEntries(themeList.map(({ id }) => [id, theme(id)])),
    back: theme(hands.theme),
    yellow: () => chat('!yellow'),
    // Without a caution this is over at once, so it has to follow one that is already out.
    green: () => until(() => race().flag !== 'caution'),
    red: () => tell({ kind: 'setTestFlag', flag: 'red' }),
    noRed: () => tell({ kind: 'setTestFlag', flag: null }),
    localYellow: flag('yellow'),
    noFlag: flag(null),
    black: () => chat(`!black ${carIn(3)} 20`),
    dq: () => chat(`!dq ${carIn(2)}`),
    clear: () => chat('!clearall'),
    remove: () => chat(`!remove ${carIn(4)}`),
    pit: state({ pitCarIdx: 5 }),
    pitOver: state({ pitCarIdx: null }),
    radio: state({ radioCarIdx: 6 }),
    radioOver: state({ radioCarIdx: null }),
    fastest: state({ fastestCarIdx: 7 }),
    fastestOver: state({ fastestCarIdx: null }),
    say: () => tell({ kind: 'setAnnouncement', text: `${carIn(5)}: under investigation` }),
    saidAll: () => tell({ kind: 'setAnnouncement', text: null }),
    stayedOut: () => tell({ kind: 'strategyCommand', cmd: 'fireStayedOut' }),
    ...Object.fromEntries(takeovers.map((key) => [key, show([key], true)])),
    picture: show(takeovers, false),
    off: show(['leaderboard', 'status', 'driver-card', 'track-map', 'relative', 'flag-banner'], false),
    on: () => switchOn(hands.theme),
    replay: () => direct('search?target=prevLap'),
    live: () => direct('live'),
    async away() {
      await post('set', { away: true });
      await sleep(AWAY_MS);
      await post('set', { away: null });
    },
    shrink: field(8),
    grow: field(40),
    end: isOver('checkered'),
    cooldown: isOver('cooldown'),
    nextSession: () => chat('!advance'),
    async nextEvent() {
      // Noted before the wait: the id is compared with a fresh look at the race, and asking for
      // both at the same time would never show a difference.
      const { subSessionId } = race().session;
      await until(() => race().session.subSessionId !== subSessionId);
    },
    reload,
    ...Object.fromEntries(moments.map((moment) => [`restart-${moment}`, () => restart(moment)])),
    /** The service goes while the page loads. */
    async cutOff() {
      await reload();
      await sleep(LOADING_MS);
      await restart('green');
    },
  };
}

/** They take as long as the race needs for them. */
const waitsForRace = /^(none|green|end|cooldown|nextEvent)$/;
/** They come seldom: after each of them most of what stood is new. */
const begins = /^(restart-.*|cutOff|shrink|grow|nextSession|reload)$/;
/**
 * The chance, for each name drawn, that it comes from the big ones, however many of those there
 * are.
 */
const BEGINS = 0.12;
const MOST_AT_ONCE = 5;
const AT_ONCE = 0.3;

/** Some that follow each other ("+") or meet ("&"). */
export function drawChanges(names: readonly string[], lot: Lot): string {
  const pick = picker(lot);
  // What waits for the race could hold up a drawn chain for minutes, so it comes only when asked
  // for by name.
  const quick = names.filter((name) => !waitsForRace.test(name));
  const themes = new Set<string>(themeList.map(({ id }) => id));
  const isBig = (name: string) => begins.test(name) || themes.has(name);
  const [big, small] = [quick.filter(isBig), quick.filter((name) => !isBig(name))];
  // One to five names: a lot of 0.5 gives 1 + floor(2.5), which is 3.
  const count = 1 + Math.floor(lot() * MOST_AT_ONCE);
  return Array.from({ length: count }, (_, index) => {
    // The first name has nothing before it and uses up no number here. The order of these draws is
    // part of the result: drawn in another order, the same numbers would give another chain.
    const between = index === 0 ? '' : lot() < AT_ONCE ? '&' : '+';
    return between + pick(lot() < BEGINS ? big : small);
  }).join('');
}
