// Dialogs that come by themselves: when they do, when they stay away, and what answers them.
import { flushSync } from 'react-dom';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { UpdateStatus } from '#common/domain/bridge/maintenance.ts';
import type { QorBridge } from '#common/domain/bridge/qorBridge.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { listeners } from '#common/lib/listeners.ts';
import { rendered } from '../../../../tests/setup/rendered.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../core/bridge/getBridge.ts';
import { SceneStoreContext } from '../../core/scene/sceneStore.ts';
import { OnAirChangeNotice } from '../../forms/onAir/OnAirChangeNotice.tsx';
import { FirstRunSignIn } from './account/FirstRunSignIn.tsx';
import { StreamTonightSwitch } from './account/StreamTonight.tsx';
import { UpdatePopup } from './update/UpdatePopup.tsx';

beforeEach(() => localStorage.clear());
afterEach(() => replaceBridges(null));

/**
 * Puts in a bridge with nothing but the calls given, so a test decides exactly what the dialogs
 * can ask for. It has to run before the dialog is mounted.
 */
const offer = (qor: Partial<QorBridge>) => replaceBridges({ ...buildBridges([], null), qor });
/**
 * Searched in the whole document, not in the mounted host, so a dialog rendered elsewhere on the
 * page is found too.
 */
const dialog = () => document.querySelector<HTMLElement>('[role=dialog]');
const title = () => dialog()?.querySelector('h2')?.textContent;
const press = (words: string) =>
  flushSync(() => {
    // The whole text has to match, and a missing button throws, so a press can't silently do
    // nothing.
    const found = [...document.querySelectorAll('button')].find((button) => button.textContent === words);
    if (!found) throw new Error(`no button "${words}"`);
    found.click();
  });

test('a version is offered once, never in a session, and again when its install failed', async () => {
  const changes = listeners<UpdateStatus>();
  const installUpdate = vi.fn(async () => {});
  offer({ onUpdateStatus: changes.subscribe, installUpdate });
  show(<UpdatePopup />);
  const status: UpdateStatus = {
    updateAvailable: true,
    version: '2.0',
    inSession: true,
    releaseNotes: '# New',
    mandatory: false,
    downloadState: 'idle',
    canInstall: true,
    publishedAt: 'soon',
  };
  await expect.poll(() => document.readyState).toBe('complete');
  // Every change is laid over the base status, which is in a session. A step that expects an offer
  // therefore has to pass inSession as false each time.
  const tell = (change: Partial<UpdateStatus>) => flushSync(() => changes.emit({ ...status, ...change }));
  tell({});
  expect(title()).toBeUndefined();
  tell({ inSession: false });
  expect(title()).toBe('Version 2.0 is here');
  // The heading from the release notes comes after the dialog's own title, which this selector
  // skips.
  expect(dialog()?.querySelector('h2 ~ * h2')?.textContent).toBe('New');
  press('Install and restart');
  expect(installUpdate).toHaveBeenCalledOnce();
  expect(title()).toBeUndefined();
  // The same version was answered by installing, yet the error brings its dialog back, even with
  // canInstall false.
  tell({ inSession: false, canInstall: false, downloadState: 'error' });
  expect(title()).toBe('Version 2.0 is here');
  press('Later');
  // Later has settled version 2.0, so an ordinary status for it stays quiet, while 2.1 below is a
  // new offer.
  tell({ inSession: false });
  expect(title()).toBeUndefined();
  tell({ inSession: false, version: '2.1' });
  expect(title()).toBe('Version 2.1 is here');
});

test('the first start offers an account, and only then', async () => {
  const markFirstRunLoginSeen = vi.fn(async () => {});
  const session = { loggedIn: false, email: null, userId: null };
  offer({ getSession: async () => ({ ...session, firstRunPending: true }), markFirstRunLoginSeen });
  show(<FirstRunSignIn delayMs={0} />);
  await expect.poll(title).toBe('Create an account');
  await expect.poll(() => document.activeElement?.getAttribute('type')).toBe('email');
  // A press on the backdrop must not close this dialog. Waiting for a render before the check
  // gives a wrong close the time to show.
  dialog()?.parentElement?.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
  await rendered();
  expect(title()).toBe('Create an account');
  // Escape does close it, and counts as having seen the offer.
  dialog()?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
  await expect.poll(title).toBeUndefined();
  expect(markFirstRunLoginSeen).toHaveBeenCalledOnce();

  offer({
    getSession: async () => ({ ...session, loggedIn: true, firstRunPending: true }),
    markFirstRunLoginSeen,
  });
  show(<FirstRunSignIn delayMs={0} />);
  // Someone already signed in gets no dialog, but the first run is still marked as seen: the
  // second call on the same mock. Waiting for it first makes the missing title below mean
  // something.
  await expect.poll(() => markFirstRunLoginSeen.mock.calls.length).toBe(2);
  expect(title()).toBeUndefined();
});

