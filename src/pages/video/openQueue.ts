// Opens cameras one after the other: two at once can block each other on one USB hub.
import type { CamReason, CaptureConstraints } from '#common/domain/localCams.ts';
import { CAMERA_OPEN_MS, FIRST_FRAME_MS } from './constants.ts';
import type { MonitorFrames } from './monitorFrames.ts';

export interface OpenCamera {
  readonly ok: true;
  readonly stream: MediaStream;
  readonly track: MediaStreamTrack;
  /** From the request to the first picture. */
  readonly firstFrameMs: number;
}
export interface OpenFailure {
  readonly ok: false;
  readonly reason: CamReason;
  readonly detail: string;
}

export interface OpenQueue {
  /** Never rejects. */
  open(deviceId: string, constraints: CaptureConstraints): Promise<OpenCamera | OpenFailure>;
  /** An earlier request for this camera has not returned. */
  isOutstanding(deviceId: string): boolean;
}

export interface OpenQueueOptions {
  getUserMedia(constraints: MediaStreamConstraints): Promise<MediaStream>;
  monitorFrames: MonitorFrames;
}

/**
 * Keyed by the `name` of the browser's error, older names included. A name that is not listed
 * becomes 'error'.
 */
const reasons: Readonly<Record<string, CamReason | undefined>> = {
  NotReadableError: 'inUse',
  TrackStartError: 'inUse',
  AbortError: 'inUse',
  NotFoundError: 'notFound',
  DevicesNotFoundError: 'notFound',
  OverconstrainedError: 'notFound',
  NotAllowedError: 'denied',
  PermissionDeniedError: 'denied',
  SecurityError: 'denied',
};
const MOST_DETAIL = 200;

export function createOpenQueue({ getUserMedia, monitorFrames }: OpenQueueOptions): OpenQueue {
  // Devices whose getUserMedia has not settled. An entry can outlast its `open`, which gives up
  // after the time limit while the browser is still busy.
  const outstanding = new Set<string>();
  // The tail of the chain: each new open waits for the one before it, whatever came of that.
  let last: Promise<unknown> = Promise.resolve();

  async function request(deviceId: string, { width, height, frameRate }: CaptureConstraints) {
    const ideal = { width: { ideal: width }, height: { ideal: height }, frameRate: { ideal: frameRate } };
    // The id is exact, so the browser fails rather than picking another camera. Size and rate are
    // only ideal, so a camera that can't meet them still opens.
    const stream = await getUserMedia({ audio: false, video: { deviceId: { exact: deviceId }, ...ideal } });
    return { stream };
  }

  async function open(deviceId: string, constraints: CaptureConstraints): Promise<OpenCamera | OpenFailure> {
    // The browser still works on the earlier request, and a second one for the same device could
    // hang just as long.
    if (outstanding.has(deviceId)) {
      return failure('busy', 'an earlier getUserMedia on this device has not returned');
    }
    const startedAt = performance.now();
    outstanding.add(deviceId);
    let isLate = false;
    const asked = request(deviceId, constraints)
      .then(
        (answer) => {
          // The caller was already told of a failure, so nobody else would stop this stream and
          // the camera would stay on.
          if (isLate) stopStream(answer.stream);
          return answer;
        },
        (error: unknown) => ({ error }),
      )
      .finally(() => outstanding.delete(deviceId));
    // One open can hold up the queue for about 10 s: 5000 ms for the request and another 5000 ms
    // for the first frame.
    const answer = await within(asked, CAMERA_OPEN_MS);
    if (!answer) {
      isLate = true;
      return failure('busy', `getUserMedia did not return within ${CAMERA_OPEN_MS} ms`);
    }
    if ('error' in answer) return mediaFailure(answer.error);

    const { stream } = answer;
    const [track] = stream.getVideoTracks();
    const first = track ? await firstFrame(track, monitorFrames) : 'ended';
    if (track && first === 'frame') {
      // The clock started when this request had its turn, so time spent waiting in the queue is
      // not counted.
      return { ok: true, stream, track, firstFrameMs: Math.round(performance.now() - startedAt) };
    }
    // Reached without a video track, after an early end and after a timeout. The stream must be
    // stopped in each case, as a failure carries no stream to the caller.
    stopStream(stream);
    return first === 'ended'
      ? failure('ended', 'the camera ended before its first frame')
      : failure('busy', `no first frame within ${FIRST_FRAME_MS} ms`);
  }

  return {
    open(deviceId, constraints) {
      // This needs no rejection handler because the inner `open` turns browser errors and timeouts
      // into a failure value. A rejection here would block every later open.
      const opened = last.then(() => open(deviceId, constraints));
      last = opened;
      return opened;
    },
    isOutstanding: (deviceId) => outstanding.has(deviceId),
  };
}

export function stopStream(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop();
}

/** The browser's word for what went wrong, in ours. */
export function mediaErrorReason(error: unknown): CamReason {
  // The own-property check keeps a name such as 'constructor' from finding something on the
  // prototype of `reasons`.
  return (error instanceof Error || error instanceof DOMException) && Object.hasOwn(reasons, error.name)
    ? (reasons[error.name] ?? 'error')
    : 'error';
}

function mediaFailure(error: unknown): OpenFailure {
  // Anything can be thrown: a plain string 'x' becomes 'Error: x', and null becomes 'Error: null'.
  const { name = 'Error', message = String(error) } = (error ?? {}) as Partial<Error>;
  return failure(mediaErrorReason(error), `${name || 'Error'}: ${message}`.slice(0, MOST_DETAIL));
}

function failure(reason: CamReason, detail: string): OpenFailure {
  return { ok: false, reason, detail };
}

function firstFrame(
  track: MediaStreamTrack,
  monitorFrames: MonitorFrames,
): Promise<'frame' | 'ended' | null> {
  let stop = () => {};
  const seen = new Promise<'frame' | 'ended'>((resolve) => {
    // A track that has already ended fires no further event, so without this check the wait would
    // run to its limit.
    if (track.readyState === 'ended') resolve('ended');
    track.addEventListener('ended', () => resolve('ended'), { once: true });
    stop = monitorFrames(track, () => resolve('frame'));
  });
  // The monitor is stopped on every outcome. Null means that neither a frame nor an end came in
  // time.
  return within(seen, FIRST_FRAME_MS).finally(() => stop());
}

/** Null when it takes longer. */
export function within<T>(promise: Promise<T>, ms: number): Promise<T | null> {
  // Only the waiting ends at the limit; the promise itself runs on, so a caller must dispose of a
  // result that comes late. The timer is cleared as soon as the race is decided.
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<null>((resolve) => {
    timer = setTimeout(resolve, ms, null);
  });
  return Promise.race([promise, late]).finally(() => clearTimeout(timer));
}
