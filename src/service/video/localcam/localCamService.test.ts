/*
 * Runs the real service against a fake hub, host and bridge, with fake timers in place of waiting.
 * The fake page answers what the service publishes, and its flags make it crash, stay silent or
 * fail to open. A test changes the scene, lets one refresh pass, then looks at the messages the
 * page heard, at how often it was opened and at what the service answers.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { WindowInit } from '#common/domain/bridge/windowInit.ts';
import type { FromCapture, ToCapture } from '#common/domain/localCams.ts';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { listeners } from '#common/lib/listeners.ts';
import type { HiddenPage } from '../../shell/host/desktopHost.ts';
import { LINK_WAIT_MS, LOAD_RETRY_MS, RECREATE_MS, REFRESH_MS, SETUP_HOLD_MS } from './constants.ts';
import { createLocalCamService, type LocalCamServiceOptions } from './localCamService.ts';

// Vitest runs the function returned here after each test, so real timers come back even when a
// test fails.
beforeEach(() => {
  vi.useFakeTimers();
  return () => vi.useRealTimers();
});

const quiet = { debug() {}, info() {}, warn() {}, error() {} };
const usb = (deviceId: string) => ({
  streamId: '',
  source: 'local' as const,
  local: { deviceId, label: deviceId },
});
const shot = { deviceId: 'usb-1', label: 'Left', image: 'data:image/jpeg;base64,AAAA' };

/** The service with a page that holds the cameras, as far as the service sees it. */
function start(env: Partial<LocalCamServiceOptions['env']> = {}, isReceiver = false) {
  // Everything the service published to the page, in order, until said() empties it.
  const heard: ToCapture[] = [];
  const page = {
    crashed: listeners<void>(),
    closed: listeners<void>(),
    isOpen: false,
    opened: 0,
    canOpen: true,
    isSilent: false,
  };
  const meta: { sceneConfig: SceneConfig } = { sceneConfig: defaultSceneConfig };
  // The key that admit received last. say passes it along with each message, as the real page
  // would, so a message after a reopening carries the new page's key.
  let key = '';
  const say = (message: FromCapture | object) => service.receive(key, message);
  const hiddenPage = {
    onCrashed: page.crashed.subscribe,
    onClosed: page.closed.subscribe,
    close: async () => {
      page.isOpen = false;
    },
  } as unknown as HiddenPage;

  const service = createLocalCamService({
    hub: { meta, setLocalCamPort() {} },
    env: { bind: '127.0.0.1', originGuard: 'block', localCamMembers: [], ...env },
    machine: 'here',
    isReceiver,
    noteFeatureUsed() {},
    log: quiet,
    window: {
      url: '',
      host: {
        endVideoCapture: async () => true,
        async openHidden() {
          // Attempts are counted before the failure below, so opened also includes those that
          // found no browser.
          page.opened += 1;
          if (!page.canOpen) throw new Error('no browser');
          page.isOpen = true;
          // The microtask runs before a caller that awaits openHidden continues, so ready arrives
          // while the opening is still being finished.
          queueMicrotask(() =>
            say({ t: 'ready', iceMode: 'loopback', iceSelfTest: 'passed', frameMonitor: 'processor' }),
          );
          return hiddenPage;
        },
      },
      bridge: {
        admit(caller) {
          key = caller.key;
          return { token: key } as WindowInit;
        },
        dismiss() {},
        publish(_event, message) {
          heard.push(message as ToCapture);
          // The answer is given inside publish, so the service hears it before its own send has
          // returned.
          answer(message as ToCapture);
          return true;
        },
      },
    },
  });
  function answer(message: ToCapture) {
    if (page.isSilent) return;
    if (message.t === 'enumerate') say({ t: 'devices', devices: [{ deviceId: 'usb-1', label: 'Left' }] });
    if (message.t === 'snapshot') {
      // Three entries that are not proper shots: the first keeps its id and label but loses the
      // web address and the reason, the other two vanish. Hence two shots in the expected answer,
      // the second with a null image.
      const strange = [
        { ...shot, image: 'https://example.org/a.jpg', reason: 'x' },
        { label: 'no id' },
        null,
      ];
      say({ t: 'snapshots', requestId: message.requestId, shots: [shot, ...strange] });
    }
  }
  // The service polls the scene config, so a change counts only after a refresh. Advancing by
  // exactly REFRESH_MS fires that interval once.
  const setScene = async (patch: Partial<SceneConfig>) => {
    meta.sceneConfig = { ...meta.sceneConfig, ...patch };
    await vi.advanceTimersByTimeAsync(REFRESH_MS);
  };
  const said = () => heard.splice(0).map(({ t }) => t);
  return { service, page, heard, said, setScene, say };
}

test('the cameras are open only while drivers have some, or the settings ask', async () => {
  const { service, page, heard, said, setScene } = start();
  await setScene({});
  expect(page.opened).toBe(0);
  await setScene({
    driverCams: { 7: usb('usb-1'), 8: { ...usb('usb-2'), source: undefined, streamId: 'x' } },
  });
  // Exactly one config: driver 8 has no local source and is left out, and the mapping set before
  // the page was up is sent when the link arrives, not twice.
  expect(heard).toEqual([
    expect.objectContaining({ cameras: [{ custId: 7, deviceId: 'usb-1', label: 'usb-1' }] }),
  ]);
  said();

  // A new quality sends three messages. The second, empty change adds none, because the
  // constraints are the same as at the refresh before.
  await setScene({ localCamCapture: 'high' });
  await setScene({});
  expect(said()).toEqual(['config', 'stopAll', 'reopenAll']);

  // Without drivers the page closes at the next refresh. Asking for devices then opens it again
  // for the settings and holds it for SETUP_HOLD_MS.
  await setScene({ driverCams: {} });
  expect(page.isOpen).toBe(false);
  expect(await service.devices()).toEqual({ state: 'ok', devices: [{ deviceId: 'usb-1', label: 'Left' }] });
  await vi.advanceTimersByTimeAsync(SETUP_HOLD_MS - REFRESH_MS);
  expect(page.isOpen).toBe(true);
  // This goes one refresh beyond the end of the hold, since it is a refresh that finds the page no
  // longer wanted and stops it.
  await vi.advanceTimersByTimeAsync(2 * REFRESH_MS);
  expect(page.isOpen).toBe(false);
});