/**
 * Mounts content on a scene that stays as given: patches are collected in sent and never applied,
 * so a test reads what would be changed rather than its effect.
 */
function inScene(patch: ScenePatch, content: React.ReactNode) {
  const config = mergeSceneConfig(defaultSceneConfig, patch);
  const sent: ScenePatch[] = [];
  const store = {
    read: () => config,
    subscribe: () => () => {},
    change: (change: ScenePatch) => sent.push(change) > 0,
  };
  return { sent, ...show(<SceneStoreContext value={store}>{content}</SceneStoreContext>) };
}

test('another league takes the stream at once, or after a question while graphics are on', async () => {
  const switched: string[] = [];
  const leagues = [
    { id: 'a', name: 'A', isLive: true },
    { id: 'b', name: 'B', isLive: false },
  ];
  const open = (patch: ScenePatch, count = 2) =>
    inScene(
      patch,
      <StreamTonightSwitch
        leagues={leagues.slice(0, count)}
        onSwitch={async (id) => switched.push(id) > 0}
        onRefresh={() => switched.push('read again')}
      />,
    ).host;
  // React listens for change events further up the tree, so the event has to bubble; setting the
  // value alone would tell it nothing.
  const choose = (host: HTMLElement, id: string) => {
    const select = host.querySelector('select') as HTMLSelectElement;
    select.value = id;
    flushSync(() => select.dispatchEvent(new Event('change', { bubbles: true })));
  };
  // With a single league there is nothing to switch to, and the control renders nothing.
  expect(open({}, 1).textContent).toBe('');
  choose(open({}), 'b');
  // The order matters: the leagues are read again after the switch, not before it.
  await expect.poll(() => switched).toEqual(['b', 'read again']);
  expect(title()).toBeUndefined();

  // One feature that is on is enough to ask first. The focus then rests on Cancel, so a hasty
  // Enter doesn't switch the show.
  choose(open({ features: { ticker: true } }), 'b');
  expect(title()).toBe('Switch the show to B?');
  await expect.poll(() => document.activeElement?.textContent).toBe('Cancel');
  press('Cancel');
  // Still the two entries from the first switch: cancelling neither switches nor reads again.
  expect(switched).toHaveLength(2);
});

test('a changed roster is told once; what is chosen goes on air over what was overridden', async () => {
  const row = { custId: 7, driver: 'Ana', field: 'team', before: 'Old', after: 'New' } as const;
  const rows = [{ ...row, beforeFrom: 'csv', afterFrom: 'hub' }];
  const dismissOnAirChangeNotice = vi.fn(async () => {});
  const getOnAirChangeNotice = vi.fn(async () => ({ leagueId: 'L', rows }));
  offer({ getOnAirChangeNotice, dismissOnAirChangeNotice });
  // The driver already has an overridden name. The patch expected below must carry it along with
  // the chosen team, or the earlier override would be lost.
  const { sent } = inScene({ onAirOverrides: { 7: { name: 'A.', setAt: '' } } }, <OnAirChangeNotice />);
  await expect.poll(title).toBe('The league’s roster has changed');
  // Choosing the value from before the change makes it an override; Apply then sends the patch and
  // dismisses the notice for league L.
  press('Old');
  press('Apply');
  expect(sent).toMatchObject([{ onAirOverrides: { 7: { name: 'A.', team: 'Old' } } }]);
  expect(dismissOnAirChangeNotice).toHaveBeenCalledWith('L');
  expect(getOnAirChangeNotice).toHaveBeenCalledOnce();
  expect(title()).toBeUndefined();
});
