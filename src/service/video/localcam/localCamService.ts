// The USB cameras of this machine, one for each driver: decides when the page that holds them runs, with which cameras and
// at what quality, and answers the settings.
import type {
  LocalCamDevices,
  LocalCamOffReason,
  LocalCamSnapshots,
  LocalCamStatus,
} from '#common/domain/bridge/video.ts';
import type { CamAssignment, CaptureConstraints, FromCapture } from '#common/domain/localCams.ts';
import { isCameraOn } from '#common/domain/scene/cameras/link.ts';
import { LOCAL_CAMERA_QUALITY } from '#common/domain/scene/scalars.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { OverlayHub } from '../../hub/contracts.ts';
import type { Environment } from '../../lib/environment.ts';
import type { Log } from '../../lib/log.ts';
import { isLoopback } from '../../lib/originGuard.ts';
import { normalizeDevices, normalizeSnapshots } from './cameraAnswers.ts';
import { createCameraSetup } from './cameraSetup.ts';
import {
  type CaptureLink,
  type CaptureWindow,
  type CaptureWindowOptions,
  createCaptureWindow,
} from './captureWindow.ts';
import { RECOVERY_POLL_MS, RECOVERY_WAIT_MS, REFRESH_MS } from './constants.ts';
import { createLocalCamBroker } from './localCamBroker.ts';
import { wait } from './waiters.ts';

export interface LocalCamService {
  status(): LocalCamStatus;
  devices(): Promise<LocalCamDevices>;
  /** A picture of each camera, to tell them apart. */
  snapshots(): Promise<LocalCamSnapshots>;
  /** For cameras that hang. */
  restartCameras(): Promise<LocalCamStatus>;
  /** From the page with the cameras. */
  receive: CaptureWindow['receive'];
  release(why: string): void;
}

export interface LocalCamServiceOptions {
  hub: Pick<OverlayHub, 'setLocalCamPort'> & { readonly meta: { readonly sceneConfig: SceneConfig } };
  env: Pick<Environment, 'bind' | 'originGuard' | 'localCamMembers'>;
  window: Pick<CaptureWindowOptions, 'host' | 'bridge' | 'url'>;
  /** Tells this machine's cameras from those of linked ones, which have the same configuration. */
  machine: string;
  /** The configuration is another machine's, and so are the cameras that name none. */
  isReceiver?: boolean;
  noteFeatureUsed(feature: string): void;
  log: Log;
}

const offWords = {
  lanMode: 'other machines can reach the server',
  originGuardOff: 'pages of other sites can reach the server',
} as const;

