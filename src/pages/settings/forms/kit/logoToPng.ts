interface Limits {
  readonly maxW: number;
  readonly maxH: number;
  /** Letters of the address that is stored. */
  readonly maxBytes: number;
}

const ROUNDS = 8;
const SHRINK = 0.8;

/**
 * An uploaded logo as the address of a PNG that fits the box, made smaller until it fits the limit. What is still larger
 * after eight rounds is given all the same: the caller refuses it. Rejects what is no picture.
 */
export async function logoToPng(file: File, { maxW, maxH, maxBytes }: Limits): Promise<string> {
  // Drawings can hold scripts and addresses of other machines.
  if (/svg/i.test(file.type) || /\.svg$/i.test(file.name)) throw new Error('SVG files are not taken');
  const picture = await createImageBitmap(file);
  const canvas = document.createElement('canvas');
  const context = canvas.getContext('2d');
  if (!context) throw new Error('no 2d context');
  let share = Math.min(1, maxW / picture.width, maxH / picture.height);
  let url = '';
  for (let round = 0; round < ROUNDS; round++) {
    canvas.width = Math.max(1, Math.round(picture.width * share));
    canvas.height = Math.max(1, Math.round(picture.height * share));
    context.drawImage(picture, 0, 0, canvas.width, canvas.height);
    url = canvas.toDataURL('image/png');
    if (url.length <= maxBytes || (canvas.width === 1 && canvas.height === 1)) break;
    share *= SHRINK;
  }
  picture.close();
  return url;
}
