/*
 * Checks the probe for stings on WebM, Matroska, MP4 and QuickTime files that helpers build in
 * memory. The two tables call `probeStingContainer` on a byte source: one lists files that must be
 * taken and what is read from them, the other files that must be refused, with the code and what
 * the operator is told. The last test goes through `stingProbe` with a real path, to show that a
 * large file is not loaded to be measured.
 */
import { truncateSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import {
  box,
  claimingElement,
  element,
  mp4,
  mp4Track,
  openElement,
  soundTrack,
  uint,
  videoTrack,
  webm,
  webmPictures,
} from '../../../../tests/lib/mediaFiles.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { byteSource } from './byteSource.ts';
import { refusalOf } from './refusal.ts';
import { probeStingContainer, stingProbe } from './stingProbe.ts';

const probe = (bytes: Buffer) => refusalOf(() => probeStingContainer(byteSource(bytes)));
/**
 * What the helpers' files give unless a row changes them. It is spread before the row's own
 * values, so a row states only what differs.
 */
const plain = { width: 640, height: 360, durationMs: 2000, alpha: false, audio: false };
const h264 = 'V_MPEG4/ISO/AVC';
/**
 * A segment that states no size, as in a recording written while it was still running.
 */
const liveSegment = (...content: Buffer[]) => openElement(0x18538067, ...content);

// In the live recording both the segment and its cluster are open, which `findParts` allows
// because info and tracks come first. The MP4 in fragments states 0 as its own length, so the 900
// ms must come from the fragments.
test.each([
  ['VP9 with alpha', webm({ alpha: 1 }), { container: 'webm', codec: 'vp9', alpha: true }],
  [
    'Matroska with H.264 and sound',
    webm({ docType: 'matroska', codec: h264, tracks: soundTrack }),
    { container: 'mkv', codec: 'h264', audio: true },
  ],
  [
    'a live recording',
    webm({ segment: liveSegment as never, pictures: openElement(0x1f43b675, 'x') }),
    { container: 'webm', codec: 'vp9' },
  ],
  [
    'MP4 with sound',
    mp4({ tracks: mp4Track('soun', 'mp4a') }),
    { container: 'mp4', codec: 'h264', audio: true },
  ],
  [
    'MP4 in fragments',
    mp4({ duration: 0, fragmentsDuration: 900, media: box('moof') }),
    { container: 'mp4', codec: 'h264', durationMs: 900 },
  ],
  [
    'MP4 with tracks of other kinds',
    mp4({ codec: 'av01', tracks: mp4Track('tmcd', 'tmcd') }),
    { container: 'mp4', codec: 'av1' },
  ],
])('takes %s', async (_name, bytes, info) => {
  // Every field is compared, so sound or alpha reported by mistake fails the row as well.
  expect(await probe(bytes)).toEqual({ ok: true, ...plain, ...info });
});

// Some rows fix the order of the checks: a file with neither a length nor a known codec is refused
// for the length. The minute of 60,000.4 ms is reported to the operator as 60,000. In the strange
// codec name, "<", ">" and the control character each become "?".
test.each([
  ['nothing', Buffer.alloc(0), 'sting_size'],
  ['a picture', Buffer.from('GIF89a and more'), 'sting_format'],
  ['another kind of EBML file', webm({ docType: 'other' }), 'sting_format'],
  ['a video track of 4 GB', webm({ trackParts: claimingElement(0x86, 2 ** 32) }), 'sting_container'],
  ['a name of 1 MB', webm({ docType: 'w'.repeat(2 ** 20) }), 'sting_metadata'],
  ['tracks without an end', webm({ pictures: openElement(0x1654ae6b, webmPictures) }), 'sting_container'],
  [
    'countless tiny parts',
    webm({ tracks: Array.from({ length: 5000 }, () => element(0xec)) }),
    'sting_container',
  ],
  ['two lists of tracks', webm({ pictures: [element(0x1654ae6b), webmPictures] }), 'sting_metadata'],
  ['no pictures', webm({ pictures: [] }), 'sting_no_video'],
  ['no length', webm({ duration: null }), 'sting_duration', { noDuration: true }],
  [
    'no length before a wrong codec',
    webm({ duration: null, codec: 'V_X' }),
    'sting_duration',
    { noDuration: true },
  ],
  ['a length that is no number', webm({ duration: Number.NaN }), 'sting_duration', { noDuration: true }],
  ['a whole minute', webm({ duration: 60_000.4 }), 'sting_duration', { durationMs: 60_000 }],
  ['60,000 pixels', webm({ width: 60_000 }), 'sting_dimensions', { width: 60_000, height: 360 }],
  ['two videos', webm({ tracks: videoTrack() }), 'sting_tracks'],
  ['H.264 in WebM', webm({ codec: h264 }), 'sting_codec', { container: 'webm', codec: h264 }],
  [
    'a codec with a strange name',
    webm({ codec: 'V_<b>\u0007' }),
    'sting_codec',
    { container: 'webm', codec: 'V_?b??' },
  ],
  ['AV1 with alpha', webm({ codec: 'V_AV1', alpha: 1 }), 'sting_alpha_codec'],
  ['an encrypted track', webm({ trackParts: element(0x6d80) }), 'sting_encrypted', { container: 'webm' }],
  [
    'a box of 4 GB',
    Buffer.concat([box('ftyp', 'isom'), uint(0xfffffff0), Buffer.from('moov')]),
    'sting_container',
  ],
  [
    'a box that ends before it begins',
    Buffer.concat([box('ftyp', 'isom'), uint(4), Buffer.from('moov')]),
    'sting_container',
  ],
  ['MP4 without its type', mp4().subarray(20), 'sting_format'],
  ['MP4 without pictures', mp4({ media: [] }), 'sting_no_video'],
  ['MP4 without a length', mp4({ duration: 0 }), 'sting_duration', { noDuration: true }],
  ['MP4 with two videos', mp4({ tracks: mp4Track('vide', 'avc1') }), 'sting_tracks'],
  ['MP4 without a video', mp4({ codec: 'mp4a' }), 'sting_codec', { container: 'mp4', codec: 'mp4a' }],
  ['an encrypted MP4', mp4({ codec: 'encv' }), 'sting_encrypted', { container: 'mp4' }],
  ['QuickTime with alpha', mp4({ brand: 'qt  ', codec: 'ap4h' }), 'sting_alpha_codec'],
  [
    'QuickTime without',
    mp4({ brand: 'qt  ', codec: 'apcn' }),
    'sting_codec',
    { container: 'mov', codec: 'apcn' },
  ],
  ['an MP4 of 4 pixels', mp4({ height: 4 }), 'sting_dimensions', { width: 640, height: 4 }],
])('refuses %s', async (_name, bytes, error, found?: object) => {
  // `found` is expected only where a row gives it; elsewhere its presence would fail the
  // comparison.
  expect(await probe(bytes)).toEqual({ ok: false, error, ...(found && { found }) });
});

// The file is 190 MB long, but only its head is written. Memory is measured around the probe to
// show that the pictures were stepped over.
test('reads only the structure of a large file', async () => {
  const path = join(tempFolder(), 'sting.webm');
  const pictures = 190 * 1024 * 1024;
  const head = webm({
    // The segment claims its real content plus the pictures that are not there yet. Its stated end
    // then matches the end of the file once that is lengthened.
    segment: (...content) =>
      claimingElement(0x18538067, Buffer.concat(content.flat() as Buffer[]).length + pictures, ...content),
    pictures: claimingElement(0x1f43b675, pictures),
  });
  writeFileSync(path, head);
  // Lengthens the file with zeros up to the size that segment and cluster claim, without building
  // 190 MB in memory.
  truncateSync(path, head.length + pictures);

  const before = process.memoryUsage();
  const result = await stingProbe.probe(path);
  const after = process.memoryUsage();
  expect(result).toMatchObject({ ok: true, ext: 'webm', info: { durationMs: 2000 } });
  // Buffers count as external memory. Reading the file whole would add about 190 MB, far above the
  // 1 MB allowed here.
  expect(after.external - before.external).toBeLessThan(2 ** 20);
});
