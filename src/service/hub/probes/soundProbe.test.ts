/*
 * Runs `probeSoundFile` on small files built in memory, with `refusalOf` around it so that a
 * refusal becomes a plain result to compare. The first table holds files that must be measured,
 * the second files that must be refused and the code each one gets.
 */
import { expect, test } from 'vitest';
import { mp3Frame, oggPage, opusHead, uintLE, wav } from '../../../../tests/lib/mediaFiles.ts';
import { refusalOf } from './refusal.ts';
import { probeSoundFile } from './soundProbe.ts';

const probe = (...bytes: Buffer[]) => refusalOf(() => probeSoundFile(Buffer.concat(bytes)));
/**
 * Flag 2 marks the page that begins a stream; the row "an Ogg from the middle" passes 0 to leave
 * it out.
 */
const begin = (head = opusHead(), flags = 2) => oggPage(head, 0n, { flags });
/**
 * Laid out for `readCodec`: channels at byte 11, the rate at byte 12, and zeros up to the 30 bytes
 * it asks for.
 */
const vorbisHead = Buffer.concat([Buffer.from('\x01vorbis\0\0\0\0\x02'), uintLE(44_100), Buffer.alloc(14)]);
const frames = (...rates: number[]) => rates.map((rate) => mp3Frame(rate));
/**
 * An ID3 size has seven bits in each of its four bytes: 0, 0, 1, 0 is 128, and four times 127 is
 * just under 256 MB. A byte of 200 has its top bit set, which no valid size has.
 */
const id3 = (...size: number[]) => Buffer.from([...Buffer.from('ID3'), 4, 0, 0, ...size]);

// The Vorbis row ends with a page at -1, which must not replace 88,200: at 44,100 a second that is
// 2000 ms. Four MP3 frames of 1152 samples at 44.1 kHz last about 104.5 ms.
test.each([
  ['WAV', [wav()], { format: 'wav', durationMs: 1000, sampleRate: 48_000, channels: 2 }],
  ['a WAV that was broken off', [wav({ claimed: 0xffffffff })], { durationMs: 1000 }],
  ['a WAV that claims 4 GB', [wav({ claimed: 0xfffffff0 })], { durationMs: 1000 }],
  ['a WAV with other chunks', [wav({ before: ['LIST', uintLE(3), 'abc\0'] })], { durationMs: 1000 }],
  [
    'Opus',
    [begin(), oggPage(Buffer.alloc(9), 48_312n)],
    { format: 'ogg', durationMs: 1000, sampleRate: 48_000 },
  ],
  [
    'Vorbis',
    [begin(vorbisHead), oggPage(Buffer.alloc(9), 88_200n), oggPage(Buffer.alloc(9), -1n)],
    { durationMs: 2000 },
  ],
  [
    'MP3 of changing rates',
    frames(9, 1, 14, 5),
    { format: 'mp3', durationMs: (4 * 1152) / 44.1, channels: 2 },
  ],
  [
    'MP3 with a title',
    [id3(0, 0, 1, 0), Buffer.alloc(128), ...frames(9, 9, 9), Buffer.from('TAG')],
    { format: 'mp3' },
  ],
])('measures %s', async (_name, parts, info) => {
  expect(await probe(...parts)).toMatchObject({ ok: true, ...info });
});

// The page that is cut off keeps 30 bytes, so its header of 27 is whole and the file fails for its
// sizes, not its format.
test.each([
  ['a text', [Buffer.from('once upon a time')], 'sound_format'],
  ['a compressed WAV', [wav({ tag: 85 })], 'sound_codec'],
  ['a WAV of nine channels', [wav({ channels: 9 })], 'sound_metadata'],
  ['a WAV that contradicts itself', [wav({ byteRate: 1 })], 'sound_metadata'],
  ['a WAV without sound', [wav({ bytes: 0 })], 'sound_metadata'],
  ['an Ogg from the middle', [begin(opusHead(), 0)], 'sound_format'],
  ['an Ogg film', [begin(Buffer.from('\x80theora'.padEnd(40)))], 'sound_codec'],
  ['two streams', [begin(), oggPage(Buffer.alloc(9), 1n, { serial: 8 })], 'sound_format'],
  ['a page that is cut off', [begin(), oggPage(Buffer.alloc(9), 48_312n).subarray(0, 30)], 'sound_metadata'],
  ['an Ogg that ends before it begins', [begin(), oggPage(Buffer.alloc(9), 312n)], 'sound_duration'],
  ['two MP3 frames', frames(9, 9), 'sound_format'],
  ['an MP3 that changes its pitch', [...frames(9, 9, 9), mp3Frame(9, 1)], 'sound_metadata'],
  ['an MP3 with something behind it', [...frames(9, 9, 9), Buffer.alloc(5000)], 'sound_format'],
  ['a title of 256 MB', [id3(127, 127, 127, 127), ...frames(9, 9, 9)], 'sound_metadata'],
  ['a title of no size', [id3(0, 0, 200, 0), ...frames(9, 9, 9)], 'sound_metadata'],
])('refuses %s', async (_name, parts, error) => {
  // Compares the whole result, so a `found` that turned up here would fail the row.
  expect(await probe(...parts)).toEqual({ ok: false, error });
});
