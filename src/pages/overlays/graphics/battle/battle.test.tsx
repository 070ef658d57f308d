// As on every page, the building blocks come before the graphic's own sheet.
import '../../../core/theme/sheets/qor-broadcast.css';
import { expect, test, vi } from 'vitest';
import type { StandingsCar, TopicPayloads } from '#common/domain/live/payloads.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { shownCars } from '#common/race/shownRace.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { CommonMost } from '../../../core/frame/CommonMost.tsx';
import { ForcedOverlay } from '../../../core/frame/ForcedOverlay.tsx';
import { OverlayFrame } from '../../../core/frame/OverlayFrame.tsx';
import { OverlayKeyContext } from '../../../core/frame/OverlayKeyContext.ts';
import { FrameCueContext, idleCue } from '../../../core/frame/useOverlayCue.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { loadThemeSheet } from '../../../core/theme/loadThemeSheet.ts';
import { ThemeIdOverrideContext } from '../../../core/theme/ThemeIdOverrideContext.ts';
import { BattleGraphic } from './BattleGraphic.tsx';
import { BattleLiveryPane } from './BattleLiveryPane.tsx';
import { battleLooks } from './battleLooks.ts';
import { isShotOfPair } from './useBattleStory.ts';

/**
 * What a case changes in the demo payloads. Standings aren't among them, because the cars are
 * handed to `battle` separately.
 */
type Live = { [T in 'session' | 'director' | 'liveData']?: Partial<TopicPayloads[T]> };

/** Three cars of a class; the second is in the picture. Its gaps are those to the car ahead and to the one behind. */
function field(
  ahead: number,
  behind: number,
  second: Partial<StandingsCar> = {},
  third: Partial<StandingsCar> = {},
): StandingsCar[] {
  // The indexes 0, 1 and 2 appear on the card as numbers 1, 2 and 3. The overrides are spread
  // last, so a case can also replace the interval itself, as the one with the blinking connection
  // does with null.
  return [
    simCar(0),
    simCar(1, { classIntervalSec: ahead, ...second }),
    simCar(2, { classIntervalSec: behind, ...third }),
  ];
}

/**
 * Renders the graphic on fixed payloads and a fixed scene. `called` switches the frame's cue on,
 * which stands for the operator calling the card up; without it the card has to appear by itself.
 */
function battle(
  cars: StandingsCar[],
  { live = {}, called = false, theme = 'qor-broadcast', sceneConfig = defaultSceneConfig } = {},
) {
  const { session, director, liveData }: Live = live;
  // The order of the spreads matters: the second car is in the picture unless the case names
  // another, or null for none.
  const payloads = {
    standings: { cars },
    session: { ...demoTopicPayload.session, ...session },
    director: { ...demoTopicPayload.director, focusedCarIdx: 1, ...director },
    liveData: { ...demoTopicPayload.liveData, ...liveData },
  };
  return (
    <ThemeIdOverrideContext value={theme}>
      <SceneConfigOverrideContext value={sceneConfig}>
        <LiveDataOverrideContext value={payloads}>
          <FrameCueContext value={{ ...idleCue, on: called }}>
            <BattleGraphic />
          </FrameCueContext>
        </LiveDataOverrideContext>
      </SceneConfigOverrideContext>
    </ThemeIdOverrideContext>
  );
}

/** "1 2 0.4": who fights whom, and the gap. */
function seen(host: HTMLElement): string {
  // The matches come in document order, whatever the order in the selector. Without a card there
  // are none, and the result is an empty string, which the cases below use for "no fight shown".
  const parts = host.querySelectorAll('[data-slot="carNumber"], [data-slot="gap"]');
  return [...parts].map(({ textContent }) => textContent?.replace('s', '')).join(' ');
}

/**
 * Any state other than 'live' keeps a fight from showing by itself.
 */
const replay = { ...demoTopicPayload.director.replay, state: 'playing' as const };
const finish = { status: 'finished', lapsDown: 0, gapToWinnerSec: 1, intervalSec: 1 } as const;

