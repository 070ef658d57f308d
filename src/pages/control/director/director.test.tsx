// What the director does with hand and keys, and what reaches the simulator of it.
import { flushSync } from 'react-dom';
import { beforeEach, expect, test, vi } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { simCapabilities } from '#common/domain/simulators.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { DirectorControls } from './panel/DirectorControls.tsx';
import { DriverTable } from './table/DriverTable.tsx';
import { LiveTimingPanel } from './table/LiveTimingPanel.tsx';

const { session, standings, director } = demoTopicPayload;
/**
 * Numbered from 1: TV1 is 1, Cockpit 2 and Blimp 3, the numbers that the commands below carry as
 * `group`.
 */
const groups = ['TV1', 'Cockpit', 'Blimp'].map((name, index) => ({ num: index + 1, name }));
let sent: string[] = [];

// Storage is emptied because camera keys outlive the component that added them, and would change
// the counts in the next test.
beforeEach(() => {
  localStorage.clear();
  sent = [];
  // Stands in for the simulator's side. Commands are recorded without their path; the request for
  // the camera list is not, so `sent` holds only what somebody pressed. One answer serves both
  // kinds of request.
  vi.stubGlobal('fetch', async (url: string) => {
    const command = url.split('/api/director/')[1];
    if (command !== undefined && command !== 'cameras') sent.push(command);
    return new Response(JSON.stringify({ ok: true, groups }));
  });
  const client = getOverlayHubClient();
  client.injectPayload('session', { ...session, sim: 'iracing', capabilities: simCapabilities.iracing });
  client.injectPayload('standings', standings);
  play({});
});

/**
 * Builds on the demo payload each time, not on the call before: a field that isn't passed falls
 * back to its demo value. Camera group 1 is on air throughout.
 */
function play(replay: Partial<typeof director.replay>) {
  const now = { ...director, camGroupNumber: 1, replay: { ...director.replay, ...replay } };
  // Flushed at once, so the next line of a test can already read the new DOM.
  flushSync(() => getOverlayHubClient().injectPayload('director', now));
}

const all = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)];
/**
 * The words must equal the text, the title or the label as a whole; a part of them finds nothing.
 */
const button = (words: string) =>
  all('button').find((one) => [one.textContent, one.title, one.ariaLabel].includes(words)) ??
  expect.fail(`no button "${words}"`);
const press = (words: string) => flushSync(() => button(words).click());
const heads = () => all('th').map((head) => head.textContent);

/**
 * Answers the second row, which the tests pair with `standings.cars[1]`.
 */
function openTable() {
  show(
    <div style={{ width: 1200 }}>
      <DriverTable label="Field" />
    </div>,
  );
  return all('.lt-row')[1] ?? expect.fail('no cars');
}

test('a double click or Enter brings a car into the picture; Enter after a click is no cut', () => {
  const row = openTable();
  const { carNumber, carIdx } = standings.cars[1] ?? expect.fail('no cars');
  row.dispatchEvent(new MouseEvent('dblclick', { bubbles: true }));
  expect(sent).toEqual([`cam-number?n=${carNumber}&ci=${carIdx}&group=0`]);
  const enter = () => row.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
  // Focus came without a pointer here, as with the Tab key, so Enter cuts to the car.
  row.focus();
  enter();
  expect(sent).toHaveLength(2);
  // The same key after a press of the pointer sends nothing: the count stays at 2.
  row.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
  enter();
  expect(sent).toHaveLength(2);
});

test('a field of one class gives the room of its columns to names', () => {
  openTable();
  const heads = () => all('th').map(({ textContent }) => textContent);
  expect(heads()).toContain('Class');
  // The demo field has several classes; one class for all cars makes the column go while the table
  // stays open.
  const cars = standings.cars.map((car) => ({ ...car, classId: 1 }));
  flushSync(() => getOverlayHubClient().injectPayload('standings', { ...standings, cars }));
  expect(heads()).not.toContain('Class');
});

