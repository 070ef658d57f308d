/*
 * Drives one running show from the operator's desk and checks what reaches the program page, first
 * by mouse, then by keyboard, and last across a restart. The tests share the show and its state,
 * so their order matters: the keyboard test starts with the tower, card and battle graphic that
 * the mouse test left on air. Most steps go through cut, which starts watching the picture, runs
 * the action and measures the time between the two. That is why actions are passed as functions
 * and not run in place.
 */
import { execFileSync, spawnSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import sharp from 'sharp';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { openDisplay } from '../lib/openDisplay.ts';
import { openShow, type Show } from './openShow.ts';

/**
 * Has to be known before the suite is declared, because skipIf decides at that moment.
 */
const display = await openDisplay();
/** Whether keys can be pressed that the whole machine hears. */
const hasSystemKeys = !spawnSync('xdotool', ['version']).error;

const tower = '[data-overlay=leaderboard]';
const card = '[data-overlay=driver-card]';
const battle = '[data-overlay=battle]';
const grid = '[data-overlay=grid]';
/** The car in the picture. */
const followed = `${tower} .is-followed`;

/** For a machine that has much else to do. */
const slow = { timeout: 15_000 };

describe.skipIf(display.missing || process.platform === 'win32')('a show', () => {
  const profileDir = mkdtempSync(join(tmpdir(), 'qor-show-profile-'));
  let show: Show;
  // Reads show at each call, so it goes on working after the restart test has put a new show in
  // its place.
  const button = (name: string) => show.desk.getByRole('button', { name, exact: true });

  beforeAll(async () => {
    // Without xdotool the key is not bound for the whole machine, and the keyboard test presses it
    // in the desk's page instead.
    const f8 = { code: 'F8', label: 'F8', global: hasSystemKeys };
    const sceneConfig = { hotkeyBindings: { 'overlay.toggle.leaderboard': f8 } };
    show = await openShow({ profileDir, settings: { sceneConfig } });
  });
  afterAll(async () => {
    // If openShow failed, show is still undefined; the question mark lets the display and the
    // folder be cleaned up all the same.
    await show?.close();
    display.close();
    rmSync(profileDir, { recursive: true, force: true, maxRetries: 5 });
  });

  test('reaches OBS with one file: the graphics alone, on clear ground', async () => {
    const { desk, air, cut } = show;
    await cut(() => button('Leaderboard').click(), tower, 'Race');
    await desk.getByRole('button', { name: 'Show them in OBS' }).click();
    // Waiting for the download begins before the click, so the event can't pass unheard.
    const [download] = await Promise.all([
      desk.waitForEvent('download'),
      desk.getByRole('button', { name: 'Download the scene' }).click(),
    ]);
    const { sources, current_scene } = JSON.parse(readFileSync(await download.path(), 'utf8'));
    const [scene, graphics] = sources;
    const [item] = scene.settings.items;
    // The file has to hang together: the current scene is the first source, and its first item
    // points by uuid to the second, the browser source.
    expect([scene.name, graphics.id, graphics.uuid]).toEqual([
      current_scene,
      'browser_source',
      item.source_uuid,
    ]);

    const { url, width, height, css } = graphics.settings;
    // Opens the address from the file in a page of exactly the size that the file gives, as the
    // scene would.
    const source = await air.context().browser()?.newPage({ viewport: { width, height } });
    if (!source) throw new Error('no browser to stand for OBS');
    await source.goto(url);
    await source.addStyleTag({ content: css });
    await source.locator(tower, { hasText: 'Race' }).waitFor();
    // A page that opens shows nothing until it has all.
    await source.locator('body:not(.program-opens)').waitFor();
    // Leaves out the white ground that a browser puts behind a page; otherwise no pixel would be
    // clear.
    const picture = sharp(await source.screenshot({ omitBackground: true }));
    // Cuts out one pixel as raw red, green, blue and alpha; index 3 is alpha, and 0 means fully
    // clear. The clone keeps one cut from changing the picture for the next.
    const isClear = async (left: number, top: number) =>
      (await picture.clone().extract({ left, top, width: 1, height: 1 }).raw().toBuffer())[3] === 0;
    expect(await picture.metadata()).toMatchObject({ width: 1920, height: 1080 });
    // The point near the top left lies on the tower; the middle of the picture and its top right
    // corner have to be clear.
    expect([await isClear(100, 60), await isClear(960, 540), await isClear(1919, 0)]).toEqual([
      false,
      true,
      true,
    ]);
    await source.close();
    // The button is a toggle: the next test expects its first press to bring the tower on air.
    await cut(() => button('Leaderboard').click(), tower, null);
  });

  test('is run by hand: viewers see each step at once, and the desk says what they see', async () => {
    const { desk, air, cut } = show;
    const press = (name: string) => () => button(name).click();
    const says = (name: string, state: string) =>
      expect.poll(() => button(name).getAttribute('aria-description'), slow).toBe(state);
    await cut(press('Leaderboard'), tower, 'Race');
    await says('Leaderboard', 'On air');
    await cut(press('Driver card'), card, 'Aled Abernoth');
    // Pressed without a check of its own; the battle graphic is awaited below, once the followed
    // car has changed.
    await press('Battle graphic')();
    await cut(() => desk.getByRole('row', { name: /Pio Lindmoor/ }).dblclick(), followed, 'Pio Lindmoor');
    await air.locator(battle, { hasText: 'Pio Lindmoor' }).waitFor();
    await desk.getByRole('tab', { name: 'Director', exact: true }).click();
    // A replay takes the battle graphic off air while the desk says Ready, and going live brings
    // it back without another press.
    await cut(press('Replay'), battle, null);
    await says('Battle graphic', 'Ready');
    const transport = desk.getByRole('toolbar', { name: 'Replay controls' });
    await cut(() => transport.getByRole('button', { name: 'Live' }).click(), battle, 'Pio Lindmoor');
    await press('Choose the session: Starting grid')();
    await cut(() => desk.getByRole('menuitemradio', { name: /QUALIFY/ }).click(), grid, 'Starting grid');
    await says('Leaderboard', 'Ready');
    // Pressing the grid's button again takes the grid off, and the tower returns by itself.
    await cut(press('Starting grid'), tower, 'Race');
  });

  test('is run by the keyboard alone, also while another program has it', async () => {
    const { desk, air, cut } = show;
    const key = (chord: string) => () => desk.keyboard.press(chord);
    // Both kinds fit cut: tapSystemKey returns its own time, while a key pressed in the page
    // returns nothing and cut reads the time that the desk noted.
    const systemKey = hasSystemKeys ? tapSystemKey : key;
    await cut(systemKey('F8'), tower, null);
    await cut(systemKey('F8'), tower, 'Race');
    await go('F6', 'Starting grid');
    await go('ArrowLeft', 'Driver card');
    await cut(key('Enter'), card, null);
    await cut(key('Enter'), card, 'Pio Lindmoor');
    await go('F6', 'Live');
    await go('Shift+Tab', 'Pio Lindmoor');
    await go('ArrowDown', 'Ivo Jorvald');
    // Enter on the focused row does what the double-click did in the test before: the picture
    // follows that driver.
    await cut(key('Enter'), followed, 'Ivo Jorvald');
    await air.locator(battle, { hasText: 'Ivo Jorvald' }).waitFor();
    await cut(key('Shift+Digit0'), battle, null);
    await cut(key('Shift+Minus'), battle, 'Ivo Jorvald');
    await go('F6', 'Driver card');
    await go('ArrowRight', 'Choose the session: Starting grid');
    await key('Enter')();
    await go('ArrowDown', 'QUALIFY');
    await cut(key('Enter'), grid, 'Starting grid');
    await go('ArrowLeft', 'Starting grid');
    await cut(key('Enter'), tower, 'Race');
    await go('F6', 'On air');
    await go('Tab', 'OBS 1 source');
    await key('Enter')();
    await expect
      .poll(() => desk.evaluate(readFocus), slow)
      .toMatchObject({ name: expect.stringMatching(/^Copy/) });
    // Enter moved the focus to a control whose name starts with Copy; Escape has to give it back
    // to the button it came from.
    await key('Escape')();
    await expect.poll(() => desk.evaluate(readFocus), slow).toMatchObject({ name: 'OBS 1 source' });
  });

  test('names every control', async () => {
    const { desk } = show;
    for (const view of ['Preview', 'Timing', 'Overlays', 'Live']) {
      await desk.getByRole('navigation').getByRole('button', { name: view, exact: true }).click();
      await desk.getByRole('main').getByRole('button').first().waitFor();
      // The snapshot writes a named control as - button "Save". The pattern finds those without a
      // quoted name after the role, and match gives null when there are none.
      const controls = await desk.locator('body').ariaSnapshot();
      expect(
        controls.match(/^.*- (button|tab|combobox|textbox|checkbox|spinbutton|link)\b(?! ").*$/gm),
      ).toBeNull();
    }
  });

  test('keeps its panels where the operator put them, also over a restart', {
    timeout: 120_000,
  }, async () => {
    const act = async (panel: string, action: string) => {
      await show.desk.getByRole('tab', { name: panel, exact: true }).click();
      // Panel groups have their own actions button, so the search is narrowed to the group that
      // holds this tab.
      const group = show.desk.locator('.dv-groupview', {
        has: show.desk.getByRole('tab', { name: panel, exact: true }),
      });
      await group.getByRole('button', { name: 'Panel actions' }).click();
      await show.desk.getByRole('menuitem', { name: action, exact: true }).click();
    };
    /** Which of these panels stand together. */
    const places = () =>
      show.desk.locator('.dv-groupview').evaluateAll((groups) =>
        groups.flatMap((group) => {
          const tabs = [...group.querySelectorAll('[role=tab]')].map((tab) => tab.ariaLabel ?? '');
          const ours = tabs
            .filter((name) => /^(Live Timing|Endurance|Director|Overlays)$/.test(name))
            .join(' + ');
          // A group with Director and Overlays gives "Director + Overlays", with ", floating"
          // added inside a resize container. A group with none of the four gives an empty list,
          // which flatMap drops.
          return ours && group.closest('.dv-resize-container') ? `${ours}, floating` : ours || [];
        }),
      );
    await act('Overlays', 'Own window');
    await act('Endurance', 'Float');
    await act('Director', 'Live Timing');
    // Overlays is missing here because it has moved to a window of its own, outside the desk's
    // page.
    const after = ['Live Timing + Director', 'Endurance, floating'];
    await expect.poll(places, slow).toEqual(after);
    const board = await show.window('/panel/overlays');
    await board.getByRole('button', { name: /^Leaderboard/ }).waitFor();

    await show.close();
    // The port stays the same because localStorage belongs to an origin, and the port is part of
    // that. The new show goes into the shared variable, so button, go and afterAll use it too.
    show = await openShow({ profileDir, port: show.port });
    await expect.poll(places, slow).toEqual(after);
    // Needs no expect: window rejects if the panel's window doesn't come back in time.
    await show.window('/panel/overlays');

    // Stores a layout that parses as JSON but has a number for its root; after the reload the desk
    // has to stand in its default order.
    await show.desk.evaluate(() => localStorage.setItem('qor.dock.layout.v8', '{"grid":{"root":7}}'));
    await show.desk.reload();
    await expect.poll(places, slow).toEqual(['Live Timing', 'Director + Overlays']);
  });

  /** Presses a key until the control has the focus: some are named only once viewers see a change. Each stop shows its focus. */
  async function go(key: string, name: string): Promise<void> {
    // Bounded by time and not by a count of presses, since the wanted name may appear only after
    // several rounds.
    for (const until = Date.now() + slow.timeout; Date.now() < until; ) {
      await show.desk.keyboard.press(key);
      const focus = await show.desk.evaluate(readFocus);
      expect(focus, `after ${key}`).toMatchObject({ isShown: true });
      if (focus.name?.includes(name)) return;
    }
    throw new Error(`${key} doesn't lead to ${name}`);
  }
});

/** Tells when, in ms. */
const tapSystemKey = (name: string) => async () => {
  // Taken before the tool starts, so its starting time counts towards the measured delay.
  const at = Date.now();
  execFileSync('xdotool', ['key', name]);
  return at;
};

/** Runs in the desk. */
function readFocus() {
  const focused = document.activeElement as HTMLElement;
  // The ring may be drawn on the focused element, on its parent or on something inside it.
  const around = [focused, focused.parentElement as HTMLElement, ...focused.querySelectorAll('*')];
  const rings = around.map((element) => getComputedStyle(element));
  // An outline counts only if it has a style and a visible color: rgba(0, 0, 0, 0) ends with ",
  // 0)" and is left out.
  return {
    name: focused.ariaLabel ?? focused.textContent,
    isShown: rings.some(
      ({ outlineStyle, outlineColor }) => outlineStyle !== 'none' && !outlineColor.endsWith(', 0)'),
    ),
  };
}