// Called up, the card has no limit on the gap: with 4 and 3 seconds nothing shows by itself, but
// the call brings the nearer rival at 3.0. In the replay after a swap the car ahead has a gap of
// 0, which isInOrder turns down, so the rival 4 seconds behind is taken. Where the car behind has
// left, the one 9 seconds ahead remains, although 3 would be nearer.
test.each<[string, StandingsCar[], Live, byItself: string, called: string]>([
  ['a race', field(0.4, 0.9), {}, '1 2 0.4', '1 2 0.4'],
  ['a race with the nearer car behind', field(0.9, 0.4), {}, '2 3 0.4', '2 3 0.4'],
  ['a race with everybody far away', field(4, 3), {}, '', '2 3 3.0'],
  ['practice', field(0.004, 0.9), { session: { sessionKind: 'practice' } }, '', '1 2 0.004'],
  ['a caution', field(0.4, 0.9), { liveData: { flag: 'caution' } }, '', '1 2 0.4'],
  ['a replay', field(0.4, 0.9), { director: { replay } }, '', '1 2 0.4'],
  ['a replay from before the cars swapped places', field(0, 4), { director: { replay } }, '', '2 3 4.0'],
  ['the pits', field(0.4, 0.9, { onPitRoad: true }), {}, '', '1 2 0.4'],
  [
    'the finish',
    field(0.4, 3, { finish: { ...finish, classIntervalSec: 1, source: 'official' } }),
    {},
    '',
    '1 2 0.400',
  ],
  ['a race that the car behind has left', field(9, 3, {}, { outOfWorldSec: 3 }), {}, '', '1 2 9.0'],
  ['a picture without a car', field(0.4, 0.9), { director: { focusedCarIdx: null } }, '', ''],
  ['a driver who has left', field(0.4, 0.9).toSpliced(1, 1), {}, '', ''],
])('in %s', (_, cars, live, byItself, called) => {
  // Each expectation gets a render of its own, because useFocusedBattle remembers the pair it
  // showed and would carry it from one into the other.
  expect(seen(show(battle(cars, { live })).host)).toBe(byItself);
  expect(seen(show(battle(cars, { live, called: true })).host)).toBe(called);
});

// The steps lie on both sides of the release limit of the default scene: 1.4 still holds the pair,
// 1.6 no longer does. Changes of the card are waited for, since the old one takes a moment to
// leave.
test('a fight goes on a little longer than it takes to begin, and gives way to a closer one', async () => {
  const { host, update } = show(battle(field(0.9, 3)));
  update(battle(field(1.4, 3)));
  expect(seen(host)).toBe('1 2 1.4');
  update(battle(field(1.6, 0.8)));
  await vi.waitFor(() => expect(seen(host)).toBe('2 3 0.8'));
  update(battle(field(1.6, 1.6)));
  await vi.waitFor(() => expect(seen(host)).toBe(''));
});

test.each([false, true])(
  'a fight goes on while the connection of a car blinks; called up: %s',
  async (called) => {
    // The car in the picture drops out of the world and loses its interval; only the seconds since
    // then differ between the steps.
    const gone = (outOfWorldSec: number) =>
      field(0.4, 3, { trackLoc: 'not-in-world', classIntervalSec: null, outOfWorldSec });
    const { host, update } = show(battle(field(0.4, 3), { called }));
    update(battle(gone(1), { called }));
    // As long as a card needs to leave.
    await new Promise((resolve) => setTimeout(resolve, 600));
    // After 1 second the shown pair is returned as it was, with its old gap of 0.4. Checked only
    // after the pause, as a card on its way out could still be found before. After 3 seconds the
    // car counts as gone, called up or not.
    expect(seen(host)).toBe('1 2 0.4');
    update(battle(gone(3), { called }));
    await vi.waitFor(() => expect(seen(host)).toBe(''));
  },
);

test('a fight goes on until its second car is home, and no other begins behind one that is', async () => {
  const isHome = { finish: { ...finish, classIntervalSec: 0.4, source: 'official' } } as const;
  const { host, update } = show(battle(field(0.4, 0.5)));
  const [first, second, third] = field(0.4, 0.5) as [StandingsCar, StandingsCar, StandingsCar];
  update(battle([{ ...first, ...isHome }, second, third]));
  expect(seen(host)).toBe('1 2 0.4');
  // The third car is only 0.5 behind, close enough for a fight, but the car ahead of it is already
  // home.
  update(battle([{ ...first, ...isHome }, { ...second, ...isHome }, third]));
  await vi.waitFor(() => expect(seen(host)).toBe(''));
});

test('among the cars that the director follows, gaps count over the others between them', () => {
  // The car in the picture is number 2, and only number 4 is selected. By itself nothing shows,
  // since number 3 runs between them; called up, the gap adds up over it: 0.5 + 0.3 = 0.8.
  const cars = [...field(0.4, 0.5), simCar(3, { classIntervalSec: 0.3 })];
  const selection = { classIds: [], carNumbers: ['4'], teams: [], driverNames: [] };
  const autoDirector = { enabled: true, filterOverlays: true, selection };
  const sceneConfig = mergeSceneConfig(defaultSceneConfig, { autoDirector });
  expect(seen(show(battle(cars, { sceneConfig })).host)).toBe('');
  expect(seen(show(battle(cars, { sceneConfig, called: true })).host)).toBe('2 4 0.8');
});

test('whoever is disqualified in a fight has no place to fight for', () => {
  const out = field(0.4, 3).map((car) => ({ ...car, carFlag: 'dsq' as const }));
  const cars = shownCars(out, 'race');
  const places = (host: HTMLElement) => host.querySelectorAll('[data-slot="position"]').length;
  // An ordinary fight has to show places first, or the zero below could come from a selector that
  // finds nothing.
  expect(places(show(battle(field(0.4, 3), { called: true })).host)).toBeGreaterThan(0);
  expect(places(show(battle(cars, { called: true })).host)).toBe(0);
});

