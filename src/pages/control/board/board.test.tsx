/*
 * Runs the whole board in a browser, over a small scene store in memory and with live payloads
 * injected by hand. Tests press keys as an operator would, then read the words in the cells and
 * the resulting `config`. That variable and the client are shared by the module: `showBoard` sets
 * the first anew, `beforeEach` resets the live topics, and `afterEach` clears what would outlast a
 * board. `press` and `pageTells` flush React before they return; what settles later is polled with
 * `vi.waitFor`.
 */
import { flushSync } from 'react-dom';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { qualifyingGraphics } from '#common/domain/overlays/lookup.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type SceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { SceneStoreContext } from '../../core/scene/sceneStore.ts';
import { AppWindow } from '../../core/ui/AppWindow.tsx';
import { focusOverlayOnOpen, takeOverlayFocus } from '../../core/windows/controlNavigation.ts';
import { clearMarks } from '../availability/availabilityMarks.ts';
import { OverlaysBoardPanel } from './OverlaysBoardPanel.tsx';

const client = getOverlayHubClient();
/**
 * Assigned anew by `showBoard` and by each change, so read it after a press; a copy taken earlier
 * would be out of date.
 */
let config: SceneConfig;

/** The board over a configuration that takes every change, as the service does. */
function showBoard(patch: ScenePatch = {}): HTMLElement {
  config = mergeSceneConfig(defaultSceneConfig, patch);
  const listeners = new Set<() => void>();
  const store = {
    // Reads the variable at the time of the call, so it gives the configuration of the last
    // change.
    read: () => config,
    subscribe(onChange: () => void) {
      listeners.add(onChange);
      // `delete` returns a boolean; `void` keeps it out of the clean-up's result.
      return () => void listeners.delete(onChange);
    },
    change(next: ScenePatch) {
      // Replaced before anyone is told, since a listener may read at once.
      config = mergeSceneConfig(config, next);
      for (const tell of listeners) tell();
      return true;
    },
  };
  return show(
    <SceneStoreContext value={store}>
      <AppWindow>
        <OverlaysBoardPanel />
      </AppWindow>
    </SceneStoreContext>,
  ).host;
}
/**
 * `on('a', 'b')` gives `{ features: { a: true, b: true } }`.
 */
const on = (...keys: string[]): ScenePatch => ({
  features: Object.fromEntries(keys.map((key) => [key, true])),
});
/**
 * The cast hides that this is null for a cell that isn't drawn, which the compact board test
 * relies on.
 */
const cell = (host: HTMLElement, key: string) =>
  host.querySelector(`.ob-cell[data-overlay-key="${key}"]`) as HTMLElement;
/**
 * Throws where the cell isn't drawn, so a wrong key fails at this point.
 */
const toggle = (host: HTMLElement, key: string) =>
  cell(host, key).querySelector('.ob-toggle') as HTMLButtonElement;
const words = (host: HTMLElement, key: string) => toggle(host, key).querySelector('small')?.textContent;
/**
 * The click's state changes are rendered before this returns, so the next line can read the page.
 * A missing button is passed over, which lets a test press repeatedly until one is there.
 */
const press = (button: Element | null | undefined) =>
  flushSync(() => (button as HTMLElement | undefined)?.click());

/** What the program page in OBS says of itself. */
const viewersSee = (...seen: string[]) => pageTells(seen);
/** `covered`: what can't be seen, and the overlay that lies over it. */
function pageTells(seen: string[], covered = {}) {
  // Spread after the demo session, so these values win and each test runs in the same stage of a
  // race.
  const race = { sessionKind: 'race', racePhase: 'racing', subSessionId: 7, sessionNum: 2 } as const;
  const obsSources = { program: 1, programSizes: [], overlays: [], seen, covered };
  flushSync(() => client.injectPayload('session', { ...demoTopicPayload.session, ...race, obsSources }));
}

beforeEach(() => {
  // Nobody sees anything at first, so no graphic is on air until a test says so.
  viewersSee();
  client.injectPayload('standings', { cars: [simCar(0), simCar(1)] });
  client.injectPayload('championship', { championshipId: '', standings: null });
  client.injectPayload('regions', { regions: {}, skips: [] });
});
afterEach(() => {
  // Compact mode, for one, is stored here and would carry over to the next test.
  localStorage.clear();
  clearMarks('leaderboard');
});

test('one press puts a graphic on air, the next one takes it off; only what viewers see is “on air”', () => {
  const host = showBoard();
  // A function, because word, pressed state and configuration must be read afresh after each step.
  const state = () => [words(host, 'status'), toggle(host, 'status').ariaPressed, config.features.status];
  // A feature nobody touched has no entry, hence undefined here and false after it was switched
  // off.
  expect(state()).toEqual(['Off', 'false', undefined]);
  press(toggle(host, 'status'));
  expect(state()).toEqual(['Ready', 'true', true]);
  viewersSee('status');
  expect(state()).toEqual(['On air', 'true', true]);
  press(toggle(host, 'status'));
  expect(state()).toEqual(['Off', 'false', false]);
});

