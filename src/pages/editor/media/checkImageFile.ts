// Makes whatever people drop or choose a picture that a graphic can carry: as it is, or smaller.
import { docLimits } from '#common/document/format/limits.ts';
import { ASSET_MAX_BYTES, validateAssetDataUrl } from '#common/document/validateAssetDataUrl.ts';
import { isWholePicture } from '../../core/server/isWholePicture.ts';
import { pngPixels } from '../../core/server/pngPixels.ts';
import { svgRefusal } from '../../forms/kit/refusedLogoText.ts';
import { sanitizeSvg } from '../../forms/kit/sanitizeSvg.ts';
import './mediaTexts.ts';

export type ImageAnswer =
  | {
      readonly ok: true;
      readonly image: { readonly dataUrl: string; readonly width: number; readonly height: number };
    }
  /** `refused`: the key of a text that says why; `vars`: what it names. */
  | { readonly ok: false; readonly refused: string; readonly vars?: Readonly<Record<string, string>> };

/** What file choosers offer. */
export const pictureTypes = 'image/png,image/jpeg,image/webp,image/gif,image/svg+xml';

const MAX_FILE_BYTES = 50 * 1024 * 1024;
const MAX_SVG_BYTES = 1_000_000;
/** Below that no picture is worth looking at. */
const LEAST_BYTES = 1024;
/** More than cameras take. Each needs four bytes while it is read, beside a running show. */
const MAX_PIXELS = 64_000_000;
/** Up to here a picture stays as it is. */
const MAX_KEPT_PIXELS = 2048 * 2048;
const MAX_SIDE = 2048;
/** A drawing has no pixels of its own: a small one is drawn so large that it stays sharp. */
const DRAWING_SIDE = 480;
const ROUNDS = 7;
const SHRINK = 0.7;
/** A larger picture that would have to be smaller than that is a smear, px. */
const LEAST_SIDE = 320;
const QUALITIES = [0.9, 0.72];

/** `room`: what the graphic has left for pictures, in bytes. */
export async function checkImageFile(file: File, room: number = docLimits.assetBytes): Promise<ImageAnswer> {
  const [, type] = /^image\/(png|jpeg|webp|gif|svg\+xml)$/.exec(file.type) ?? [];
  if (!type) return refuse('control.builder.dropBadType');
  if (file.size > MAX_FILE_BYTES) return refuse('control.builder.image.fileTooLarge');
  const isDrawing = type === 'svg+xml';
  if (isDrawing && file.size > MAX_SVG_BYTES) return refuse('control.builder.image.svgTooLarge');
  const budget = Math.min(ASSET_MAX_BYTES, room);
  if (budget < LEAST_BYTES) return refuse('control.builder.image.budgetFull');

  const source = isDrawing ? await drawingUrl(file) : { url: URL.createObjectURL(file) };
  if ('refused' in source) return source;
  try {
    const picture = await load(source.url);
    if (!picture) {
      const isHuge = (await pngPixels(file)) > MAX_PIXELS;
      return refuse(`control.builder.image.${isHuge ? 'tooManyPixels' : 'invalid'}`);
    }
    if (!isDrawing) {
      // It may have been moved since it was chosen.
      const bytes = await file.arrayBuffer().catch(() => null);
      if (!bytes) return refuse('control.builder.image.invalid');
      if (!isWholePicture(bytes)) return refuse('control.builder.image.cutOff');
    }
    const { naturalWidth: width, naturalHeight: height } = picture;
    if (width * height > MAX_PIXELS) return refuse('control.builder.image.tooManyPixels');
    // Only now is it unpacked.
    if (
      !(await picture.decode().then(
        () => true,
        () => false,
      ))
    )
      return refuse('control.builder.image.invalid');
    const scale = isDrawing ? Math.max(1, DRAWING_SIDE / Math.max(width, height)) : 1;
    // What moves stands still, and a drawing becomes pixels.
    const isRedrawn = isDrawing || type === 'gif';
    const keep = () =>
      isRedrawn ? encode(drawn(picture, scale), 'image/png') : { bytes: file, width, height };
    const kept = width * height <= MAX_KEPT_PIXELS ? await keep() : null;
    const fitting = kept && kept.bytes.size <= budget ? kept : await shrink(picture, scale, budget);
    if (!fitting)
      return refuse(
        room < ASSET_MAX_BYTES ? 'control.builder.image.budgetFull' : 'control.builder.dropTooLarge',
      );
    const dataUrl = await readDataUrl(fitting.bytes);
    // A file may be another picture than it says.
    if (!dataUrl || !validateAssetDataUrl(dataUrl).ok) return refuse('control.builder.image.invalid');
    return { ok: true, image: { dataUrl, width: fitting.width, height: fitting.height } };
  } finally {
    URL.revokeObjectURL(source.url);
  }
}

type Refused = Extract<ImageAnswer, { ok: false }>;
const refuse = (refused: string): Refused => ({ ok: false, refused });

/** Only drawings without scripts and without anything from elsewhere. */
async function drawingUrl(file: File): Promise<{ readonly url: string } | Refused> {
  try {
    return { url: sanitizeSvg(await file.text()).dataUrl };
  } catch (error) {
    const refusal = svgRefusal(error);
    if (!refusal) return refuse('control.builder.image.invalid');
    return { ok: false, refused: refusal.key, vars: refusal.vars };
  }
}

/** Null for what the browser can't draw. */
function load(url: string): Promise<HTMLImageElement | null> {
  const picture = new Image();
  return new Promise((resolve) => {
    picture.onload = () => resolve(picture.naturalWidth > 0 && picture.naturalHeight > 0 ? picture : null);
    picture.onerror = () => resolve(null);
    picture.src = url;
  });
}

interface Encoded {
  readonly bytes: Blob;
  readonly width: number;
  readonly height: number;
}

async function shrink(picture: HTMLImageElement, scale: number, budget: number): Promise<Encoded | null> {
  const larger = Math.max(picture.naturalWidth, picture.naturalHeight);
  const first = drawn(picture, Math.min(scale, MAX_SIDE / larger));
  const least = Math.min(LEAST_SIDE, larger);
  for (let round = 0; round < ROUNDS; round++) {
    const canvas = round === 0 ? first : drawn(first, SHRINK ** round);
    if (Math.max(canvas.width, canvas.height) < least) return null;
    for (const quality of QUALITIES) {
      const encoded = await encode(canvas, 'image/webp', quality);
      if (encoded.bytes.size <= budget) return encoded;
    }
  }
  return null;
}

function drawn(source: HTMLImageElement | OffscreenCanvas, scale: number): OffscreenCanvas {
  const isImage = source instanceof HTMLImageElement;
  const [width, height] = [
    isImage ? source.naturalWidth : source.width,
    isImage ? source.naturalHeight : source.height,
  ].map((side) => Math.max(1, Math.round(side * scale))) as [number, number];
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext('2d');
  if (context) context.imageSmoothingQuality = 'high';
  context?.drawImage(source, 0, 0, width, height);
  return canvas;
}

async function encode(canvas: OffscreenCanvas, type: string, quality = 1): Promise<Encoded> {
  const { width, height } = canvas;
  return { bytes: await canvas.convertToBlob({ type, quality }), width, height };
}

function readDataUrl(bytes: Blob): Promise<string | null> {
  const reader = new FileReader();
  return new Promise((resolve) => {
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => resolve(null);
    reader.readAsDataURL(bytes);
  });
}
