/*
 * Checks through real renders what takes an overlay's place when the theme names a design for it.
 * The tests publish a graphic, call place() to mount the gate with a scene, a theme and a session,
 * then read the text that Drawing writes. Time passes only through after(), as the timers are
 * faked, and news comes through inform() or injected payloads. The answer, the revision and the
 * config are shared by the whole module, so calls within a test depend on their order.
 */
import { use } from 'react';
import { flushSync } from 'react-dom';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type SceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { layoutBoxStyle } from '../../../core/frame/layoutBoxStyle.ts';
import { OverlayKeyContext } from '../../../core/frame/OverlayKeyContext.ts';
import { ShowingOverlaysContext } from '../../../core/frame/ShowingOverlaysContext.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { SceneStoreContext } from '../../../core/scene/sceneStore.ts';
import { SuppressedPartsContext } from '../../custom/contexts.ts';
import { ListPagingContext } from '../../custom/ListPagingContext.ts';
import { StandInContext } from '../../custom/StandInContext.ts';
import { SceneOverrideGate } from './SceneOverrideGate.tsx';

const client = getOverlayHubClient();

/** Draws what a design is told, in place of the design. */
function Drawing({ def }: { def: GraphicDoc }) {
  const standIn = use(StandInContext);
  const paging = use(ListPagingContext);
  const suppressed = use(SuppressedPartsContext);
  const { elements } = def as unknown as { elements: { list?: { classId?: number } }[] };
  const classes = elements.flatMap(({ list }) => list?.classId ?? []);
  // Each word shows one context or one part of the design; what is null or false falls out below.
  // The page index counts from zero, so the first page of four rows reads 'page 0 of 4'.
  const words = [
    standIn?.overlayKey,
    standIn?.localYellowsOff && 'no local yellows',
    paging && `page ${paging.index} of ${paging.size}`,
    classes.length > 0 && `class ${classes}`,
    suppressed && `without ${[...suppressed.fields, ...suppressed.types]}`,
  ];
  return <output>{words.filter(Boolean).join(', ')}</output>;
}
const load = async () => Drawing;

const list = { type: 'repeater', list: { type: 'standingsAll' }, rowCount: 20, row: [] };
let answer: { id: string; elements: object[] } | null;
/**
 * Never set back between tests, so each publish carries a revision not used before.
 */
let revision = 0;
/**
 * Held outside place() so that a test can see what the code under test has written, such as
 * grid.active going false. A second place() replaces it for the earlier store too, so look at the
 * first overlay's config before placing the next.
 */
let config: SceneConfig;

type Race = Partial<typeof demoTopicPayload.session>;

/** The overlay's place while the theme puts a design there. */
async function place(overlayKey: OverlayKey, patch: ScenePatch = {}, race: Race = {}) {
  config = mergeSceneConfig(defaultSceneConfig, patch);
  const listeners = new Set<() => void>();
  const store = {
    read: () => config,
    subscribe(onChange: () => void) {
      listeners.add(onChange);
      return () => void listeners.delete(onChange);
    },
    change(next: ScenePatch) {
      // Replaced before the listeners are told, since they read the config anew through read().
      config = mergeSceneConfig(config, next);
      for (const tell of listeners) tell();
      return true;
    },
  };
  const theme = { ...defaultThemeState, sceneOverrides: { [overlayKey]: 'mine' } };
  // Later spreads win: 'more' over 'race' over the demo session. Each call starts from the demo
  // again, so what an earlier call added is gone unless it is given again. flushSync has the page
  // updated before the next line runs.
  const inform = (more: Race) =>
    flushSync(() =>
      client.injectPayload('session', { ...demoTopicPayload.session, theme, ...race, ...more }),
    );
  inform({});
  let taken = false;
  const report = (_: string, on: boolean) => {
    taken = on;
  };
  const { host } = show(
    <SceneStoreContext value={store}>
      <OverlayKeyContext value={overlayKey}>
        <ShowingOverlaysContext value={{ active: true, showing: [], report }}>
          <div style={{ position: 'fixed', inset: 0, ...layoutBoxStyle(config.layout[overlayKey] ?? {}) }}>
            <SceneOverrideGate sceneKey={overlayKey} load={load}>
              built in
            </SceneOverrideGate>
          </div>
        </ShowingOverlaysContext>
      </OverlayKeyContext>
    </SceneStoreContext>,
  );
  await rendered();
  return {
    host,
    text: () => host.textContent,
    taken: () => taken,
    inform,
    /** After so many seconds without any news. */
    async after(sec: number) {
      // The faked clock jumps first; awaiting the render then lets the effects of the fired timers
      // reach the page. Zero seconds only waits for the render.
      vi.advanceTimersByTime(sec * 1000);
      await rendered();
      return host.textContent;
    },
  };
}
/**
 * follow('grid') gives { studioApply: { grid: true } }, which makes a design obey the settings of
 * that family. Without it the design goes its own way, as the third row of the table below shows.
 */