export function createLocalCamService(options: LocalCamServiceOptions): LocalCamService {
  const { hub, env, log } = options;
  // The broker keeps the state of each camera and gets the messages that hear does not handle
  // itself.
  const broker = createLocalCamBroker({ log, noteLive: () => options.noteFeatureUsed('local_cams') });
  const off = offReason(env);
  // Ids that are not positive whole numbers are dropped: '12', '0' and 'x' leave just 12. One id
  // left is enough to switch to test mode, where the scene's driver cameras are ignored.
  const testMembers = env.localCamMembers.map(Number).filter((id) => Number.isSafeInteger(id) && id > 0);
  const isTest = testMembers.length > 0;

  let mapping: readonly CamAssignment[] = [];
  let constraints: CaptureConstraints = constraintsOf('standard');
  // Empty until the first refresh has set the constraints, which is how applyConstraints
  // recognises the first call.
  let constraintsKnown = '';
  let link: CaptureLink | null = null;
  let isRestarting = false;
  let needsNewStart = false;
  // Setup and window need each other, so setup gets functions instead of values: window is not yet
  // initialised here and may be used only once the next statement has run.
  const setup = createCameraSetup({ start: () => window.start(), link: () => link });

  const window = createCaptureWindow({
    ...options.window,
    log,
    // A new page knows nothing, so it is sent the whole config at once. The link must be stored
    // first because sendConfig reads it. With null, the broker and the setup learn that the page
    // is gone.
    onLink(next) {
      link = next;
      broker.attachCapture(next);
      if (next) sendConfig();
      if (isTest) next?.send({ t: 'enumerate' });
      setup.onLink(next);
    },
    onMessage: hear,
    wanted: () => isTest || mapping.length > 0 || setup.isOn(),
  });

  // Does nothing without a link. No change is lost by that, since onLink sends the current mapping
  // and constraints when a page connects.
  const sendConfig = () => link?.send({ t: 'config', cameras: mapping, constraints });

  function hear(message: FromCapture) {
    switch (message.t) {
      case 'devices': {
        const devices = normalizeDevices(message.devices);
        setup.onDevices(devices);
        if (isTest) {
          // Members and devices are paired by position: with members 12 and 15 and three devices,
          // the first goes to 12, the second to 15 and the third stays unused.
          applyMapping(
            devices
              .slice(0, testMembers.length)
              .map((device, i) => ({ custId: testMembers[i] ?? 0, ...device })),
          );
        }
        break;
      }
      case 'snapshots':
        setup.onShots(message.requestId, normalizeSnapshots(message.shots));
        break;
      case 'log':
        log[message.level](`[localcam] capture: ${message.msg}`, { data: message.data });
        break;
      default:
        broker.onCaptureMessage(message);
    }
  }

  // Runs at the start and then every REFRESH_MS. Constraints go first, so a page started by the
  // mapping gets the current quality in its first config.
  function refresh() {
    const { localCamCapture, driverCams } = hub.meta.sceneConfig;
    applyConstraints(constraintsOf(localCamCapture));
    if (!isTest) {
      applyMapping(
        Object.entries(driverCams ?? {}).flatMap(([custId, { source, local }]) =>
          source === 'local' && local && isCameraOn(options, local)
            ? [{ custId: Number(custId), deviceId: local.deviceId, label: local.label }]
            : [],
        ),
      );
      return;
    }
    // In test mode the mapping comes from the page's own device list, so the page has to run
    // before there is any camera.
    window.start();
    if (mapping.length === 0) broker.setDisabled('noCameras');
  }

  function applyMapping(next: readonly CamAssignment[]) {
    // Each refresh builds a new array, so contents are compared, not references. Without this the
    // page would get a config at every refresh.
    const isChanged = JSON.stringify(next) !== JSON.stringify(mapping);
    // Must be set before the calls below, as sendConfig and the window's wanted check both read
    // it.
    mapping = next;
    if (isChanged) broker.setMapping(mapping);
    if (mapping.length > 0) {
      if (isChanged) sendConfig();
      broker.setDisabled(null);
      window.start();
      return;
    }
    broker.setDisabled('noCameras');
    if (isTest) return;
    // An open settings view keeps the page alive after the last driver camera is gone.
    if (!setup.isOn()) window.stop();
    // The page stays for the settings, but lets go of what it held.
    else if (isChanged) sendConfig();
  }

  function applyConstraints(next: CaptureConstraints) {
    const { width, height, frameRate } = next;
    // For example 1280x720@30. The same text as last time means there is nothing to send.
    const known = `${width}x${height}@${frameRate}`;
    if (known === constraintsKnown) return;
    const isFirst = constraintsKnown === '';
    constraintsKnown = known;
    constraints = next;
    if (isFirst || !link) return;
    // The order matters: the config has to arrive before the cameras are closed and reopened, or
    // they would open with the old constraints.
    sendConfig();
    link.send({ t: 'stopAll' });
    link.send({ t: 'reopenAll' });
  }

  async function devices(): Promise<LocalCamDevices> {
    // Answered before setup is asked, because asking would start the page.
    if (off) return { state: off, devices: [] };
    const list = await setup.devices();
    return list ? { state: 'ok', devices: list } : { state: 'unavailable', devices: [] };
  }

  async function snapshots(): Promise<LocalCamSnapshots> {
    if (off) return { state: off, shots: [] };
    const shots = await setup.snapshots();
    return shots ? { state: 'ok', shots } : { state: 'unavailable', shots: [] };
  }

  function status(): LocalCamStatus {
    return {
      machine: options.machine,
      ...(options.isReceiver && { isReceiver: true }),
      diagnostics: broker.diagnostics(off ?? (window.isRunning ? 'running' : 'off')),
      ...(needsNewStart && { restartHint: 'restartQor' as const }),
      ...(off && { off }),
    };
  }

  // Polls until no camera is opening or RECOVERY_WAIT_MS is over. True means none is still opening
  // and none is offline as busy; a camera offline for another reason does not count against it,
  // and with no cameras it is true at once.
  async function camerasBack(): Promise<boolean> {
    const until = Date.now() + RECOVERY_WAIT_MS;
    for (;;) {
      const { cameras } = broker.diagnostics('running');
      const isOpening = cameras.some(({ state }) => state === 'opening');
      if (!isOpening || Date.now() >= until) {
        return !isOpening && !cameras.some(({ state, reason }) => state === 'offline' && reason === 'busy');
      }
      await wait(RECOVERY_POLL_MS);
    }
  }

  async function restartCameras(): Promise<LocalCamStatus> {
    // A second call during a restart returns the present status instead of waiting for the first
    // to end.
    if (!window.isRunning || isRestarting) return status();
    isRestarting = true;
    needsNewStart = false;
    try {
      const killedVideoCapture = await window.restartVideoCapture();
      let recreatedWindow = false;
      // Goes up in steps: first the video capture restart, then a new page, and if cameras are
      // still busy after that, the hint to restart the program.
      if (!(await camerasBack())) {
        log.warn(
          '[localcam] cameras still busy after the Video Capture restart; recreating the capture window',
        );
        recreatedWindow = true;
        window.recreate();
        needsNewStart = !(await camerasBack());
      }
      // Noted before status() is read, so the returned diagnostics already include this restart.
      broker.noteRestart({ at: new Date().toISOString(), killedVideoCapture, recreatedWindow });
      return status();
    } finally {
      // Also reset after an error; otherwise each later restart would be turned away.
      isRestarting = false;
    }
  }

  let timer: NodeJS.Timeout | null = null;
  // Set even when the cameras are off, so the hub has a broker that can give the reason.
  hub.setLocalCamPort(broker);
  if (off) {
    broker.setDisabled(off);
    log.info(`[localcam] off: ${offWords[off]}`);
  } else {
    refresh();
    timer = setInterval(refresh, REFRESH_MS);
    // The interval alone does not keep the Node process alive.
    timer.unref();
  }

  return {
    status,
    devices,
    snapshots,
    restartCameras,
    receive: window.receive,
    // The timer stops first, since a later refresh would ask the retired window to start again.
    release(why) {
      if (timer) clearInterval(timer);
      window.retire(why);
      hub.setLocalCamPort(null);
    },
  };
}

/** Pictures of people at home must not reach other machines or sites: a guard that only reports lets them in. */
function offReason({
  bind,
  originGuard,
}: LocalCamServiceOptions['env']): Exclude<LocalCamOffReason, 'noCameras'> | null {
  if (!isLoopback(bind) && bind !== 'localhost') return 'lanMode';
  return originGuard === 'block' ? null : 'originGuardOff';
}

function constraintsOf(quality: SceneConfig['localCamCapture']): CaptureConstraints {
  const { width, height, fps, bitsPerSec } = LOCAL_CAMERA_QUALITY[quality];
  return { width, height, frameRate: fps, maxBitrate: bitsPerSec };
}
