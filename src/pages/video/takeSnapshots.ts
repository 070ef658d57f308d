/*
 * Takes one small JPEG from each listed camera and returns them in the order of the list. A camera
 * that the pool already shows lends its track, and another is opened through the pool and released
 * right after. A camera that fails still gets an entry, with a null image and a reason, so one
 * failure does not end the round.
 */
import type { CamDevice, CamShot } from '#common/domain/localCams.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { CameraPool } from './cameraPool.ts';
import { MOST_SNAPSHOT_HEIGHT, SNAPSHOT_FRAME_MS, SNAPSHOT_QUALITY, SNAPSHOT_WIDTH } from './constants.ts';
import { within } from './openQueue.ts';
import { readFrames } from './trackFrames.ts';

/** What each camera sees, one after the other; those that no driver has open only for it. */
export async function takeSnapshots(devices: readonly CamDevice[], pool: CameraPool): Promise<CamShot[]> {
  const shots: CamShot[] = [];
  for (const device of devices) {
    const track = pool.trackOf(device.deviceId);
    // A borrowed track must not be stopped here, since it belongs to the pool; only `openAndGrab`
    // releases what it opened.
    shots.push({ ...device, ...(track ? await grab(track) : await openAndGrab(device.deviceId, pool)) });
  }
  return shots;
}

type Grabbed = Pick<CamShot, 'image' | 'reason'>;

async function openAndGrab(deviceId: string, pool: CameraPool): Promise<Grabbed> {
  const opened = await pool.openOnce(deviceId);
  if (!opened.ok) return { image: null, reason: opened.reason };
  try {
    return await grab(opened.track);
  } finally {
    opened.release();
  }
}

async function grab(track: MediaStreamTrack): Promise<Grabbed> {
  // A missing reader, a timeout and a drawing error all end as 'stalled'.
  const image = await grabFrame(track).catch(() => null);
  return image ? { image } : { image: null, reason: 'stalled' };
}

/** A JPEG data address; null when no picture came. */
async function grabFrame(track: MediaStreamTrack): Promise<string | null> {
  const frames = readFrames(track);
  if (!frames) return null;
  try {
    const next = frames.next();
    const frame = await within(next, SNAPSHOT_FRAME_MS);
    if (!frame) {
      // The read goes on after the time limit, so a frame that still arrives has to be closed by
      // someone.
      next.then((late) => late?.close()).catch(() => {});
      return null;
    }
    try {
      return await drawFrame(frame);
    } finally {
      // Closed only after drawing and encoding have ended, and also when they fail.
      frame.close();
    }
  } finally {
    frames.stop();
  }
}

async function drawFrame(frame: VideoFrame): Promise<string> {
  const canvas = new OffscreenCanvas(SNAPSHOT_WIDTH, snapshotHeight(frame.displayWidth, frame.displayHeight));
  // The frame is scaled to fill the canvas, whose height follows the frame's shape unless it was
  // clamped.
  canvas.getContext('2d')?.drawImage(frame, 0, 0, canvas.width, canvas.height);
  const blob = await canvas.convertToBlob({ type: 'image/jpeg', quality: SNAPSHOT_QUALITY });
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(blob);
  });
}

/** A frame without a size counts as 16:9. */
export function snapshotHeight(width: number, height: number): number {
  // 1280x720 gives 320 * 0.5625 = 180 and 720x1280 gives 569. A very tall 100x300 would give 960
  // and is cut to 640; a very flat one keeps at least one row.
  const shape = width > 0 && height > 0 ? height / width : 9 / 16;
  return clamp(Math.round(SNAPSHOT_WIDTH * shape), 1, MOST_SNAPSHOT_HEIGHT);
}
