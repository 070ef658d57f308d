// The cameras that this page holds: opens them, sees that pictures keep coming, and tries again what failed.
import type {
  CamAssignment,
  CamReason,
  CamReport,
  CamState,
  CaptureConstraints,
  FromCapture,
} from '#common/domain/localCams.ts';
import { RETRIES_MS, STALLED_MS, WATCHDOG_MS } from './constants.ts';
import type { MonitorFrames } from './monitorFrames.ts';
import { type OpenFailure, type OpenQueue, stopStream } from './openQueue.ts';

/** One camera, however many drivers it shows. */
interface Held {
  readonly deviceId: string;
  custIds: readonly number[];
  state: CamState;
  reason: CamReason | null;
  /**
   * Set from a successful open until the next `release`. A stalled camera keeps it, so null means
   * opening, offline or stopped, but not stalled.
   */
  picture: { readonly stream: MediaStream; readonly track: MediaStreamTrack; stopMonitor(): void } | null;
  lastFrameAt: number;
  openMs: number | null;
  /**
   * Retries scheduled since the last successful open or `reopenAll`; zero picks the short wait.
   */
  retries: number;
  retryTimer: ReturnType<typeof setTimeout> | undefined;
  /** An open that began before it last changed comes too late. */
  generation: number;
}

export interface CameraPool {
  configure(mapping: readonly CamAssignment[], constraints: CaptureConstraints): void;
  /** Lets go of all cameras; each stays known. */
  stopAll(): void;
  reopenAll(): void;
  /** Null while the driver's camera gives no picture. A stalled one may go on. */
  trackFor(custId: number): MediaStreamTrack | null;
  /** The same for a camera by its id. */
  trackOf(deviceId: string): MediaStreamTrack | null;
  /** For a camera that no driver has. Call `release` when done. */
  openOnce(deviceId: string): Promise<{ ok: true; track: MediaStreamTrack; release(): void } | OpenFailure>;
  close(): void;
}

export interface CameraPoolOptions {
  queue: OpenQueue;
  monitorFrames: MonitorFrames;
  constraints: CaptureConstraints;
  send(message: FromCapture): void;
  /** `trackFor` may answer something else now. */
  onTracks(): void;
}

/**
 * A configured camera goes through `openCamera` to live. A failed open or an ended track puts it
 * offline, and `retryLater` leads back to `openCamera`. The watchdog moves it between live and
 * stalled. The interval runs from creation on, so `close` must be called to end it.
 */
