/*
 * Builds small WebM files out of single elements and expects webmTrackCodecs to give the names of
 * their video codecs, or null when the first parts don't tell.
 */
import { expect, test } from 'vitest';
import {
  element,
  openElement,
  soundTrack,
  uint,
  webm,
  webmPictures,
} from '../../../../../tests/lib/mediaFiles.ts';
import { webmTrackCodecs } from './webmTrackCodecs.ts';

/**
 * A video track with the given codec name. 33 letters are one more than the reader accepts, and
 * that refuses the whole file instead of leaving out the track, just as 4100 elements do by
 * passing the limit of 4096.
 */
const track = (codec: string) => element(0xae, element(0x83, uint(1, 1)), element(0x86, codec));

test.each<[string, Uint8Array, readonly string[] | null]>([
  ['one track', webm(), ['V_VP9']],
  ['another codec, and sound', webm({ codec: 'V_VP8\0', tracks: soundTrack }), ['V_VP8']],
  ['a live recording', webm({ segment: (...parts) => openElement(0x18538067, ...parts) }), ['V_VP9']],
  [
    'the pictures come first',
    webm({ segment: (...parts) => element(0x18538067, webmPictures, ...parts) }),
    null,
  ],
  [
    'a part without end before the tracks',
    webm({ segment: (...parts) => element(0x18538067, openElement(0xec), ...parts) }),
    null,
  ],
  ['a name without end', webm({ tracks: track('V'.repeat(33)) }), null],
  ['more parts than any clip has', webm({ tracks: Array.from({ length: 4100 }, () => element(0xec)) }), null],
  ['cut off', webm().subarray(0, 60), null],
  ['no video at all', new TextEncoder().encode('A text'), null],
])('%s', (_, bytes, codecs) => expect(webmTrackCodecs(bytes)).toEqual(codecs));
