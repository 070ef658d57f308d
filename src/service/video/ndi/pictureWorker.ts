// The thread that unpacks the pictures of the page: it takes too long for the one that runs the show.
import { parentPort } from 'node:worker_threads';
import { changedRect } from './changedRect.ts';
import { wordsOf } from './frameRect.ts';
import type { PackedPicture, UnpackedPicture } from './pictureThread.ts';
import { type Picture, pngReader } from './pngReader.ts';

if (!parentPort) throw new Error('pictures are unpacked only in a thread of their own');
const port = parentPort;

const readFilmed = pngReader();
let before: Picture | null = null;
let reading: Promise<void> = Promise.resolve();

port.on('message', (packed: PackedPicture) => {
  // Strictly one after the other: the other side matches answers to calls by their order, and each
  // picture is compared with the one before.
  reading = reading.then(() => read(packed));
});

async function read({ png, spare }: PackedPicture) {
  // A failed picture still gets its answer, and leaves the last good one in place for the next
  // comparison.
  const picture = await unpack(png).catch(() => null);
  if (!picture) {
    port.postMessage(null);
    return;
  }
  const { pixels, width, height } = picture;
  const dirty =
    before?.width === width && before.height === height
      ? changedRect(before.pixels, pixels, width, height)
      : { x: 0, y: 0, w: width, h: height };
  before = picture;
  // The pixels must stay here for the next comparison, so a copy is transferred. The spare serves
  // only if its length fits exactly.
  const copy = spare?.byteLength === pixels.length ? spare : new ArrayBuffer(pixels.length);
  new Uint8Array(copy).set(pixels);
  port.postMessage({ pixels: copy, width, height, dirty } satisfies UnpackedPicture, [copy]);
}

/** Rejects what is no picture. */
async function unpack(png: Uint8Array): Promise<Picture> {
  return readFilmed?.(png) ?? unpackAny(png);
}

async function unpackAny(png: Uint8Array): Promise<Picture> {
  const { default: sharp } = await import('sharp');
  const { data, info } = await sharp(png).ensureAlpha().raw().toBuffer({ resolveWithObject: true });
  const words = wordsOf(data);
  for (const [at, pixel] of words.entries()) {
    // Swaps the lowest and third bytes, red and blue, and leaves green and opacity: 0x80332211
    // becomes 0x80112233.
    words[at] = (pixel & 0xff00ff00) | ((pixel & 255) << 16) | ((pixel >>> 16) & 255);
  }
  return { pixels: data, width: info.width, height: info.height };
}
