/*
 * Checks the forms of the tower and its cards against real scene settings: what a row sets, what
 * it shows afterwards, and when rows and pages are offered. Most tests work on a small scene in
 * memory, made by `sceneOf`, through the same setters that the app creates. Components are
 * rendered with that scene and live data handed in by context. The test of the pop-out goes
 * through the page's client and a replaced `fetch` instead, and has to put both back.
 */
import { expect, test, vi } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type SceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { towerClassViewPatch } from '#common/domain/scene/towerClassView.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../core/live/LiveDataOverrideContext.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { SceneConfigOverrideContext } from '../../core/scene/SceneConfigOverrideContext.ts';
import { createSceneSetters } from '../../core/scene/sceneSetters.ts';
import { FormRows } from '../kit/FormRows.tsx';
import type { FormRow, OverlayLook, ValueRow } from '../kit/rows.ts';
import { lapsLedRows } from '../raceCards/lapsLedRows.ts';
import { pitPopupRows } from '../raceCards/pitPopupRows.ts';
import { raceInfoRows } from '../raceCards/raceInfoRows.ts';
import { raceRecapRows } from '../raceCards/raceRecapRows.tsx';
import { stayedOutRows } from '../raceCards/stayedOutRows.tsx';
import { sponsorsRows } from '../sponsors/sponsorsRows.ts';
import { stingsRows } from '../sponsors/stingsRows.tsx';
import { ClassViewPicker } from './ClassViewPicker.tsx';
import { dockCardRows } from './DockCardRules.tsx';
import { PylonRotationControls, pageRanges } from './PylonRotationControls.tsx';
import { popoutRows } from './popoutRows.ts';
import { towerRows } from './towerRows.ts';

/**
 * A scene for one test. Each change is merged into the local `config`, so `read` must be called
 * again to see it; an object read earlier stays as it was.
 */
function sceneOf(patch: ScenePatch = {}) {
  let config = mergeSceneConfig(defaultSceneConfig, patch);
  const read = () => config;
  const change = (next: ScenePatch) => {
    config = mergeSceneConfig(config, next);
    return true;
  };
  // Nothing here listens for changes, so subscribing does nothing and the tests read the scene
  // themselves.
  return { read, setters: createSceneSetters({ read, subscribe: () => () => {}, change }) };
}

/**
 * Rows with a `get` hold a setting. Headings, notes and components have none and are left out.
 */
const isValue = (row: FormRow): row is ValueRow => 'get' in row;

/**
 * Values to try on a row, by its kind. Each list has more than one, so a row that shows a fixed
 * value can't pass by matching its default.
 */
function valuesOf(row: ValueRow): readonly unknown[] {
  switch (row.kind) {
    case 'check':
      return [true, false];
    case 'select':
      return row.options.map(({ value }) => value);
    case 'stepper':
      // The upper limit, the lower one and one step above that. A limit that depends on the scene
      // goes before the fixed one. Rounding to two decimals keeps sums such as 0.1 + 0.2 at 0.3,
      // which the exact comparison needs.
      return [
        row.depends?.(defaultSceneConfig).max ?? row.max,
        row.min,
        Number((Number(row.min) + (row.step ?? 1)).toFixed(2)),
      ];
    case 'order':
      // The first three items, then the second alone: a list that is shorter and begins with
      // another item.
      return [row.items.slice(0, 3).map(({ value }) => value), [row.items[1]?.value]];
    case 'colour':
      return ['#ff8800', ''];
    default:
      // Text fields take any words, but the one for stage laps gets a list of numbers. Both are
      // emptied as well.
      return row.labelKey === 'control.stages.laps' ? ['60, 120', ''] : ['Five lights', ''];
  }
}

/**
 * Rows may depend on the scene, so a form is a function of `read`; those with fixed rows are
 * wrapped to fit.
 */
type RowsOf = (read: () => SceneConfig) => readonly FormRow[];
const forms: Readonly<Record<string, RowsOf>> = {
  tower: towerRows,
  dockCard: (read) => dockCardRows('pitStops', read),
  raceInfo: raceInfoRows,
  raceRecap: raceRecapRows,
  stayedOut: stayedOutRows,
  pitPopup: () => pitPopupRows,
  lapsLed: () => lapsLedRows,
  sponsors: sponsorsRows,
  stings: () => stingsRows,
};

