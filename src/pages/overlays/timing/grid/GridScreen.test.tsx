/*
 * Plays the starting grid through under a clock that the tests move by hand: called up, paged and
 * taken off again. play() mounts the screen, switches the grid on through a small scene store, and
 * hands back what a test needs to move time, change the lights and read the switch. The timings
 * are those of the styles, so a duration changed there has to be changed here too. The last test
 * leaves the screen aside and checks the order of the intro cards through the hooks behind it.
 */
import { expect, test, vi } from 'vitest';
import type { RacePhase, StartLight } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type SceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { listeners } from '#common/lib/listeners.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { type SceneStore, SceneStoreContext } from '../../../core/scene/sceneStore.ts';
import { ThemeIdOverrideContext } from '../../../core/theme/ThemeIdOverrideContext.ts';
import { GridScreen } from './GridScreen.tsx';
import { buildGridField } from './gridField.ts';
import { usePagedGrid } from './usePagedGrid.ts';
import { useWithGone } from './useWithGone.ts';

// Loaded here, so that no style has to be fetched while the clock stands still.
import './AsphaltGrid.tsx';
import './CardsGrid.tsx';
import './FeaturedGrid.tsx';
import './ferro/FerroGridWalk.tsx';
import './GridIntro.tsx';
import './LanesGrid.tsx';

/**
 * A store in memory that merges each change into the config that stands. The config is replaced
 * before the listeners are told, so that they find the new one when they read.
 */
function sceneStore(patch: ScenePatch): SceneStore {
  const changes = listeners<void>();
  let config: SceneConfig = mergeSceneConfig(defaultSceneConfig, patch);
  return {
    read: () => config,
    subscribe: changes.subscribe,
    change(next) {
      config = mergeSceneConfig(config, next);
      changes.emit();
      return true;
    },
  };
}

/** Two rows, the second with one car. */
const cars = ['Ada Molen', 'Kim Molen', 'Lou Sand'].map((driverName, index) =>
  simCar(index + 1, { startPosition: index + 1, carNumber: `#${index + 1}`, driverName }),
);

/**
 * A light of null means that no live data has arrived yet, which isn't the same as the state
 * 'none'.
 */
async function play(
  patch: ScenePatch,
  theme = 'qor-broadcast',
  phase: RacePhase = 'pre',
  light: StartLight | null = 'none',
) {
  // Only these are faked; whatever else rendering waits for goes on in real time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
  const store = sceneStore(patch);
  const page = (racePhase: RacePhase, startLight: StartLight | null) => {
    const session = { ...demoTopicPayload.session, racePhase, standingStart: true };
    const liveData = startLight ? { ...demoTopicPayload.liveData, startLight } : undefined;
    return (
      <SceneStoreContext value={store}>
        <ThemeIdOverrideContext value={theme}>
          <LiveDataOverrideContext
            value={{ session, liveData, standings: { cars }, results: { sessionResults: [] } }}
          >
            <GridScreen />
          </LiveDataOverrideContext>
        </ThemeIdOverrideContext>
      </SceneStoreContext>
    );
  };
  const { host, update } = show(page(phase, light));
  // Rendering comes first so that effects have set their timers before the clock moves, and again
  // afterwards so that the outcome is on the page. A timer set by that second rendering needs a
  // further call, hence the separate steps in the tests.
  const after = async (ms: number) => {
    await rendered();
    vi.advanceTimersByTime(ms);
    await rendered();
  };
  await after(0);
  store.change({ grid: { active: true } });
  await after(0);
  const goGreen = () => update(page('racing', 'go'));
  const lightUp = () => update(page('pre', 'ready'));
  return { host, store, after, goGreen, lightUp, isOn: () => store.read().grid.active };
}

// Each number is a wait in milliseconds, and after the last one the grid has to be off. With one
// row to a page the three cars make two pages of lanes, each 450 to enter plus 8000 to stand: 8450
// twice.
test.each([
  ['cards', 'qor-broadcast', [450 + 570 + 4000 + 450]],
  ['asphalt', 'qor-broadcast', [4700, 4550 + 350]],
  ['featured', 'qor-broadcast', [4700, 4450 + 350]],
  ['lanes', 'qor-broadcast', [8450, 8450]],
  ['intro', 'qor-broadcast', [7000, 420, 7000]],
  ['intro', 'ferro-signal', [4700, 4550, 4550, 4550 + 350]],
] as const)('style "%s" in %s plays to its end and switches the grid off', async (style, theme, steps) => {
  const { host, after, isOn } = await play({ grid: { style, lanes: { rowsPerPage: 1 } } }, theme);
  // The style's own code is fetched at its first use.
  await expect.poll(() => host.textContent).toContain('#1');
  for (const [index, ms] of steps.entries()) {
    await after(ms - 1);
    expect(isOn(), `before the end of step ${index + 1}`).toBe(true);
    await after(1);
  }
  expect(isOn()).toBe(false);
});

test.each([
  ['asphalt', {}],
  ['asphalt', { manual: true }],
  ['intro', { rows: 1 }],
  ['cards', {}],
] as const)('at the green style "%s" with %j leaves at once', async (style, gridIntro) => {
  const { after, goGreen, isOn } = await play({ grid: { style }, gridIntro });
  await after(1000);
  expect(isOn()).toBe(true);
  goGreen();
  await after(0);
  await after(1);
  expect(isOn()).toBe(false);
});

