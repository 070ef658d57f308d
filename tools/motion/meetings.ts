// What comes and goes together in a show, drawn by lot: graphics, and what the race or the operator does meanwhile.
import { fillsPicture, overlaysOfTheme } from '#common/domain/overlays/lookup.ts';
import type { ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { type ThemeId, themeList } from '#common/domain/themes/registry.ts';
import { enteredContent } from '../shows/enteredContent.ts';
import { type Lot, lotOf, picker } from '../shows/lot.ts';
import { adverts, clip } from './scene.ts';
import type { Switches } from './switches.ts';

export interface Happening {
  readonly name: string;
  /** Ms after the one before. */
  readonly after: number;
  readonly act: () => Promise<void>;
}

export interface Meeting {
  readonly name: string;
  readonly theme: ThemeId;
  readonly scene: ScenePatch;
  /** On air from the start. */
  readonly standing: readonly string[];
  /** Come by themselves when the race gives them reason. */
  readonly armed: readonly string[];
  readonly happenings: readonly Happening[];
}

/**
 * 'fade' stands twice to be drawn more often, two times in seven.
 */
const transitions = ['fade', 'fade', 'slide', 'wipe', 'scale', 'blur', 'flip'] as const;
const sides = ['left', 'right', 'top', 'bottom'] as const;
const flags = ['yellow', 'caution', 'red', 'white', 'checkered', 'green'] as const;
const penalties = ['black', 'meatball', 'dsq'] as const;
/** Of all graphics that come, each. */
const FULL_PICTURE = 0.06;
const OWN = 0.1;
const LEAVES_AGAIN = 0.3;
const popups = ['flag-banner', 'pit-popup', 'penalty', 'fastest-lap', 'radio', 'replay-badge', 'flag-stings'];
const ARMED = 0.4;
/** They come by themselves, or are called up as something that happens. */
const notSwitched = /stings|bumper|green-light|flag-board|race-info|track-intro|pit-strategy/;

/**
 * Draws a theme, what stands at the start, what comes or goes, and what the race does meanwhile.
 * Nothing is switched here: the `act` functions call `switches` when they are run.
 */
export function meetingOf(
  seed: number,
  switches: Switches,
  {
    themes,
    graphics,
    own,
  }: { themes?: readonly string[]; graphics?: readonly string[]; own: readonly string[] },
): Meeting {
  // All draws below take from this one lot. Adding, dropping or moving one shifts what the later
  // ones get, and so changes the meeting that belongs to a seed.
  const lot = lotOf(seed);
  const pick = picker(lot);
  const theme = pick(themeList.filter(({ id }) => themes?.includes(id) ?? true)).id;
  const usual = overlaysOfTheme(theme).filter(
    ({ key, onlyIn }) => !onlyIn && !notSwitched.test(key) && key !== 'hot-lap-cards',
  );
  const cards = usual.filter((entry) => !fillsPicture(entry)).map(({ key }): string => key);
  const boards = usual.filter(fillsPicture).map(({ key }): string => key);
  // Given `graphics` replace the whole choice. Otherwise about 10 in 100 are from `own`, 5 are
  // boards and 85 are cards, as the second chance applies to the remaining 90.
  const draw = (): string => {
    if (graphics) return pick(graphics);
    if (lot() < OWN) return pick(own);
    return pick(lot() < FULL_PICTURE ? boards : cards);
  };
  // A Set, since the free draw may hit one that already stands.
  const standing = new Set([
    ...(lot() < 0.85 ? ['leaderboard'] : []),
    ...(lot() < 0.6 ? ['status'] : []),
    ...(lot() < 0.5 ? ['driver-card'] : []),
    ...(lot() < 0.5 ? [draw()] : []),
  ]);
  // One that already stands is passed over before the lot is asked, so it uses up no draw.
  const armed = popups.filter((key) => !standing.has(key) && lot() < ARMED);
  // Two to four draws, but fewer graphics when the same one is drawn twice.
  const coming = [...new Set(Array.from({ length: 2 + Math.floor(lot() * 3) }, draw))];
  // About three in ten come at the same time as the one before.
  const after = () => (lot() < 0.3 ? 0 : Math.round(lot() * 900));
  const happenings = coming.flatMap((key): readonly Happening[] => {
    // A graphic that already stands goes first and may come back; any other comes first and may
    // leave again. Both directions share the code below, with `isOn` as the state to return to.
    const isOn = standing.has(key);
    const turn = { name: `${isOn ? '−' : '+'}${key}`, after: after(), act: () => switches.put(key, !isOn) };
    if (lot() > LEAVES_AGAIN) return [turn];
    const back = { name: `${isOn ? '+' : '−'}${key}`, after: Math.round(lot() * 500) };
    return [turn, { ...back, act: () => switches.put(key, isOn) }];
  });
  for (let left = 1 + Math.floor(lot() * 3); left > 0; left--) {
    // The place may be anywhere from the front to the very end, also between a graphic's turn and
    // its way back. As waits count from the one before, it delays whatever follows.
    happenings.splice(Math.floor(lot() * (happenings.length + 1)), 0, happening(lot, switches, after()));
  }
  const content = enteredContent({}, lot);
  // Each member's own id is replaced, and the camera stream gets the same one: the first has
  // 'crew0' for both.
  const crew = content.broadcastTeam?.members?.map((member, index) => ({
    ...{ ...member, id: `crew${index}` },
    cam: { streamId: `crew${index}` },
  }));
  const transition = { mode: pick(transitions), ms: pick([200, 300, 500]), from: pick(sides) };
  // 'left' stands twice, so it is drawn half of the time.
  const position = pick(['left', 'left', 'center', 'right'] as const);
  // Tells the drawn meeting in short, with '+' for coming and '−' for going: after the theme, for
  // example, 'fade [leaderboard status] −status flag:red'.
  const name = [theme, transition.mode, `[${[...standing].join(' ')}]`, ...happenings.map((one) => one.name)];
  return {
    name: name.join(' '),
    theme,
    scene: {
      ...content,
      ...{ broadcastTeam: { members: crew }, boothCams: { collapseOffline: false } },
      popups: { flagBanner: true, pit: true, penalty: true, fastestLap: true, radio: true },
      defaultTransition: transition,
      driverCard: { position, showPhoto: lot() < 0.3, sponsorVideo: { enabled: true, clips: [clip] } },
    },
    standing: [...standing],
    armed,
    happenings,
  };
}

function happening(lot: Lot, switches: Switches, after: number): Happening {
  const pick = picker(lot);
  const car = Math.floor(lot() * 20);
  // Both flags are drawn whatever happens in the end, so the number of draws before the final pick
  // doesn't depend on its result.
  const flag = pick(flags);
  const carFlag = pick(penalties);
  // Focus stands twice, so it has two chances in twelve. The advert is picked only when its `act`
  // runs, after the meeting has been drawn.
  const all: readonly Omit<Happening, 'after'>[] = [
    { name: `flag:${flag}`, act: () => switches.race({ flag }) },
    { name: 'finish', act: () => switches.race({ flag: 'checkered', racePhase: 'checkered' }) },
    { name: `focus:${car}`, act: () => switches.race({ focusedCarIdx: car }) },
    { name: `focus:${car}`, act: () => switches.race({ focusedCarIdx: car }) },
    { name: `pit:${car}`, act: () => switches.race({ pitCarIdx: car }) },
    { name: `radio:${car}`, act: () => switches.race({ radioCarIdx: car }) },
    { name: `fastest:${car}`, act: () => switches.race({ fastestCarIdx: car }) },
    { name: `penalty:${carFlag}`, act: () => switches.race({ penalty: { carIdx: car, flag: carFlag } }) },
    { name: 'sponsor clip', act: () => switches.fire('driverCard', 'sponsorVideo') },
    { name: 'partner', act: () => switches.fire('boardTakeover') },
    { name: 'advert', act: () => switches.tell({ kind: 'triggerBumper', id: pick(adverts).id }) },
    { name: 'replay', act: () => switches.tell({ kind: 'setTestReplayState', state: 'playing' }) },
  ];
  return { ...pick(all), after };
}
