// The thread that unpacks the pictures of the page: it takes too long for the one that runs the show.
import { parentPort } from 'node:worker_threads';
import sharp from 'sharp';
import { changedRect, wordsOf } from './changedRect.ts';
import type { PackedPicture, UnpackedPicture } from './pictureThread.ts';

if (!parentPort) throw new Error('pictures are unpacked only in a thread of their own');
const port = parentPort;

/** Red, green, blue, opacity. */
interface Picture {
  readonly data: Buffer;
  readonly info: { readonly width: number; readonly height: number };
}

let before: Picture | null = null;
let reading: Promise<void> = Promise.resolve();

port.on('message', (packed: PackedPicture) => {
  reading = read(packed, reading);
});

/** Two pictures may be unpacked at once, but they leave in their order. */
async function read({ png, spare }: PackedPicture, earlier: Promise<void>) {
  const picture = await unpack(png).catch(() => null);
  await earlier;
  if (!picture) {
    port.postMessage(null);
    return;
  }
  const { data, info } = picture;
  const { width, height } = info;
  const isSameSize = before?.info.width === width && before.info.height === height;
  const dirty =
    before && isSameSize
      ? changedRect(before.data, data, width, height)
      : { x: 0, y: 0, w: width, h: height };
  before = picture;
  const pixels = spare?.byteLength === data.length ? spare : new ArrayBuffer(data.length);
  toBgra(wordsOf(data), new Uint32Array(pixels));
  port.postMessage({ pixels, width, height, dirty } satisfies UnpackedPicture, [pixels]);
}

/** Rejects what is no picture. */
async function unpack(png: Uint8Array): Promise<Picture> {
  return sharp(png).ensureAlpha().raw().toBuffer({ resolveWithObject: true });
}

function toBgra(from: Uint32Array, to: Uint32Array) {
  for (let at = 0; at < from.length; at += 1) {
    const pixel = from[at] as number;
    to[at] = (pixel & 0xff00ff00) | ((pixel & 255) << 16) | ((pixel >>> 16) & 255);
  }
}