test.each(Object.entries(forms))('every setting of the form %s shows what is set', (_, rowsOf) => {
  // Counted on a scene that is thrown away, because the rows are built anew for each index below.
  const count = rowsOf(sceneOf().read).filter(isValue).length;
  for (let index = 0; index < count; index++) {
    // A fresh scene for each row, so that a value set by one row can't change what another shows.
    const { read, setters } = sceneOf();
    const row = rowsOf(read).filter(isValue)[index] as ValueRow;
    for (const value of valuesOf(row)) {
      row.set(value as never, setters);
      // The label key stands on both sides only so that a failure names the row.
      expect([row.labelKey, row.get(read())]).toEqual([row.labelKey, value]);
    }
  }
});

/**
 * Sets a value through the row with this label, as the form would. With no such row nothing
 * happens, and the expectation after it has to notice.
 */
function set(rows: readonly FormRow[], labelKey: string, value: unknown, scene: ReturnType<typeof sceneOf>) {
  const row = rows.filter(isValue).find((one) => one.labelKey === labelKey);
  row?.set(value as never, scene.setters);
}

// The moments of a pit cycle exclude each other: choosing `cycleLaps` takes `cycleRestart` out,
// while `caution` has nothing to do with the cycle and stays.
test('a card follows a pit cycle in one way only, and keeps its other moments', () => {
  const scene = sceneOf({ ovalPylon: { raceRecapShow: { moments: ['caution', 'cycleRestart'] } } });
  set(raceRecapRows(scene.read), 'control.towerCards.auto.cycle', 'cycleLaps', scene);
  expect(scene.read().ovalPylon.raceRecapShow.moments).toEqual(['caution', 'cycleLaps']);
});

test.each([
  [[], true],
  [['cycleClose'], false],
  [['caution'], false],
] as const)('a card that comes at %j waits to be called: %s', (moments, waits) => {
  // `everyMin` and `afterLaps` are filled in all three cases, which shows that the moments alone
  // decide: only the empty list makes the card wait.
  const rule = { moments, everyMin: 10, afterLaps: 2 };
  const { read } = sceneOf({ ovalPylon: { dock: { cards: { pitStops: rule } } } });
  const note = dockCardRows('pitStops', read).find(
    (row) => 'textKey' in row && row.textKey === 'control.towerCards.auto.manualNote',
  );
  // The note is a row without a value, so its `show` is asked directly instead of setting
  // anything.
  expect(note?.show?.(read(), { themeId: 'oval-pylon', isReplaced: false })).toBe(waits);
});

// Going from close to restart keeps `stayedOut+recap` stored, so the recap isn't lost. Choosing by
// hand gives that up, and a later return to close brings `stayedOut` alone.
test('the list of a pit cycle comes with the recap again after its moment was changed, but not once it was by hand', () => {
  const scene = sceneOf({ strategy: { pitCycle: { actions: { onClose: 'stayedOut+recap' } } } });
  const actions = () => scene.read().strategy.pitCycle.actions;
  const choose = (when: string) => set(stayedOutRows(scene.read), 'control.ovf.so.when', when, scene);
  choose('restart');
  expect(actions()).toMatchObject({ onClose: 'stayedOut+recap', stayedOutWhen: 'restart' });
  choose('manual');
  choose('close');
  expect(actions()).toMatchObject({ onClose: 'stayedOut', stayedOutWhen: 'close' });
});

// The pages begin below the fixed rows. With 13 cars, 2 fixed and pages of 5, 3-7 and 8-12 leave
// one car over; the last page moves back to 9-13 so that it is full. Four cars give the short page
// 3-4, and two cars under five fixed rows leave no page.
test.each([
  [12, 2, 5, ['3-7', '8-12']],
  [13, 2, 5, ['3-7', '8-12', '9-13']],
  [4, 2, 5, ['3-4']],
  [2, 5, 5, []],
])('%i cars with %i fixed rows and pages of %i', (cars, top, page, ranges) => {
  expect(pageRanges(cars, top, page)).toEqual(ranges);
});

test.each([
  [false, 'followed'],
  // The pages of the tower go through all classes.
  [true, 'all'],
])('with pages that turn (%s), the tower of a followed car shows %s', (cycleBottom, shown) => {
  // `focusedClassOnly` is on in both cases; turning pages override it in what the picker shows.
  const { read } = sceneOf({ leaderboard: { focusedClassOnly: true, cycleBottom } });
  const { host } = show(
    <SceneConfigOverrideContext value={read()}>
      <ClassViewPicker />
    </SceneConfigOverrideContext>,
  );
  expect(host.querySelector('select')?.value).toBe(shown);
});