const follow = (...families: string[]) => ({
  studioApply: Object.fromEntries(families.map((family) => [family, true])),
});

/** null: the service tells of the graphic, and is gone when the page asks for it. */
function publish(elements: object[] | null) {
  answer = elements && { id: 'mine', elements };
  revision += 1;
  const graphic = { id: 'mine', name: 'Mine', box: { w: 400, h: 200 }, revision: String(revision) };
  flushSync(() => client.injectPayload('graphics', { graphics: [graphic] }));
}

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
  vi.stubGlobal('fetch', async () => {
    if (!answer) throw new Error('away');
    return new Response(JSON.stringify({ ok: true, document: answer }));
  });
  publish([list]);
  // Twelve cars make three pages of four rows, a number the grid test counts on.
  client.injectPayload('standings', { cars: Array.from({ length: 12 }, (_, index) => simCar(index)) });
  client.injectPayload('liveData', { ...demoTopicPayload.liveData, flag: 'green' });
});
afterEach(() => vi.useRealTimers());

test('a design stands in for the overlay, also while the service is away; a look of the operator’s own wins', async () => {
  const { text, after } = await place('flag-banner', { localYellowFlags: false });
  expect(text()).toBe('flag-banner, no local yellows');
  // The new revision cannot be fetched, so the design already loaded stays.
  publish(null);
  expect(await after(6)).toBe('flag-banner, no local yellows');
  // No new revision is told here: the page asks again by itself within the six seconds, and a
  // design without elements gives the place back to the built-in overlay.
  answer = { id: 'mine', elements: [] };
  expect(await after(6)).toBe('built in');
  publish([list]);
  expect(await after(0)).toBe('flag-banner, no local yellows');
  flushSync(() => client.injectPayload('graphics', { graphics: [] }));
  expect(text()).toBe('built in');
  expect((await place('ticker', { overlayThemes: { ticker: 'road' } })).text()).toBe('built in');
});

test.each<[string, OverlayKey, ScenePatch, Race, boolean]>([
  ['its pop-up switch is off', 'penalty', { popups: { penalty: false } }, {}, false],
  ['the grid is not on', 'grid', follow('grid'), {}, false],
  ['the grid is not on, but it goes its own way', 'grid', {}, {}, true],
  ['race information is not up', 'race-info', follow('race-info'), {}, false],
  [
    'race information lies under the grid',
    'race-info',
    { ...follow('race-info'), raceInfo: { active: true }, grid: { active: true } },
    {},
    false,
  ],
  ['the race runs', 'podium', follow('podium'), { racePhase: 'racing' }, false],
  [
    'qualifying is over',
    'podium',
    follow('podium'),
    { sessionKind: 'qualifying', racePhase: 'cooldown' },
    false,
  ],
  ['the race is over', 'podium', follow('podium'), { racePhase: 'cooldown' }, true],
  ['it needs no finish', 'podium', { ...follow('podium'), podium: { autoAtFinish: false } }, {}, true],
])('%s: the design for %s', async (_, key, patch, race, isDrawn) => {
  // The row's race comes last and replaces these defaults, so a row with {} means a race that is
  // running. Empty text means that nothing is drawn, neither the design nor the built-in overlay.
  const { text } = await place(key, patch, { sessionKind: 'race', racePhase: 'racing', ...race });
  expect(text() !== '').toBe(isDrawn);
});

