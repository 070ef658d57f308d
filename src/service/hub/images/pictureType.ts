import { sniffStillImage } from '../server/imageHeaders.ts';

const types = { png: 'image/png', jpg: 'image/jpeg', webp: 'image/webp', gif: 'image/gif' };

/** By the picture's own first bytes; null for what is none. */
export function pictureType(bytes: Buffer): string | null {
  const image = sniffStillImage(bytes);
  return image && types[image.ext];
}