// Thirty cars, of which the first twelve are in class 1 and the others in class 2. What is offered
// must follow the class view, not just the number of cars.
test('only pages that the tower has are offered: those of the classes that it shows', () => {
  const cars = Array.from({ length: 30 }, (_, index) =>
    simCar(index + 1, { classId: index < 12 ? 1 : 2, position: index + 1 }),
  );
  const live = { standings: { cars }, director: { ...demoTopicPayload.director, focusedCarIdx: 1 } };
  const { read, setters } = sceneOf({ ovalPylon: { panes: { top: 5, page: 5 } } });
  const offered = () => {
    const { host } = show(
      <SceneConfigOverrideContext value={read()}>
        <LiveDataOverrideContext value={live}>
          <PylonRotationControls />
        </LiveDataOverrideContext>
      </SceneConfigOverrideContext>,
    );
    // The first two buttons are no pages, so they are skipped; a button added before the pages
    // would shift this.
    return [...host.querySelectorAll('button')].slice(2).map(({ textContent }) => textContent);
  };
  setters.setLeaderboard(towerClassViewPatch({ kind: 'followed' }));
  // Twelve cars with five fixed: 6-10, then 8-12, moved back to be full.
  expect(offered()).toEqual(['6-10', '8-12']);
  setters.setLeaderboard(towerClassViewPatch({ kind: 'all' }));
  // All thirty: the 25 below the fixed rows make five full pages.
  expect(offered()).toHaveLength(5);
});

// The session's theme puts the graphic `own` in the place of the leaderboard, and its document has
// a repeater with a pop-out. The fields may be used once that document has been read.
test('an own tower in the place of the built-in one can have its pop-out set', async () => {
  const client = getOverlayHubClient();
  const { session } = demoTopicPayload;
  const list = { id: 'list', type: 'repeater', popout: { style: 'column', stats: ['last'] } };
  // Each request gets the same document, whatever its address.
  vi.stubGlobal('fetch', async () => Response.json({ document: { elements: [list] } }));
  const theme = { ...session.theme, sceneOverrides: { leaderboard: 'own' } };
  client.injectPayload('graphics', { graphics: [{ id: 'own', revision: '1' }] } as never);
  client.injectPayload('session', { ...session, theme } as typeof session);
  const { host } = show(<FormRows overlayKey="leaderboard" rows={popoutRows} />);
  try {
    // The document arrives asynchronously, so the test waits until no disabled fieldset is left.
    await vi.waitFor(() => expect(host.querySelector('fieldset:disabled')).toBeNull());
  } finally {
    // Done in `finally`, since the client is shared: a failed wait would otherwise leave the
    // changed session and the replaced `fetch` to later tests.
    client.injectPayload('session', session);
    vi.unstubAllGlobals();
  }
});

test('each look has its own settings, and none of the others', () => {
  // The keys of the rows that a theme shows, in their order and in one string. A row without
  // `show` counts as shown, and one without any key leaves an empty place.
  const keysIn = (themeId: string) => {
    const { read } = sceneOf();
    const look: OverlayLook = { themeId, isReplaced: false };
    return towerRows(read)
      .filter((row) => row.show?.(read(), look) ?? true)
      .map((row) => ('labelKey' in row ? row.labelKey : 'textKey' in row ? row.textKey : ''))
      .join(' ');
  };
  // The pattern also checks the order: the top pane has to come before the heading of the dock.
  expect(keysIn('kelp')).toMatch(/pylonVar\.topPane.*pylonDock\.head/);
  expect(keysIn('qor-open-wheel')).toContain('showCompound');
  // With one class only, a tower looks as if it had lost its cars: whoever runs it must see why.
  for (const themeId of ['oval-pylon', 'supercars']) expect(keysIn(themeId)).toContain('lb.classes.head');
  expect(keysIn('norvane')).not.toMatch(/lb\.classes|groupByClass|showClassPos/);
  expect(keysIn('ferro-signal')).toContain('ferro.tk.sc');
  expect(keysIn('zeb')).toContain('pylon.wipes.on');
  for (const themeId of ['kelp', 'zeb', 'road']) expect(keysIn(themeId)).toContain('pylonArt.enabled');
  // The counterpart of the checks above: settings that belong to other looks must not turn up
  // here.
  expect(keysIn('qor-broadcast')).not.toMatch(/pylonVar|showCompound|ferro/);
});