test('relative timing hides under caution, and results come up some time after the race', async () => {
  const relative = await place('relative', { ...follow('relative'), relative: { hideUnderCaution: true } });
  expect(relative.text()).toBe('relative');
  flushSync(() => client.injectPayload('liveData', { ...demoTopicPayload.liveData, flag: 'caution' }));
  await rendered();
  expect(relative.text()).toBe('');

  // The hold of 8000 ms runs from cooldown, not from the chequered flag: nine seconds after
  // checkered there is still nothing. After cooldown the place is empty at 7.9 s and filled at 8.1
  // s.
  const hold = { ...follow('results'), results: { autoAtFinishHoldMs: 8000 } };
  const results = await place('results', hold, { sessionKind: 'race', racePhase: 'racing' });
  results.inform({ racePhase: 'checkered' });
  expect(await results.after(9)).toBe('');
  results.inform({ racePhase: 'cooldown' });
  expect(await results.after(7.9)).toBe('');
  expect(await results.after(0.2)).toBe('results');
});

test('the grid turns its pages and then goes; results stay on the last one', async () => {
  // Twelve cars in fours make pages 0, 1 and 2 of five seconds each. The third wait, ending at 15
  // s, goes past the last page: the grid writes active: false to the scene and gives up the
  // picture.
  const intro = { grid: { active: true, style: 'intro' }, gridIntro: { rows: 4, holdSec: 5 } } as const;
  const grid = await place('grid', { ...follow('grid'), ...intro });
  expect([grid.text(), await grid.after(5), await grid.after(5)]).toEqual([
    'grid, page 0 of 4',
    'grid, page 1 of 4',
    'grid, page 2 of 4',
  ]);
  expect(grid.taken()).toBe(true);
  expect([await grid.after(5), config.grid.active, grid.taken()]).toEqual(['', false, false]);

  const cards = { autoAtFinish: false, style: 'cards', pageSize: 5, pageSec: 10 } as const;
  const results = await place('results', { ...follow('results'), results: cards });
  expect([results.text(), await results.after(10)]).toEqual(['results, page 0 of 5', 'results, page 1 of 5']);
});

test('race information ends by itself; the podium shows one class after the other', async () => {
  const info = await place('race-info', { ...follow('race-info'), raceInfo: { active: true, holdSec: 6 } });
  expect(info.text()).toBe('race-info');
  expect([await info.after(6), config.raceInfo.active]).toEqual(['', false]);

  // One car for each of two classes, so turns 0, 1 and 2 of three seconds show class 1, class 2
  // and class 1 again.
  const cars = [1, 2].map((classId) => ({ ...simCar(classId), classId, position: classId }) as StandingsCar);
  client.injectPayload('standings', { cars });
  const scroll = { autoAtFinish: false, classMode: 'scroll', cycleMs: 3000 } as const;
  const podium = await place('podium', { ...follow('podium'), podium: scroll });
  expect([podium.text(), await podium.after(3), await podium.after(3)]).toEqual([
    'podium, class 1',
    'podium, class 2',
    'podium, class 1',
  ]);
});

test.each<[OverlayKey, ScenePatch, readonly number[]]>([
  ['leaderboard', {}, [0, 0, 100]],
  ['telemetry', {}, [0, 0, 100]],
  ['leaderboard', { layout: { leaderboard: { x: 30, y: 10, scale: 0.373 } } }, [30, 10, 50]],
])(
  'a design for %s with %j stands where it says, moved only by the operator',
  async (key, patch, expected) => {
    const { host } = await place(key, patch);
    const design = host.querySelector('output');
    // Fixed at 0,0 inside the moved frames, the box shows their combined transform: unchanged with
    // the default layout, and half as wide at scale 0.373, so the leaderboard's default scale is
    // near 0.746.
    design?.setAttribute('style', 'position: fixed; left: 0; top: 0; width: 100px');
    const { left, top, width } = design?.getBoundingClientRect() ?? {};
    expect([left, top, width].map((value) => Math.round(value ?? -1))).toEqual(expected);
  },
);

test('a design is told which parts the operator has switched off', async () => {
  const tower = await place('leaderboard', { leaderboard: { showClass: false, showCompound: false } });
  expect(tower.text()).toBe('leaderboard, without car.tyreCompound,car.className,tyre');
});
