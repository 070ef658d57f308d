// Panels that show the field: what a press on a car sends.
import { flushSync } from 'react-dom';
import { beforeEach, expect, test, vi } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { useCameraGroups } from '../../core/cameras/cameraGroups.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { CameraPanel } from '../camera/CameraPanel.tsx';
import { DriverGridPanel } from '../driver-grid/DriverGridPanel.tsx';
import { TrackMapPanel } from './TrackMapPanel.tsx';

const { session, standings, director } = demoTopicPayload;
/**
 * The default throws when the demo field has fewer than two cars, and so also takes undefined out
 * of the type.
 */
const [, second = expect.fail('no cars')] = standings.cars;
/**
 * What the panels sent in the running test, in order, without the path before the command.
 */
let sent: string[] = [];

beforeEach(() => {
  localStorage.clear();
  sent = [];
  // Answers for the service. Asking for the cameras is no command and isn't recorded; one body
  // does for both kinds of request.
  vi.stubGlobal('fetch', async (url: string) => {
    // "/api/director/focus-number?n=12&ci=3" leaves "focus-number?n=12&ci=3"; an address without
    // that path gives undefined.
    const command = url.split('/api/director/')[1];
    if (command !== undefined && command !== 'cameras') sent.push(command);
    return new Response(JSON.stringify({ ok: true, groups: [{ num: 4, name: 'TV1' }] }));
  });
  // The client outlives a test, so the payloads are put back each time; the last test, for one,
  // changes the director's.
  const client = getOverlayHubClient();
  client.injectPayload('session', { ...session, cornerOverrides: null });
  client.injectPayload('standings', standings);
  client.injectPayload('director', director);
});

/**
 * Waits for the element, and fails the test if it hasn't come within two seconds.
 */
const find = (selector: string) =>
  vi.waitUntil(() => document.querySelector<HTMLElement>(selector), { timeout: 2000 });
/** The page keeps the cameras it heard of last, also those of an earlier test, until the service has answered. */
async function hearOfCameras() {
  // The numbers become the text of the attribute, so "4" matches only once the stubbed group is
  // the whole list.
  const Cameras = () => <i data-cameras={useCameraGroups().map(({ num }) => num)} />;
  show(<Cameras />);
  await find('[data-cameras="4"]');
}
/**
 * Events must bubble, as React listens at the root. `flushSync` has the updates applied before the
 * next line looks at the page.
 */
const press = (element: Element, type = 'click') =>
  flushSync(() => element.dispatchEvent(new MouseEvent(type, { bubbles: true, cancelable: true })));

test('a press on the map or on a tile brings the car into the picture, also by the keyboard', async () => {
  show(<TrackMapPanel />);
  // The space after the number keeps "#1" from matching "#12".
  const dot = await find(`.tm-car[aria-label*="#${second.carNumber} "]`);
  press(dot);
  flushSync(() => dot.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true })));
  show(<DriverGridPanel />);
  press(await find(`.dg-tile[title*="#${second.carNumber} "]`));
  // Three equal commands: the click and Enter on the dot, then the click on the tile.
  expect(sent).toEqual(Array(3).fill(`focus-number?n=${second.carNumber}&ci=${second.carIdx}`));
});

test("a tile's menu cuts to the car with a camera of its own choice", async () => {
  await hearOfCameras();
  show(<DriverGridPanel />);
  press(await find(`.dg-tile[title*="#${second.carNumber} "]`), 'contextmenu');
  press(await find('[role=menu] button'));
  expect(sent).toEqual([`cam-number?n=${second.carNumber}&ci=${second.carIdx}&group=4`]);
});

test('without a car in the picture a camera shows the leader', async () => {
  await hearOfCameras();
  // Replaces the payload from the setup before the panel is shown, so it starts without a car in
  // the picture.
  getOverlayHubClient().injectPayload('director', { ...director, focusedCarIdx: null });
  show(<CameraPanel />);
  press(await find('.cam-groups button'));
  expect(sent).toEqual(['cam-position?p=-2&group=4&src=operator-angle']);
});
