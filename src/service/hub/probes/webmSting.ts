/*
 * Reads the structure of a WebM or Matroska file and gathers codec, picture size, alpha, length
 * and whether there is sound. The header names the container, `findParts` then finds info and
 * tracks in the segment, the length comes from the first and the rest from the second. The first
 * thing wrong ends it with a `Refusal`. Limits for size and length are not applied here:
 * `probeStingContainer` does that with the answer.
 */
import { AUDIO_TRACK, EBML, VIDEO_TRACK } from '#common/domain/ebml.ts';
import { type StingInfo, stingLimits } from '#common/domain/stingMedia.ts';
import type { ByteSource } from './byteSource.ts';
import { type EbmlElement, ebmlReader } from './ebml.ts';
import { Refusal } from './refusal.ts';
import { shownCodec } from './shownCodec.ts';

const codecs: Readonly<Record<string, StingInfo['codec']>> = {
  V_VP8: 'vp8',
  V_VP9: 'vp9',
  V_AV1: 'av1',
  'V_MPEG4/ISO/AVC': 'h264',
};

/** Reads a WebM or Matroska file. Its pictures stay unread. */
export async function readWebmSting(source: ByteSource): Promise<StingInfo> {
  const reader = ebmlReader(source, {
    elements: stingLimits.entries,
    errors: { container: 'sting_container', metadata: 'sting_metadata', openEnd: 'sting_container' },
  });
  const { element, children, need, uint, text } = reader;

  const header = await element(0, source.length);
  // The segment is looked for where the header ends, so a header without an end is refused.
  if (header.id !== EBML.header || header.isOpen) throw new Refusal('sting_container');
  const docType = await text(await children(header), EBML.docType);
  if (docType !== 'webm' && docType !== 'matroska') throw new Refusal('sting_format');
  const container = docType === 'webm' ? 'webm' : 'mkv';

  const segment = await element(header.end, source.length);
  if (segment.id !== EBML.segment) throw new Refusal('sting_container');
  const { info, tracks } = await findParts(segment, element);
  const durationMs = await reader.durationMs(info);
  // Asked before the tracks, so a missing length is reported even when the codec is wrong too.
  if (durationMs === null) throw new Refusal('sting_duration', { noDuration: true });

  let video: Pick<StingInfo, 'codec' | 'width' | 'height' | 'alpha'> | null = null;
  let audio = false;
  for (const entry of await children(tracks)) {
    if (entry.id !== EBML.trackEntry) continue;
    const track = await children(entry);
    // Stands before the type is read, so it holds for sound and other tracks as well as for the
    // video.
    if (track.some(({ id }) => id === EBML.contentEncodings))
      throw new Refusal('sting_encrypted', { container });
    const type = await uint(track, EBML.trackType);
    audio ||= type === AUDIO_TRACK;
    // Tracks that are neither video nor sound, such as subtitles, are passed over and do not count
    // against the file.
    if (type !== VIDEO_TRACK) continue;
    if (video) throw new Refusal('sting_tracks');
    const codecId = await text(track, EBML.codecId);
    // The name comes from the file: without `hasOwn`, one like "constructor" would find an
    // inherited property and pass for a codec.
    const codec = Object.hasOwn(codecs, codecId) ? codecs[codecId] : undefined;
    // H.264 is taken from Matroska but not from a file that calls itself WebM.
    if (!codec || (codec === 'h264' && container === 'webm')) {
      throw new Refusal('sting_codec', { container, codec: shownCodec(codecId) });
    }
    const picture = await children(need(track, EBML.video));
    const alphaMode = await uint(picture, EBML.alphaMode, 0);
    if (alphaMode > 1) throw new Refusal('sting_metadata');
    const alpha = alphaMode === 1;
    if (alpha && codec !== 'vp8' && codec !== 'vp9') throw new Refusal('sting_alpha_codec');
    const width = await uint(picture, EBML.pixelWidth);
    video = { codec, width, height: await uint(picture, EBML.pixelHeight), alpha };
  }
  if (!video) throw new Refusal('sting_no_video');
  return { container, ...video, durationMs, audio };
}

/** The pictures of a file that was written live may have no end: then everything else must stand before them. */
async function findParts(
  segment: EbmlElement,
  element: (at: number, end: number) => Promise<EbmlElement>,
): Promise<{ info: EbmlElement; tracks: EbmlElement }> {
  const found: Partial<Record<number, EbmlElement>> = {};
  const { info, tracks, cluster } = EBML;
  // Stops once info, tracks and a first cluster are found, so in the usual order nothing after the
  // start of the pictures is looked at. If the tracks come later, it steps over clusters by their
  // ends.
  for (let at = segment.start; at < segment.end && !(found[info] && found[tracks] && found[cluster]); ) {
    const part = await element(at, segment.end);
    // The next part is found from the end of this one, so only a cluster may be open.
    if (part.isOpen && part.id !== cluster) throw new Refusal('sting_container');
    // With two lists it would be unclear which one counts. Repeated clusters are normal and just
    // replace each other in `found`.
    if (found[part.id] && (part.id === info || part.id === tracks)) throw new Refusal('sting_metadata');
    found[part.id] = part;
    at = part.end;
  }
  if (!found[info] || !found[tracks]) throw new Refusal('sting_metadata');
  if (!found[cluster]) throw new Refusal('sting_no_video');
  return { info: found[info], tracks: found[tracks] };
}
