import type { ProfilePhoto } from '#common/domain/bridge/account.ts';

export interface EncodedPhoto extends ProfilePhoto {
  /** A data address. */
  readonly previewUrl: string;
}
export type PhotoError = 'TOO_LARGE' | 'ENCODE_FAILED';

const MAX_BYTES = 10 * 1024 * 1024;
/** Graphics show it at no more than half of this. */
const MAX_SIDE_PX = 800;
const QUALITY = 0.9;
/** Faces stand in the upper part of a portrait. */
const PORTRAIT_TOP = 0.2;

/** The middle of the picture as a square JPEG. Rejects with a `PhotoError` as message. */
export async function encodeProfilePhoto(file: Blob): Promise<EncodedPhoto> {
  if (file.size > MAX_BYTES) throw failure('TOO_LARGE');
  const picture = await createImageBitmap(file).catch(() => null);
  if (!picture) throw failure('ENCODE_FAILED');
  const { left, top, side } = photoCrop(picture.width, picture.height);
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = Math.min(MAX_SIDE_PX, side);
  const context = canvas.getContext('2d');
  if (!context) throw failure('ENCODE_FAILED');
  context.drawImage(picture, left, top, side, side, 0, 0, canvas.width, canvas.height);
  picture.close();
  const previewUrl = canvas.toDataURL('image/jpeg', QUALITY);
  const [, mime, dataBase64] = /^data:([^;,]+);base64,(.+)$/.exec(previewUrl) ?? [];
  if (!mime || !dataBase64) throw failure('ENCODE_FAILED');
  return { mime, dataBase64, previewUrl };
}

export function photoCrop(width: number, height: number) {
  const side = Math.min(width, height);
  return {
    side,
    left: Math.round((width - side) / 2),
    top: Math.round((height - side) * PORTRAIT_TOP),
  };
}

function failure(code: PhotoError): Error {
  return new Error(code);
}