test('the grid makes way for the start lights, but not where it is called up under them', async () => {
  const grid = { style: 'asphalt' } as const;
  const before = await play({ grid });
  await before.after(1000);
  before.lightUp();
  await before.after(0);
  await before.after(1);
  expect(before.isOn()).toBe(false);
  // Here the lights are on from the start, so they are no reason to leave; the green is.
  const under = await play({ grid }, 'qor-broadcast', 'pre', 'ready');
  await under.after(1000);
  expect(under.isOn()).toBe(true);
  under.goGreen();
  await under.after(0);
  await under.after(1);
  expect(under.isOn()).toBe(false);
  // A page that opens under them hears of the lights last.
  const opened = await play({ grid }, 'qor-broadcast', 'pre', null);
  opened.lightUp();
  await opened.after(0);
  await opened.after(1);
  expect(opened.isOn()).toBe(true);
});

test('put on after the green, the grid plays to its end', async () => {
  // The race is already on when the grid is called up, so no change to green can send it away.
  // 4900 is the second step of the asphalt style with its exit, 4550 + 350.
  const { after, isOn } = await play({ grid: { style: 'asphalt' } }, 'qor-broadcast', 'racing');
  await after(4700);
  expect(isOn()).toBe(true);
  await after(4900);
  expect(isOn()).toBe(false);
});

test('stepped by hand, the grid stays on its last row until the operator takes it off', async () => {
  const { host, store, after, isOn } = await play({
    grid: { style: 'lanes', lanes: { rowsPerPage: 1 } },
    gridIntro: { manual: true, step: 5 },
  });
  const page = () => host.querySelector('[data-page]')?.getAttribute('data-page');
  await after(60_000);
  expect(page()).toBe('1');
  // Three steps are more than the two pages have, and the grid still ends on page 2, switched on.
  // It showed page 1 at step 5, so steps count from where they stood when it was put on.
  for (const step of [6, 7, 8]) {
    store.change({ gridIntro: { step } });
    await after(0);
  }
  await after(60_000);
  expect([page(), isOn()]).toEqual(['2', true]);
});

test('where the grid has room for surnames alone, those who share one keep their initial', async () => {
  const { host } = await play({ grid: { style: 'lanes' } });
  const names = [...host.querySelectorAll('[data-slot="driverName"]')].map((name) => name.textContent);
  expect(names).toEqual(['A. MOLEN', 'K. MOLEN', 'SAND']);
});

test('the intro cards with their own switch go round', async () => {
  const { host, store, after } = await play({
    grid: { style: 'intro' },
    gridIntro: { rows: 2, active: true },
  });
  // With the grid off, their own switch keeps the cards up. They go round two at a time: #2 is on
  // the first page, #3 on the second, then #1 comes again.
  store.change({ grid: { active: false } });
  await after(0);
  expect(host.textContent).toContain('#2');
  await after(7000);
  await after(420);
  expect(host.textContent).toContain('#3');
  await after(7000);
  await after(420);
  expect(host.textContent).toContain('#1');
});

test('the intro: what has been told stays, also of those that are gone, and the pages to come take the order of now', () => {
  // Each digit is a car and its place in the string is its position: in "15234" car 5 has moved up
  // to second.
  const field = (numbers: string) =>
    [...numbers].map((number, index) => simCar(Number(number), { carNumber: number, position: index + 1 }));
  interface Props {
    cars: StandingsCar[];
    told?: boolean;
    turn: number;
    picked?: string;
  }
  function Told({ cars, told = true, turn, picked }: Props) {
    const all = useWithGone(cars, told, picked);
    // Five cars by two make three pages, so turn 3 is the first page again, in a new round.
    return usePagedGrid(buildGridField(all, false), turn, turn % 3, 2, picked)
      .map(({ car, place }) => `${car.carNumber}:${place}`)
      .join(' ');
  }
  const { host, update } = show(<Told cars={field('12345')} turn={0} />);
  expect(host.textContent).toBe('1:1 2:2 3:3 4:4 5:5');
  // Cars 1 and 2 are on the page being told and keep their places, though car 5 is second by now.
  // That is why place 2 appears twice.
  update(<Told cars={field('15234')} turn={0} />);
  expect(host.textContent).toBe('1:1 2:2 5:2 3:4 4:5');
  update(<Told cars={field('15234')} turn={1} />);
  // Car 3 drops out while its page is up, and keeps its card with place 4.
  update(<Told cars={field('1524')} turn={1} />);
  expect(host.textContent).toBe('1:1 2:2 5:2 3:4 4:4');
  // The new round takes the order of now for all pages; car 3, gone from the field, moves to the
  // end as fifth.
  update(<Told cars={field('1524')} turn={3} />);
  expect(host.textContent).toBe('1:1 5:2 2:3 4:4 3:5');
  // Taking the cards off forgets those that are gone, so car 3 isn't there in the next round.
  update(<Told cars={field('1524')} told={false} turn={4} />);
  update(<Told cars={field('1524')} turn={6} />);
  expect(host.textContent).toBe('1:1 5:2 2:3 4:4');
  // Taken off on its first page, and put on again for the next race.
  update(<Told cars={field('1524')} told={false} turn={6} />);
  update(<Told cars={field('4215')} turn={6} />);
  expect(host.textContent).toBe('4:1 2:2 1:3 5:4');
  // The session that was picked arrives after the cards.
  update(<Told cars={field('5124')} turn={6} picked="Heat 1" />);
  expect(host.textContent).toBe('5:1 1:2 2:3 4:4');
});