test('who drives for himself is named once, also where his name is shortened', () => {
  // Driver and team have the same text, as for somebody who drives for himself. A separate team
  // line would bring the first name back in full.
  const driverName = 'Maximilian Alexander von Hohenberg-Westerwald';
  const car = simCar(0, { driverName, team: driverName });
  const { host } = show(<BattleLiveryPane car={car} rival={simCar(1)} side="left" />);
  expect(host.textContent).toContain('Hohenberg');
  expect(host.textContent).not.toContain('Maximilian');
});

test('both names of a fight stand in one form', async () => {
  const cars = field(0.4, 3, { driverName: 'João Pedro de Albuquerque Montalvão' });
  // The short name would fit as it is; it is cut to an initial because the long one beside it has
  // to be.
  const { host } = show(
    <CommonMost>{battle([simCar(0, { driverName: 'Kim Li' }), ...cars.slice(1)])}</CommonMost>,
  );
  const names = () => [...host.querySelectorAll('[data-slot="driverName"]')].map((one) => one.textContent);
  await vi.waitFor(() => expect(names()).toEqual(['K. Li', 'J. Montalvão']));
});

test('leagues with a look of their own show no fights in practice, not even when called', () => {
  const live = { session: { sessionKind: 'practice' } } as const;
  expect(seen(show(battle(field(0.4, 0.9), { live, called: true, theme: 'norvane' })).host)).toBe('');
});

/** One theme for each font. */
const themes = [...new Map(themeList.map(({ id, figures, font }) => [figures ?? font, id])).values()].filter(
  (id) => !battleLooks[id],
);

test('a gap in thousandths stands clear of the line beside it and of the edge, in every font', async () => {
  // Sheets for all the themes are loaded before anything is measured.
  await Promise.all(themes.map(loadThemeSheet));
  // Practice gaps have three decimals, and 8.888 ahead is nearer than 9 behind, so that is the one
  // shown.
  const live = { session: { sessionKind: 'practice' } } as const;
  // Collects the failing themes with their figures, so that one run names all of them instead of
  // stopping at the first.
  const close: string[] = [];
  for (const theme of themes) {
    const sceneConfig = { ...defaultSceneConfig, overlayThemes: { battle: theme } };
    const { host } = show(
      <SceneConfigOverrideContext value={sceneConfig}>
        <div style={{ width: 1920, height: 1080, transform: 'scale(1)' }}>
          <OverlayFrame overlayKey="battle">
            {battle(field(8.888, 9), { live, called: true, theme, sceneConfig })}
          </OverlayFrame>
        </div>
      </SceneConfigOverrideContext>,
    );
    // Measured earlier, the text could still stand in a fallback font of another width.
    await document.fonts.ready;
    const gap = host.querySelector('.battle-gap');
    // A range gives the width of the text itself, not of the box around it. What is left is for
    // both sides together: a box of 100 with text of 88 leaves 12 and fails. Without a gap element
    // the result is 0, which is reported too.
    const words = document.createRange();
    if (gap) words.selectNodeContents(gap);
    const spare = (gap?.clientWidth ?? 0) - words.getBoundingClientRect().width;
    if (spare < 14) close.push(`${theme}: ${spare}`);
    host.remove();
  }
  expect(close).toEqual([]);
});

test('the safety car that the operator has called out ends all fights', () => {
  const { session } = demoTopicPayload;
  // Tied to the key of the very session that the payloads carry. The theme has to be 'zeb', as the
  // cue is read for that one only; at 0.4 the two cars would otherwise be fighting.
  const deployed = { since: 1, session: sessionKey(session) };
  const sceneConfig = mergeSceneConfig(defaultSceneConfig, { zebSafetyCar: { deployed } });
  const live = { session: { sceneConfig } };
  expect(seen(show(battle(field(0.4, 0.9), { live, theme: 'zeb' })).host)).toBe('');
});

test('while its place is chosen, it shows a sample', () => {
  // There are no cars at all, so what appears can only be the sample pair from the demo field.
  const forced = (
    <OverlayKeyContext value="battle">
      <ForcedOverlay overlayKey="battle">{battle([])}</ForcedOverlay>
    </OverlayKeyContext>
  );
  expect(seen(show(forced).host)).not.toBe('');
});

test("the director's shot counts while the picture shows that car in that fight", () => {
  const pair = { leader: simCar(3), chaser: simCar(4), gap: 0.4 };
  const shot = (situation: string, carIdx: number, focusedCarIdx: number) =>
    isShotOfPair({ autoShot: { situation, carIdx }, focusedCarIdx }, pair);
  // In turn: a match, a shot of another kind, a picture that has moved on to the other car of the
  // pair, and a car that isn't in the pair.
  expect([shot('battle', 4, 4), shot('leader', 4, 4), shot('battle', 4, 3), shot('battle', 7, 7)]).toEqual([
    true,
    false,
    false,
    false,
  ]);
});
