// Clips of custom graphics: short, silent, VP9. Several play at once over the running race, so they are held to it.
import { clipLimits as limits } from '#common/domain/clipLimits.ts';
import type { ClipMetadata } from '#common/domain/clips.ts';
import { EBML, VIDEO_TRACK } from '#common/domain/ebml.ts';
import { byteSource } from './byteSource.ts';
import { ebmlReader } from './ebml.ts';
import { Refusal } from './refusal.ts';

const ELEMENTS = 8192;
/** Frame times are whole nanoseconds: 60 a second are a little more. */
const FPS_SLACK = 0.01;

/** Rejects with a `Refusal`. */
export async function parseWebmClip(bytes: Buffer): Promise<ClipMetadata> {
  const { length } = bytes;
  // Checked before any parsing, so an empty file is refused for its size and not for its
  // container.
  if (length === 0 || length > limits.bytes) throw new Refusal('clip_size');
  const { children, find, need, uint, text, durationMs } = ebmlReader(byteSource(bytes), {
    elements: ELEMENTS,
    errors: { container: 'clip_container', metadata: 'clip_metadata', openEnd: 'clip_streaming' },
  });

  const top = await children({ start: 0, end: length });
  if (top[0]?.id !== EBML.header) throw new Refusal('clip_container');
  const docType = await text(await children(need(top, EBML.header)), EBML.docType);
  if (docType !== 'webm') throw new Refusal('clip_container');
  const segment = await children(need(top, EBML.segment));
  // Without a cluster there are no frames to show. This comes before the tracks are read, so such
  // a file gets its own code even when its tracks are wrong too.
  if (!segment.some(({ id }) => id === EBML.cluster)) throw new Refusal('clip_empty');
  const info = need(segment, EBML.info);
  const tracks = await children(need(segment, EBML.tracks));
  const exactMs = await durationMs(info);
  if (exactMs === null) throw new Refusal('clip_metadata');

  // Taking two entries is enough to tell one track from several. A sound track fails here as the
  // second entry, whatever its codec.
  const [entry, second] = tracks.filter(({ id }) => id === EBML.trackEntry);
  if (!entry || second) throw new Refusal('clip_silent_video_only');
  const track = await children(entry);
  const isVp9 =
    (await uint(track, EBML.trackType)) === VIDEO_TRACK && (await text(track, EBML.codecId)) === 'V_VP9';
  // Content encodings mean that the frames are compressed or encrypted once more, so the codec's
  // name alone does not show that they can be played.
  if (!isVp9 || find(track, EBML.contentEncodings)) throw new Refusal('clip_vp9_only');
  const video = await children(need(track, EBML.video));
  const width = await uint(video, EBML.pixelWidth);
  const height = await uint(video, EBML.pixelHeight);
  const alphaMode = await uint(video, EBML.alphaMode, 0);
  // The default duration is nanoseconds per frame: 16,666,666 gives 60.0000024, which is just over
  // 60 and rounds to 60 for `fps`. A duration of 0 gives Infinity, which the limit below refuses.
  const exactFps = 1_000_000_000 / (await uint(track, EBML.defaultDuration));
  const fps = Math.round(exactFps * 1000) / 1000;

  // Both comparisons are false for NaN, so a value that is no number is refused as well.
  const isWithin = (value: number, most: number) => value > 0 && value <= most;
  if (!isWithin(width, limits.width) || !isWithin(height, limits.height))
    throw new Refusal('clip_dimensions');
  // Both are stored rounded, and a stored 0 would make the library unreadable.
  const duration = Math.round(exactMs);
  // The limit holds for the exact length, so one slightly above it is refused even if it would
  // round down to it. A length of 0.4 ms is above 0 but rounds to 0, hence the separate test.
  if (duration === 0 || !isWithin(exactMs, limits.durationMs)) throw new Refusal('clip_duration');
  if (fps === 0 || !isWithin(exactFps, limits.fps + FPS_SLACK)) throw new Refusal('clip_frame_rate');
  if (alphaMode > 1) throw new Refusal('clip_metadata');
  return { width, height, durationMs: duration, fps, alpha: alphaMode === 1 };
}
