import { palettesFromColours, sampleLogoColours } from './logoColours.ts';
import type { Palette } from './withQuietColours.ts';

/** A logo is looked at no larger than that, px. */
const LONGEST = 96;

/** One to three palettes of the picture's colours; some that suit everybody where it can't be read. Never fails. */
export async function logoPalettes(imageUrl: string): Promise<readonly Palette[]> {
  return palettesFromColours(sampleLogoColours(await pixelsOf(imageUrl).catch(() => [])));
}

async function pixelsOf(imageUrl: string): Promise<ArrayLike<number>> {
  const image = new Image();
  image.src = imageUrl;
  await image.decode();
  const { naturalWidth, naturalHeight } = image;
  if (naturalWidth === 0) return [];
  const scale = Math.min(1, LONGEST / Math.max(naturalWidth, naturalHeight));
  const [width, height] = [naturalWidth, naturalHeight].map((side) =>
    Math.max(1, Math.round(side * scale)),
  ) as [number, number];
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext('2d');
  if (!context) return [];
  context.drawImage(image, 0, 0, width, height);
  return context.getImageData(0, 0, width, height).data;
}
