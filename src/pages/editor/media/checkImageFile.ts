import { docLimits } from '#common/document/format/limits.ts';
import { ASSET_MAX_BYTES, validateAssetDataUrl } from '#common/document/validateAssetDataUrl.ts';
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);

export type ImageAnswer =
  | {
      readonly ok: true;
      readonly image: { readonly dataUrl: string; readonly width: number; readonly height: number };
    }
  /** `refused`: the key of a text that says why. */
  | { readonly ok: false; readonly refused: string };

/** A file as a picture that a graphic can carry. `room`: what the graphic has left for pictures, in bytes. */
export async function checkImageFile(file: File, room: number = docLimits.assetBytes): Promise<ImageAnswer> {
  const refuse = (refused: string): ImageAnswer => ({ ok: false, refused });
  if (!/^image\/(png|jpeg|webp)$/.test(file.type)) return refuse('control.builder.dropBadType');
  if (file.size > ASSET_MAX_BYTES) return refuse('control.builder.dropTooLarge');
  if (file.size > room) return refuse('control.builder.image.budgetFull');
  const dataUrl = await readDataUrl(file);
  const size = dataUrl && validateAssetDataUrl(dataUrl).ok ? await sizeOf(file) : null;
  return dataUrl && size
    ? { ok: true, image: { dataUrl, ...size } }
    : refuse('control.builder.image.invalid');
}

function readDataUrl(file: File): Promise<string | null> {
  const reader = new FileReader();
  return new Promise((resolve) => {
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => resolve(null);
    reader.readAsDataURL(file);
  });
}

/** Null for what the browser can't draw. */
async function sizeOf(file: File): Promise<{ width: number; height: number } | null> {
  const picture = await createImageBitmap(file).catch(() => null);
  if (!picture) return null;
  const { width, height } = picture;
  picture.close();
  return { width, height };
}
