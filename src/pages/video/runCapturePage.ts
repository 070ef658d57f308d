// Holds the cameras of this machine and sends their pictures to the pages that show them, as the service says.
import type { QorLocalCam } from '#common/domain/bridge/video.ts';
import type { CamDevice, CaptureConstraints, FromCapture, ToCapture } from '#common/domain/localCams.ts';
import { LOCAL_CAMERA_QUALITY } from '#common/domain/scene/scalars.ts';
import { createCameraPool } from './cameraPool.ts';
import { STATS_MS } from './constants.ts';
import { monitorFrames } from './monitorFrames.ts';
import { createOpenQueue } from './openQueue.ts';
import { createSlotSenders } from './slotSenders.ts';
import { takeSnapshots } from './takeSnapshots.ts';
import { testLoopback } from './testLoopback.ts';
import { canReadFrames } from './trackFrames.ts';

const { width, height, fps, bitsPerSec } = LOCAL_CAMERA_QUALITY.standard;

/** The answer ends it. */
export function runCapturePage(bridge: QorLocalCam): () => void {
  // Used until the first 'config' message replaces it.
  let constraints: CaptureConstraints = { width, height, frameRate: fps, maxBitrate: bitsPerSec };
  const send = (message: FromCapture) => {
    // Without the service there is nobody to tell; it asks anew when it is back.
    bridge.send(message).catch(() => {});
  };
  const queue = createOpenQueue({
    getUserMedia: (wanted) => navigator.mediaDevices.getUserMedia(wanted),
    monitorFrames,
  });
  const pool = createCameraPool({
    queue,
    monitorFrames,
    constraints,
    send,
    // The pool and the senders need each other. The arrow reads `senders` only when called, which
    // is after it has been assigned; passing `senders.retarget` itself would throw here.
    onTracks: () => senders.retarget(),
  });
  // `limits` is a function so that the senders see the constraints of the latest 'config' rather
  // than the first ones.
  const senders = createSlotSenders({ trackFor: pool.trackFor, limits: () => constraints, send });

  /** `name` as the log says it. */
  const attempt = (name: string, work: Promise<unknown>) => {
    // The work is not awaited, so a slow request does not hold up the next message. A failure ends
    // as a warning in the log instead of an unhandled rejection.
    work.catch((error) =>
      send({ t: 'log', level: 'warn', msg: `${name} failed`, data: { err: String(error) } }),
    );
  };

  async function snapshot(requestId: number) {
    try {
      send({ t: 'snapshots', requestId, shots: await takeSnapshots(await listCameras(), pool) });
    } catch (error) {
      // The request is answered even on failure, so that whoever waits for this `requestId` gets
      // an empty list. The error is thrown on for `attempt` to log.
      send({ t: 'snapshots', requestId, shots: [] });
      throw error;
    }
  }

  function hear(message: ToCapture) {
    switch (message.t) {
      case 'config':
        // Must come before `applyLimits`, which reads the new values through `limits`.
        ({ constraints } = message);
        pool.configure(message.cameras, constraints);
        senders.applyLimits();
        break;
      case 'enumerate':
        attempt(
          'enumerateDevices',
          listCameras().then((devices) => send({ t: 'devices', devices })),
        );
        break;
      case 'snapshot':
        attempt('snapshot', snapshot(message.requestId));
        break;
      case 'openSlot':
        attempt('openSlot', senders.openSlot(message.slotId, message.custId, message.iceMode));
        break;
      case 'answer':
        attempt('answer', senders.answer(message.slotId, message.sdp));
        break;
      case 'focus':
        attempt('focus', senders.focus(message.slotId, message.custId));
        break;
      case 'closeSlot':
        senders.closeSlot(message.slotId);
        break;
      case 'stopAll':
        // The slots stay open: the pool's `onTracks` makes them drop their tracks, and after
        // 'reopenAll' the same connections carry pictures again.
        pool.stopAll();
        break;
      case 'reopenAll':
        pool.reopenAll();
    }
  }

  const unsubscribe = bridge.onMessage((message) => hear(message as ToCapture));
  const stats = setInterval(() => attempt('getStats', senders.reportStats()), STATS_MS);
  // 'ready' goes out only once the self-test has ended, which can take some seconds. Messages are
  // already heard before that, because the subscription comes first.
  void testLoopback().then((isLocal) =>
    send({
      t: 'ready',
      iceMode: isLocal ? 'loopback' : 'default',
      iceSelfTest: isLocal ? 'passed' : 'failed',
      frameMonitor: canReadFrames() ? 'processor' : 'stats',
    }),
  );
  return () => {
    // Messages and the timer stop first, so that nothing opens a slot or a camera during the
    // shutdown. The senders need their own close, as `pool.close` does not call `onTracks`.
    unsubscribe();
    clearInterval(stats);
    senders.close();
    pool.close();
  };
}

async function listCameras(): Promise<CamDevice[]> {
  const devices = await navigator.mediaDevices.enumerateDevices();
  // Browsers leave the id empty until the page may use cameras, and an entry without an id could
  // not be opened by it.
  return devices
    .filter(({ kind, deviceId }) => kind === 'videoinput' && deviceId !== '')
    .map(({ deviceId, label }) => ({ deviceId, label }));
}
