import { pngPixels } from '../../core/server/pngPixels.ts';
import { SvgRefused, sanitizeSvg } from './sanitizeSvg.ts';

interface Limits {
  readonly maxW: number;
  readonly maxH: number;
  /** Letters of the address that is stored. */
  readonly maxBytes: number;
}

/** A picture with more pixels than this browser unpacks. */
export class PictureTooLarge extends Error {}

/** More than cameras take. */
const MANY_PIXELS = 64_000_000;
const SVG_MAX_BYTES = 1_000_000;
const ROUNDS = 8;
const SHRINK = 0.8;

/**
 * An uploaded logo as the address of a PNG that fits the box, made smaller until it fits the limit. What is still larger
 * after eight rounds is given all the same: the caller refuses it. Rejects what is no picture; `refusedLogoText` says why.
 */
export async function logoToPng(file: File, { maxW, maxH, maxBytes }: Limits): Promise<string> {
  const isDrawing = /svg/i.test(file.type) || /\.svg$/i.test(file.name);
  const picture = isDrawing ? await loadDrawing(file) : await loadPhoto(file);
  if (picture.width === 0 || picture.height === 0) throw new Error('zero-size image');
  const canvas = document.createElement('canvas');
  const context = canvas.getContext('2d');
  if (!context) throw new Error('no 2d context');
  // A drawing has no pixels of its own: it is as sharp as its place allows, however small it says it is.
  const largest = isDrawing ? Infinity : 1;
  let share = Math.min(largest, maxW / picture.width, maxH / picture.height);
  let url = '';
  for (let round = 0; round < ROUNDS; round++) {
    canvas.width = Math.max(1, Math.round(picture.width * share));
    canvas.height = Math.max(1, Math.round(picture.height * share));
    context.drawImage(picture, 0, 0, canvas.width, canvas.height);
    url = canvas.toDataURL('image/png');
    if (url.length <= maxBytes || (canvas.width === 1 && canvas.height === 1)) break;
    share *= SHRINK;
  }
  if (picture instanceof ImageBitmap) picture.close();
  return url;
}

async function loadPhoto(file: File): Promise<ImageBitmap> {
  try {
    return await createImageBitmap(file);
  } catch (fault) {
    throw (await pngPixels(file)) > MANY_PIXELS ? new PictureTooLarge() : fault;
  }
}

async function loadDrawing(file: File): Promise<HTMLImageElement> {
  if (file.size > SVG_MAX_BYTES) throw new SvgRefused('size');
  const image = new Image();
  image.src = sanitizeSvg(await file.text()).dataUrl;
  await image.decode();
  return image;
}
