/*
 * Runs the camera pool with a real open queue but fake cameras, frames and timers. `start` wires
 * these together and records which devices were asked for and which camera states were told. A
 * test sets the cameras, lets time pass and compares what was told meanwhile.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { CaptureConstraints, FromCapture } from '#common/domain/localCams.ts';
import { createCameraPool } from './cameraPool.ts';
import { CAMERA_OPEN_MS, RETRIES_MS, STALLED_MS, WATCHDOG_MS } from './constants.ts';
import { createOpenQueue } from './openQueue.ts';

// Vitest runs the returned function after each test, which brings the real timers back.
beforeEach(() => {
  vi.useFakeTimers();
  return () => vi.useRealTimers();
});

class FakeTrack extends EventTarget {
  readyState = 'live';
  hasFrames = true;
  getSettings = () => ({ width: 640, height: 480, frameRate: 29.97 });
  stop() {
    this.readyState = 'ended';
  }
  /**
   * A real track fires "ended" when its device goes away but not on `stop()`, so the fake sends
   * the event only here.
   */
  pullOut() {
    this.stop();
    this.dispatchEvent(new Event('ended'));
  }
}
const streamOf = (track: FakeTrack) =>
  ({ getTracks: () => [track], getVideoTracks: () => [track] }) as unknown as MediaStream;

const constraints: CaptureConstraints = { width: 640, height: 480, frameRate: 30, maxBitrate: 1 };
const camera = (custId: number, deviceId: string) => ({ custId, deviceId, label: '' });

function start() {
  const requests: string[] = [];
  const tracks: FakeTrack[] = [];
  let answer = async (): Promise<MediaStream> => {
    const track = new FakeTrack();
    tracks.push(track);
    return streamOf(track);
  };
  const usual = answer;
  // A frame every 100 ms while `hasFrames` is set. Clearing it makes the camera stall while its
  // track stays live.
  const monitorFrames = (track: MediaStreamTrack, onFrame: () => void) => {
    const timer = setInterval(() => (track as unknown as FakeTrack).hasFrames && onFrame(), 100);
    return () => clearInterval(timer);
  };
  const told: string[] = [];
  const queue = createOpenQueue({
    getUserMedia({ video }) {
      const { deviceId } = video as { deviceId: { exact: string } };
      requests.push(deviceId.exact);
      return answer();
    },
    monitorFrames,
  });
  const pool = createCameraPool({
    queue,
    monitorFrames,
    constraints,
    onTracks() {},
    send(message: FromCapture) {
      if (message.t !== 'camera') return;
      const { custId, state, reason = '' } = message.camera;
      told.push(`${custId} ${state} ${reason}`.trim());
    },
  });
  return {
    pool,
    requests,
    tracks,
    // Null brings back the usual camera, which opens at once.
    answerWith(next: typeof answer | null) {
      answer = next ?? usual;
    },
    // Takes the messages out as it returns them, so the next call doesn't see them again.
    async pass(ms: number) {
      await vi.advanceTimersByTimeAsync(ms);
      return told.splice(0);
    },
  };
}

test('one camera serves two drivers, and is told as it stalls, is pulled out and comes back', async () => {
  const { pool, requests, tracks, pass } = start();
  pool.configure([camera(1, 'usb'), camera(2, 'usb')], constraints);
  expect(await pass(200)).toEqual(['1 opening', '2 opening', '1 live', '2 live']);
  // Two drivers share the device, so it is opened once and both get the same track.
  expect(requests).toEqual(['usb']);
  expect(pool.trackFor(1)).toBe(tracks[0]);
  expect(pool.trackFor(2)).toBe(tracks[0]);

  const [track] = tracks as [FakeTrack];
  track.hasFrames = false;
  expect(await pass(STALLED_MS + 2 * WATCHDOG_MS)).toEqual(['1 stalled stalled', '2 stalled stalled']);
  // Its picture may come back.
  expect(pool.trackFor(1)).toBe(track);
  track.hasFrames = true;
  expect(await pass(2 * WATCHDOG_MS)).toEqual(['1 live', '2 live']);

  track.pullOut();
  // No time has to pass: the event itself takes the camera offline, without waiting for the
  // watchdog.
  expect(await pass(0)).toEqual(['1 offline ended', '2 offline ended']);
  expect(pool.trackFor(1)).toBeNull();
  expect(await pass(RETRIES_MS[0] + 200)).toEqual(['1 opening', '2 opening', '1 live', '2 live']);
  pool.configure([], constraints);
  // Two tracks, as the retry opened a second one. The first ended when it was pulled out, the
  // second because no driver needs it any more.
  expect(tracks.map(({ readyState }) => readyState)).toEqual(['ended', 'ended']);
});

test.each([
  ['NotReadableError', 'inUse', 3],
  ['OverconstrainedError', 'notFound', 3],
  ['NotAllowedError', 'denied', 1],
  ['TypeError', 'error', 3],
])('%s reads as "%s"; opened so often within 41 s: %i', async (name, reason, opens) => {
  const { pool, requests, answerWith, pass } = start();
  answerWith(() => Promise.reject(new DOMException('', name)));
  pool.configure([camera(1, 'usb')], constraints);
  expect((await pass(10)).at(-1)).toBe(`1 offline ${reason}`);
  // Long enough for two retries: with the first attempt that makes 3 requests. A denied camera
  // isn't retried and stays at 1.
  await pass(RETRIES_MS[0] + RETRIES_MS[1] + 1000);
  expect(requests).toHaveLength(opens);
});

test('a camera that never answers holds up no other, and is not asked twice at once', async () => {
  const { pool, requests, answerWith, pass } = start();
  const late = Promise.withResolvers<MediaStream>();
  // Only the first request hangs, as it puts the usual answer back for those that follow.
  answerWith(() => {
    answerWith(null);
    return late.promise;
  });
  pool.configure([camera(1, 'hangs'), camera(2, 'works')], constraints);
  // The first two messages are the "opening" ones. The second camera gets its turn once the first
  // has used up its time.
  expect((await pass(CAMERA_OPEN_MS + 200)).slice(2)).toEqual(['1 offline busy', '2 live']);
  await pass(RETRIES_MS[0]);
  // The first retry is due, but the old request is still open, so "hangs" isn't requested again.
  expect(requests).toEqual(['hangs', 'works']);

  const track = new FakeTrack();
  late.resolve(streamOf(track));
  await pass(0);
  // The stream came too late to be used, so it is stopped to free the device. The next retry can
  // then open it.
  expect(track.readyState).toBe('ended');
  expect((await pass(RETRIES_MS[1])).at(-1)).toBe('1 live');
});

test('what opens after all cameras were let go is closed again', async () => {
  const { pool, tracks, answerWith, pass } = start();
  const opened = Promise.withResolvers<MediaStream>();
  answerWith(() => opened.promise);
  pool.configure([camera(1, 'usb')], constraints);
  await pass(10);
  // The request is still open here, so there is no track yet that could be stopped.
  pool.stopAll();
  const track = new FakeTrack();
  opened.resolve(streamOf(track));
  await pass(200);
  expect([track.readyState, pool.trackFor(1)]).toEqual(['ended', null]);
  answerWith(null);
  pool.reopenAll();
  await pass(200);
  // The late track was made by hand and isn't in `tracks`, so the first entry is the one that
  // `reopenAll` opened.
  expect(pool.trackFor(1)).toBe(tracks[0]);
});
