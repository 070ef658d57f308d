/*
 * Tells whether a chosen file can serve as number art, from cheap checks to costly ones: declared
 * type, byte size, a real decode, then the side lengths. The first check that fails decides the
 * state, so a file of a wrong type is never read.
 */
import { uploadLimits } from '#common/domain/uploadLimits.ts';
import { isWholePicture } from '../../../core/server/isWholePicture.ts';
import type { ArtCheck } from './artImport.ts';

const { bytes, minSide, maxSide } = uploadLimits.numberArt;
export const ART_TYPES = 'image/png,image/webp';

/** What the service would refuse is told at once. */
export async function checkArtFile(file: File): Promise<ArtCheck> {
  if (!isArtType(file)) return { state: 'type' };
  if (file.size > bytes) return { state: 'size' };
  const picture = await createImageBitmap(file).catch(() => null);
  if (!picture || !isWholePicture(await file.arrayBuffer())) return { state: 'decode' };
  // The sides are taken before close(), since a closed bitmap reports 0 for both.
  const { width: w, height: h } = picture;
  picture.close();
  return Math.min(w, h) < minSide || Math.max(w, h) > maxSide ? { state: 'dims', w, h } : { state: 'ok' };
}

export function isArtType({ type }: File): boolean {
  return ART_TYPES.split(',').includes(type);
}
