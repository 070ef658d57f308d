import { clipLimits as limits } from '#common/domain/clipLimits.ts';
import { webmTrackCodecs } from './webmTrackCodecs.ts';

export type CheckedClip =
  | {
      readonly ok: true;
      /** Stands there until the clip plays, and instead of one that fails. */
      readonly poster: string;
      readonly width: number;
      readonly height: number;
    }
  /** One of the service's codes where it has one. */
  | { readonly ok: false; readonly error: string };

const PATIENCE_MS = 8000;
/** Files end a frame or two after what they say. */
const SLACK_MS = 50;
const POSTER = { w: 960, h: 540 };
/** A little less than a picture of a graphic may have. */
const POSTER_LETTERS = 340_000;

const refuse = (error: string): CheckedClip => ({ ok: false, error });

/** Whether this browser can play it as a clip of a graphic. `stillAt`: the share of its length at which the poster is taken. */
export async function checkClipFile(file: File, stillAt = 0.5): Promise<CheckedClip> {
  const isClip = /\.webm$/i.test(file.name) && file.size > 0 && file.size <= limits.bytes;
  if (!isClip) return refuse('clip_size_or_type');
  // It may have been moved since it was chosen.
  const bytes = await file.arrayBuffer().catch(() => null);
  if (!bytes) return refuse('clip_decode');
  const codecs = webmTrackCodecs(new Uint8Array(bytes));
  if (codecs?.some((codec) => codec !== 'V_VP9')) return refuse('clip_not_vp9');

  const video = document.createElement('video');
  Object.assign(video, { muted: true, playsInline: true, preload: 'auto', src: URL.createObjectURL(file) });
  const { src } = video;
  const end = new AbortController();
  const when = (event: string) =>
    new Promise<void>((resolve) => {
      video.addEventListener(event, () => resolve(), { once: true, signal: end.signal });
    });
  let timer: number | undefined;
  const late = new Promise<void>((resolve) => {
    timer = window.setTimeout(resolve, PATIENCE_MS);
  });
  const failed = Promise.race([when('error'), late]).then(() => refuse('clip_decode'));
  try {
    return await Promise.race([failed, watch(video, stillAt, when)]);
  } catch {
    return refuse('clip_decode');
  } finally {
    window.clearTimeout(timer);
    end.abort();
    video.pause();
    video.removeAttribute('src');
    video.load();
    URL.revokeObjectURL(src);
  }
}

async function watch(
  video: HTMLVideoElement,
  stillAt: number,
  when: (event: string) => Promise<void>,
): Promise<CheckedClip> {
  await when('loadedmetadata');
  const { duration, videoWidth: width, videoHeight: height } = video;
  // A live recording doesn't know how long it became.
  if (!Number.isFinite(duration)) return refuse('clip_streaming');
  if (duration <= 0 || duration * 1000 > limits.durationMs + SLACK_MS) return refuse('clip_duration');
  const isSeen = width > 0 && height > 0;
  if (!isSeen || width > limits.width || height > limits.height) return refuse('clip_dimensions');

  const isThere = when('seeked');
  video.currentTime = Math.min(0.95, Math.max(0, stillAt)) * duration;
  await isThere;
  const frame = new Promise((resolve) => {
    video.requestVideoFrameCallback(resolve);
  });
  await video.play();
  await frame;
  const poster = posterOf(video);
  return poster === null ? refuse('clip_decode') : { ok: true, poster, width, height };
}

function posterOf(video: HTMLVideoElement): string | null {
  const { videoWidth, videoHeight } = video;
  const scale = Math.min(1, POSTER.w / videoWidth, POSTER.h / videoHeight);
  const canvas = document.createElement('canvas');
  canvas.width = Math.round(videoWidth * scale);
  canvas.height = Math.round(videoHeight * scale);
  canvas.getContext('2d')?.drawImage(video, 0, 0, canvas.width, canvas.height);
  const packed = [0.9, 0.6].map((quality) => canvas.toDataURL('image/webp', quality));
  return packed.find(({ length }) => length <= POSTER_LETTERS) ?? null;
}