test.each<[string, string, ScenePatch, string]>([
  ['a pop-up comes by itself', 'flag-banner', {}, 'Ready'],
  [
    'the layout hides it',
    'horizontal-leaderboard',
    { layout: { 'horizontal-leaderboard': { hidden: true } } },
    'Hidden by layout',
  ],
  [
    'a rule hides it',
    'horizontal-leaderboard',
    {
      features: { status: true },
      autoHideRules: [{ enabled: true, when: 'status', hide: ['horizontal-leaderboard'] }],
    },
    'Hidden by Session status',
  ],
  ['all are hidden', 'horizontal-leaderboard', { overlaysHidden: true }, 'All graphics are hidden'],
])('%s', (_, key, patch, expected) => {
  // Keeps the features of the patch: in the rule case both `status` and the hidden graphic are on,
  // or the rule would have nothing to act on.
  const features = { ...patch.features, [key]: true };
  expect(words(showBoard({ ...patch, features }), key)).toBe(expected);
});

test('a graphic that another one pushes away says by whom', () => {
  const keys = ['career-card', 'horizontal-leaderboard', 'pit-popup', 'status'];
  const host = showBoard(on(...keys));
  // Each entry leads from the covered graphic to the one above it. `status` is neither seen nor
  // covered, so it stays at Ready.
  pageTells(['career-card'], { 'horizontal-leaderboard': 'career-card', 'pit-popup': 'career-card' });
  expect(keys.map((key) => words(host, key))).toEqual([
    'On air',
    'Covered by Career card',
    'Covered by Career card',
    'Ready',
  ]);
});

test('a full picture that has nothing to show hides no other graphic', async () => {
  const host = showBoard(on('norvane-pit-strategy', 'status', 'flag-banner'));
  // Only `status` is seen. The banner is on but unseen, and must read Ready instead of naming the
  // full picture as its cover.
  viewersSee('status');
  expect([words(host, 'status'), words(host, 'flag-banner')]).toEqual(['On air', 'Ready']);
  // Nor does it without OBS, when nothing is seen.
  viewersSee();
  await vi.waitFor(() => expect(words(host, 'status')).toBe('Ready'));
});

test('a graphic that waits for its place in the picture isn’t on air', () => {
  // One region, three fates: `status` holds the place, the horizontal leaderboard queues for it,
  // and `leaderboard` was skipped after a timeout.
  client.injectPayload('regions', {
    regions: { topLeft: { onAir: 'status', queue: ['horizontal-leaderboard'] } },
    skips: [{ key: 'leaderboard', region: 'topLeft', at: 0, reason: 'timeout' }],
  });
  viewersSee('status');
  const host = showBoard(on('horizontal-leaderboard', 'leaderboard', 'status'));
  expect(['horizontal-leaderboard', 'leaderboard', 'status'].map((key) => words(host, key))).toEqual([
    'Waits for its place',
    'Left out: it waited too long',
    'On air',
  ]);
});

test('a graphic without data says why, and a second press takes it off', async () => {
  // Takes away the two cars from `beforeEach`, which leaves the leaderboard nothing to show.
  client.injectPayload('standings', { cars: [] });
  const host = showBoard(on('leaderboard'));
  const state = () => toggle(host, 'leaderboard').classList;
  // A reason must stand for a moment before it is told.
  await vi.waitFor(() => expect(state()).toContain('wait'));
  expect(words(host, 'leaderboard')).toBe('No data');
  // The first press on a waiting graphic only tells the reason: the feature stays true while the
  // class goes from `wait` to `warn`. The press after that switches it off and removes the card.
  press(toggle(host, 'leaderboard'));
  expect(config.features.leaderboard).toBe(true);
  expect(state()).toContain('warn');
  expect(host.querySelector('.air-why')?.textContent).toContain('There are no cars in the session.');
  press(toggle(host, 'leaderboard'));
  expect(config.features.leaderboard).toBe(false);
  expect(host.querySelector('.air-why')).toBeNull();
});

test('a reason that was told and is over doesn’t come back by itself', async () => {
  client.injectPayload('standings', { cars: [] });
  const host = showBoard(on('leaderboard'));
  const state = () => toggle(host, 'leaderboard').classList;
  await vi.waitFor(() => expect(state()).toContain('wait'));
  press(toggle(host, 'leaderboard'));
  expect(host.querySelector('.air-why')).not.toBeNull();
  // One car is enough to end the reason, and the card goes without a press.
  client.injectPayload('standings', { cars: [simCar(0, {})] });
  await vi.waitFor(() => expect(host.querySelector('.air-why')).toBeNull());
  // The same lack returns: the cell says so again, but the card needs a new press.
  client.injectPayload('standings', { cars: [] });
  await vi.waitFor(() => expect(words(host, 'leaderboard')).toBe('No data'));
  expect(host.querySelector('.air-why')).toBeNull();
});