test('pictures of cameras reach the settings without what is no picture', async () => {
  const { service } = start();
  expect(await service.snapshots()).toEqual({
    state: 'ok',
    shots: [shot, { ...shot, image: null }],
  });
});

test('who waits for pictures hears at once that the page with the cameras has died', async () => {
  const { service, page, setScene } = start();
  await setScene({ driverCams: { 7: usb('usb-1') } });
  // A silent page never answers, so the two requests are still pending when the crash comes.
  page.isSilent = true;
  const answers = Promise.all([service.devices(), service.snapshots()]);
  await vi.advanceTimersByTimeAsync(10);
  page.crashed.emit();
  page.canOpen = false;
  await vi.advanceTimersByTimeAsync(10);
  expect((await answers).map(({ state }) => state)).toEqual(['unavailable', 'unavailable']);
});

test('a page that died comes back while it is wanted, and one that never opens is answered for', async () => {
  const { service, page, setScene } = start();
  await setScene({ driverCams: { 7: usb('usb-1') } });
  // Between the crash and the new page the window does not run, which the status shows as off
  // until RECREATE_MS has passed.
  page.crashed.emit();
  expect(service.status().diagnostics.service).toBe('off');
  await vi.advanceTimersByTimeAsync(RECREATE_MS);
  expect([page.opened, service.status().diagnostics.service]).toEqual([2, 'running']);

  // The third opening fails. A request made now waits LINK_WAIT_MS for a link and then gets
  // unavailable; it must not cause a further attempt, so opened stays at 3 until LOAD_RETRY_MS
  // brings the fourth.
  page.canOpen = false;
  page.closed.emit();
  await vi.advanceTimersByTimeAsync(RECREATE_MS);
  const answer = service.devices();
  await vi.advanceTimersByTimeAsync(LINK_WAIT_MS);
  expect(await answer).toEqual({ state: 'unavailable', devices: [] });
  // Each attempt starts a browser.
  expect(page.opened).toBe(3);
  await vi.advanceTimersByTimeAsync(LOAD_RETRY_MS);
  expect(page.opened).toBe(4);
  // After release no retry may follow, even though the page could open again and two retry periods
  // go by.
  service.release('test');
  page.canOpen = true;
  await vi.advanceTimersByTimeAsync(2 * LOAD_RETRY_MS);
  expect(page.opened).toBe(4);
});

test('cameras that hang are given up only after a new page could not open them either', async () => {
  const { service, page, setScene, say } = start();
  await setScene({ driverCams: { 7: usb('usb-1') } });
  const camera = (state: string, reason?: string) =>
    say({ t: 'camera', camera: { deviceId: 'usb-1', custId: 7, state, reason } });
  // The restart polls with timers, so its promise is kept and awaited only after 30 seconds of
  // fake time; awaiting it first would hang.
  const restart = async () => {
    const status = service.restartCameras();
    await vi.advanceTimersByTimeAsync(30_000);
    return status;
  };
  // A live camera counts as back at once, so the restart ends without a new page.
  camera('live');
  expect((await restart()).restartHint).toBeUndefined();
  expect(page.opened).toBe(1);
  // The fake page never reports a camera by itself, so nothing turns live after the new page opens
  // either. Both checks fail, which gives the second opening and the hint.
  camera('offline', 'busy');
  expect(await restart()).toMatchObject({
    restartHint: 'restartQor',
    diagnostics: { lastRestart: { killedVideoCapture: true, recreatedWindow: true } },
  });
  expect(page.opened).toBe(2);
});

test.each([
  ['lanMode', { bind: '0.0.0.0' }],
  ['originGuardOff', { originGuard: 'off' }],
  // It lets pages of other sites in all the same.
  ['originGuardOff', { originGuard: 'report' }],
] as const)('%s: no camera is ever opened', async (off, env) => {
  const { service, page, setScene } = start(env);
  await setScene({ driverCams: { 7: usb('usb-1') } });
  expect(await service.devices()).toEqual({ state: off, devices: [] });
  expect(await service.snapshots()).toEqual({ state: off, shots: [] });
  // The window never ran, so the restart returns the plain status without touching a process or
  // page.
  expect((await service.restartCameras()).off).toBe(off);
  expect(page.opened).toBe(0);
});

test.each([
  ['the one that reads the simulator', false, ['mine', 'unnamed']],
  ['one that shows its race', true, ['mine']],
])('of linked machines %s opens the cameras that are plugged in there', async (_which, isReceiver, own) => {
  const { heard, setScene } = start({}, isReceiver);
  const at = (deviceId: string, machine: string) => {
    const camera = usb(deviceId);
    return { ...camera, local: { ...camera.local, machine } };
  };
  // Camera 8 names another machine and is dropped in both cases. Camera 9 names none, so it
  // belongs to the machine that owns the configuration, which a receiver is not.
  await setScene({ driverCams: { 7: at('mine', 'here'), 8: at('theirs', 'there'), 9: usb('unnamed') } });
  const opened = heard.flatMap((message) => (message.t === 'config' ? [message.cameras] : [])).at(-1);
  expect(opened?.map(({ deviceId }) => deviceId)).toEqual(own);
});