test('the live timing names the cars that no graphic shows', () => {
  const sceneConfig = mergeSceneConfig(defaultSceneConfig, {
    excludedEntities: { drivers: ['26'], classes: [101] },
  });
  show(<LiveTimingPanel />);
  // Checked before the exclusion arrives, so the match further down can only come from the new
  // scene config.
  expect(document.body.textContent).not.toContain('Kept out');
  flushSync(() => getOverlayHubClient().injectPayload('session', { ...session, sceneConfig }));
  expect(document.body.textContent).toMatch(/Kept out of all graphics: #26(,| and) 1 class/);
});

test("a car's menu offers every camera, a column's menu what can be done with it", async () => {
  const row = openTable();
  // Shift+F10 is the key combination that opens a context menu without a mouse.
  flushSync(() =>
    row.dispatchEvent(new KeyboardEvent('keydown', { key: 'F10', shiftKey: true, bubbles: true })),
  );
  // Polled, since the camera names come with the answer of `fetch`.
  await expect.poll(() => all('[role=menu] button').map((one) => one.textContent)).toContain('Blimp');
  press('Blimp');
  expect(sent[0]).toMatch(/^cam-number\?n=.*&group=3$/);

  // Takes the second heading and passes over the first.
  const [, first = ''] = heads();
  press(first);
  const leftOf = (element: HTMLElement | undefined) => Math.round(element?.getBoundingClientRect().left ?? 0);
  // Compares rounded left edges, so that fractions of a pixel don't matter.
  await expect
    .poll(() => leftOf(all('.ui-menu')[0]), { message: 'at its column' })
    .toBe(leftOf(button(first)));
  // It stands first among the columns that can be moved, so there is nowhere further left.
  expect((button('Move left') as HTMLButtonElement).disabled).toBe(true);
  press('Hide Places gained or lost since the start');
  expect(heads()[1]).toBe('#');
  // A hidden column has no heading of its own to press, so it is brought back from the menu of
  // another one.
  press('Pos');
  press('Places gained or lost since the start');
  expect(heads()[1], 'back in its place').toBe(first);
});

test('replay keys show what plays, and go faster with each press', async () => {
  show(<DirectorControls />);
  await expect.poll(() => all('.ui-cue.air').map((one) => one.textContent)).toEqual(['TV1']);
  press('The picture is live');
  press('Rewind, faster with each press');
  // The speed doubles from what the simulator reports, not from what was last pressed: without
  // this payload the second press would not become -4.
  play({ state: 'playing', speed: -2 });
  press('Rewind, faster with each press');
  // In slow motion the speed is a divisor: 4 means a quarter, ×0.25.
  play({ state: 'playing', speed: 4, slowMotion: true });
  expect(button('Play at ×0.25').ariaPressed).toBe('true');
  // Also has to switch slow motion off, hence `slow=0` beside the speed.
  press('Play at ×1');
  expect(sent).toEqual(['live', 'speed?v=-2', 'speed?v=-4', 'speed?v=1&slow=0']);
});

test('while the picture is behind, the key back to live says how far', () => {
  show(<DirectorControls />);
  // At 60 frames a second these 4500 frames are 75 seconds, shown as 1:15.
  play({ state: 'playing', framesToLive: 75 * 60 });
  // Only the first sentence of the title is compared.
  const words = () => all('.dir-live').map((key) => [key.textContent, key.title.split('.')[0]]);
  expect(words()).toEqual([['Live −1:15', 'The picture is 1:15 behind the race']]);
  play({ state: 'live', framesToLive: 0 });
  expect(words()).toEqual([['Live', expect.stringContaining('Back to live')]]);
});

test('camera keys can be added, and stay', async () => {
  const { update } = show(<DirectorControls />);
  // TV1 and Cockpit have keys from the start; Blimp has to be added.
  await expect.poll(() => all('.ui-cue').length).toBe(2);
  press('Add a camera');
  press('Blimp');
  expect(all('.ui-cue').map((one) => one.textContent)).toEqual(['TV1', 'Cockpit', 'Blimp']);
  // Rendering nothing unmounts the controls. The third key can come back only from what was kept
  // outside the component.
  update(null);
  update(<DirectorControls />);
  expect(all('.ui-cue')).toHaveLength(3);
  press('Blimp');
  expect(sent[0]).toMatch(/^cam-number\?n=.*&group=3&src=operator-angle$/);
});

test('what the simulator lacks is greyed, with the reason', () => {
  const capabilities = simCapabilities['assetto-corsa'];
  // Replaces the session that `beforeEach` injected, before the controls are first drawn.
  getOverlayHubClient().injectPayload('session', { ...session, sim: 'assetto-corsa', capabilities });
  show(<DirectorControls />);
  expect(document.body.textContent).toContain('Assetto Corsa lets no other program move its cameras.');
  // The key stays in place but can't be pressed, and the sentence checked above tells why.
  expect((button('Leader') as HTMLButtonElement).disabled).toBe(true);
});