test.each([600, 850, 1100])('the keys of qualifying stand below their heading, %d px wide', (width) => {
  const host = showBoard();
  host.style.width = `${width}px`;
  const heading = host.querySelector('[data-testid="ob-group-qualifying"]');
  // Without a heading this is undefined and becomes NaN below. No number is at least NaN, so the
  // test fails instead of passing by accident.
  const bottom = heading?.getBoundingClientRect().bottom;
  for (const key of qualifyingGraphics)
    expect(cell(host, key).getBoundingClientRect().top).toBeGreaterThanOrEqual(bottom ?? Number.NaN);
});

test('pins are kept in the order they came, and taken out whole', () => {
  const host = showBoard({ quickToggles: ['battle', 'status'] });
  // Part of the label is enough to find the key, whether it would add the pin or take it out.
  const pin = (key: string) => press(cell(host, key).querySelector('[aria-label*="quick cues"]'));
  pin('horizontal-leaderboard');
  expect(config.quickToggles).toEqual(['battle', 'status', 'horizontal-leaderboard']);
  // `battle` stands first of three; the other two must close up without changing places.
  pin('battle');
  expect(config.quickToggles).toEqual(['status', 'horizontal-leaderboard']);
});

test('another part of the window opens the settings of one graphic', async () => {
  // Set before the board is drawn, so it starts compact and leaves out this graphic, which is off.
  localStorage.setItem('qor.board.compact', '1');
  const host = showBoard();
  expect(cell(host, 'draft-packs')).toBeNull();
  // Asking and hiding share one flush, so the board is already hidden when its effect looks for
  // the request and must leave it alone.
  flushSync(() => {
    focusOverlayOnOpen('draft-packs');
    host.hidden = true;
  });
  expect(takeOverlayFocus(), 'left to the board of the next page').toBe('draft-packs');
  host.hidden = false;
  // The same request with the board in sight: it now leaves compact mode and opens the drawer.
  focusOverlayOnOpen('draft-packs');
  await vi.waitFor(() =>
    expect(host.querySelector('.ob-drawer')?.textContent).toContain('Gap within a pack'),
  );
});

test('what a graphic lacks leads to its settings from a compact board, too', async () => {
  localStorage.setItem('qor.board.compact', '1');
  const host = showBoard({ ...on('ones-to-watch'), onesToWatch: { source: 'manual' } });
  press(toggle(host, 'ones-to-watch'));
  // What has only just appeared takes no press.
  await vi.waitFor(() => {
    press(host.querySelector('.air-why button'));
    expect(host.querySelector('.ob-drawer')).not.toBeNull();
  });
  // Going to the settings closes the card that led there.
  expect(host.querySelector('.air-why')).toBeNull();
});

test('the arrow keys go from graphic to graphic, Tab to its tools, and Enter switches it', async () => {
  const host = showBoard();
  toggle(host, 'horizontal-leaderboard').focus();
  await userEvent.keyboard('{ArrowRight}');
  // The focus lies on a key inside the cell, so the cell is found from there upwards.
  const next = document.activeElement?.closest('.ob-cell');
  // Compared with the neighbour in the document, so the test doesn't depend on which graphic comes
  // next.
  expect(next).toBe(cell(host, 'horizontal-leaderboard').nextElementSibling);
  // Goes back first, so Enter has to switch the graphic the test began with and not its neighbour.
  await userEvent.keyboard('{ArrowLeft}{Enter}');
  expect(config.features['horizontal-leaderboard']).toBe(true);
  await userEvent.keyboard('{Tab}');
  expect(document.activeElement?.getAttribute('aria-label')).toBe(
    'Add to the quick cues: Horizontal leaderboard',
  );
});

test('Escape closes the settings of a graphic and gives the keyboard back to the key that opened them', async () => {
  const host = showBoard();
  // Asks for `aria-expanded` as well, since the graphic's name alone could match other keys of the
  // cell.
  const gear = cell(host, 'status').querySelector<HTMLElement>(
    '[aria-label*="Session status"][aria-expanded]',
  );
  press(gear);
  const drawer = host.querySelector('.ob-drawer');
  // The drawer hears Escape only from an element inside it, so the focus has to move there first.
  drawer?.querySelector('button')?.focus();
  expect(drawer?.contains(document.activeElement)).toBe(true);
  await userEvent.keyboard('{Escape}');
  expect(host.querySelector('.ob-drawer')).toBeNull();
  expect(document.activeElement).toBe(gear);
});

test('settings open at their beginning, also when that arrives last', async () => {
  const host = showBoard();
  // Far too low for the drawer, so the host has to scroll and a wrong position shows.
  host.style.cssText = 'height: 150px; overflow: auto';
  press(cell(host, 'bumper').querySelector('.ob-gear'));
  const drawer = host.querySelector('.ob-drawer') as HTMLElement;
  // This text belongs to the adverts panel, which is loaded on demand; once it stands, the late
  // content has arrived.
  await vi.waitFor(() => expect(drawer.textContent).toContain('New advert'));
  // Leaves a frame for scrolling that the late content may set off.
  await new Promise(requestAnimationFrame);
  // Had the board scrolled on to the end of the adverts, the drawer's top edge would lie above the
  // host's.
  expect(drawer.getBoundingClientRect().top).toBeGreaterThan(host.getBoundingClientRect().top);
});