export function createCameraPool({
  queue,
  monitorFrames,
  send,
  onTracks,
  ...options
}: CameraPoolOptions): CameraPool {
  const held = new Map<string, Held>();
  // Read at the moment of each open, so a retry takes whatever `configure` set last.
  let { constraints } = options;

  // Sends one message for each driver: custIds [4, 9] give two reports that differ only in
  // `custId`. A missing or zero size or rate is left out, and a rate keeps one decimal, so 12.34
  // goes out as 12.3. `openMs` stays from the last successful open, even while the camera is
  // offline.
  function report(camera: Held) {
    const { deviceId, state, reason, openMs, picture } = camera;
    const { width, height, frameRate } = picture?.track.getSettings() ?? {};
    for (const custId of camera.custIds) {
      const told: CamReport = {
        deviceId,
        custId,
        state,
        ...(reason && { reason }),
        ...(openMs !== null && { openMs }),
        ...(width && { width }),
        ...(height && { height }),
        ...(frameRate && { frameRate: Math.round(frameRate * 10) / 10 }),
      };
      send({ t: 'camera', camera: told });
    }
  }

  // Without a reason the earlier one is cleared. `retryLater` reads the reason stored here, so a
  // failure must be shown before its retry is planned.
  function show(camera: Held, state: CamState, reason: CamReason | null = null) {
    camera.state = state;
    camera.reason = reason;
    report(camera);
  }

  function release(camera: Held) {
    // Raised even when there is no picture, because an open may still be waiting in the queue and
    // its stream must then be dropped.
    camera.generation += 1;
    clearTimeout(camera.retryTimer);
    const { picture } = camera;
    camera.picture = null;
    if (!picture) return;
    picture.stopMonitor();
    stopStream(picture.stream);
  }

  async function openCamera(camera: Held) {
    // Cancels a pending retry and frees the device before it is asked for again. The generation is
    // read only after this, since `release` raises it.
    release(camera);
    const { generation, deviceId } = camera;
    // A new camera and a stopped one were already reported as opening, so they are not reported
    // twice.
    if (camera.state !== 'opening') show(camera, 'opening');
    const opened = await queue.open(deviceId, constraints);
    // Say this open runs as generation 1 and `configure` drops the camera meanwhile: the
    // generation is then 2, and the stream that arrives belongs to nobody and must be stopped
    // here.
    if (generation !== camera.generation) {
      if (opened.ok) stopStream(opened.stream);
      return;
    }
    if (!opened.ok) {
      const { reason, detail } = opened;
      const data = { custIds: camera.custIds, reason, detail };
      send({ t: 'log', level: 'warn', msg: 'camera open failed', data });
      show(camera, 'offline', reason);
      retryLater(camera);
      return;
    }
    const { stream, track, firstFrameMs } = opened;
    // The queue has just seen a first frame. Without this the watchdog would measure from an old
    // time, or from 0, and could call the camera stalled at once.
    camera.lastFrameAt = performance.now();
    const stopMonitor = monitorFrames(track, () => {
      camera.lastFrameAt = performance.now();
    });
    camera.picture = { stream, track, stopMonitor };
    camera.openMs = firstFrameMs;
    camera.retries = 0;
    const onEnded = () => {
      // A track that was released or replaced is no longer the current picture, so its late event
      // must not take down the newer one. It also makes a second call for the same track do
      // nothing.
      if (camera.picture?.track !== track) return;
      release(camera);
      show(camera, 'offline', 'ended');
      onTracks();
      retryLater(camera);
    };
    track.addEventListener('ended', onEnded, { once: true });
    // The track may have ended before the listener was added, and then no event would come.
    if (track.readyState === 'ended') return onEnded();
    show(camera, 'live');
    onTracks();
  }

  function retryLater(camera: Held) {
    // A refusal is not retried by timer; such a camera waits for `reopenAll`, or for being dropped
    // and configured anew.
    if (camera.reason === 'denied') return;
    // The first wait is 10 s and each later one 30 s, until `retries` goes back to 0.
    const waitMs = camera.retries === 0 ? RETRIES_MS[0] : RETRIES_MS[1];
    camera.retries += 1;
    camera.retryTimer = setTimeout(() => void openCamera(camera), waitMs);
  }

  // Compares the age of the last frame with the shown state and reports only a change. With a
  // limit of 1000 ms and a check each 250 ms, a stall shows about 1000 to 1250 ms after the last
  // frame. Cameras without a picture are left to the retry timer.
  const watchdog = setInterval(() => {
    let isChanged = false;
    for (const camera of held.values()) {
      if (!camera.picture) continue;
      const isStalled = performance.now() - camera.lastFrameAt > STALLED_MS;
      if (isStalled === (camera.state === 'stalled')) continue;
      show(camera, isStalled ? 'stalled' : 'live', isStalled ? 'stalled' : null);
      isChanged = true;
    }
    if (isChanged) onTracks();
  }, WATCHDOG_MS);

  return {
    // Cameras that stay are not reopened: they get their new drivers and a fresh report, and use
    // the new constraints at their next open. Entries without a device id are ignored, and an
    // empty mapping releases everything.
    configure(mapping, next) {
      constraints = next;
      const wanted = Map.groupBy(
        mapping.filter(({ deviceId }) => deviceId !== ''),
        ({ deviceId }) => deviceId,
      );
      for (const [deviceId, camera] of held) {
        if (wanted.has(deviceId)) continue;
        release(camera);
        held.delete(deviceId);
      }
      for (const [deviceId, drivers] of wanted) {
        const custIds = drivers.map(({ custId }) => custId);
        const known = held.get(deviceId);
        if (known) {
          known.custIds = custIds;
          report(known);
          continue;
        }
        const camera: Held = {
          deviceId,
          custIds,
          state: 'opening',
          reason: null,
          picture: null,
          lastFrameAt: 0,
          openMs: null,
          retries: 0,
          retryTimer: undefined,
          generation: 0,
        };
        held.set(deviceId, camera);
        report(camera);
        void openCamera(camera);
      }
      // Needed even when no camera opened or closed, since a driver may have moved to another
      // camera that is already live.
      onTracks();
    },
    // `release` also clears the retry timers, so these cameras stay closed until `reopenAll`,
    // although their state reads opening.
    stopAll() {
      for (const camera of held.values()) {
        release(camera);
        show(camera, 'opening');
      }
      onTracks();
    },
    reopenAll() {
      for (const camera of held.values()) {
        // Cameras with a picture, stalled ones included, are left alone. For the others the count
        // starts over, so the next failure waits 10 s again.
        if (camera.picture) continue;
        camera.retries = 0;
        void openCamera(camera);
      }
    },
    trackFor(custId) {
      const camera = [...held.values()].find(({ custIds }) => custIds.includes(custId));
      return camera?.picture?.track ?? null;
    },
    trackOf: (deviceId) => held.get(deviceId)?.picture?.track ?? null,
    async openOnce(deviceId) {
      // A held camera is refused even while offline, because its own retry could ask for the
      // device at the same time. The pool keeps no record of a stream opened here, so only the
      // caller's `release` stops it.
      if (held.has(deviceId) || queue.isOutstanding(deviceId)) {
        return { ok: false, reason: 'busy', detail: 'the camera is about to open' };
      }
      const opened = await queue.open(deviceId, constraints);
      if (!opened.ok) return opened;
      return { ok: true, track: opened.track, release: () => stopStream(opened.stream) };
    },
    close() {
      clearInterval(watchdog);
      // Also raises each generation, so an open that is still under way stops its stream when it
      // returns.
      for (const camera of held.values()) release(camera);
      held.clear();
    },
  };
}
