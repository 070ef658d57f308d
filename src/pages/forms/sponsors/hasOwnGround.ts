/** px; enough to tell letters from a sign. */
const SIDE = 48;
/** Of the picture that is filled: a round sign fills 78 %. */
const FILLED = 0.75;

/** Whether a logo stands on a ground of its own: in one colour nothing but a box would be left of it. */
export async function hasOwnGround(file: Blob): Promise<boolean> {
  const picture = await createImageBitmap(file, { resizeWidth: SIDE, resizeHeight: SIDE }).catch(() => null);
  const context = picture && new OffscreenCanvas(SIDE, SIDE).getContext('2d');
  if (!context) return false;
  context.drawImage(picture, 0, 0);
  picture.close();
  const { data } = context.getImageData(0, 0, SIDE, SIDE);
  let filled = 0;
  for (let at = 3; at < data.length; at += 4) if ((data[at] ?? 0) > 127) filled += 1;
  return filled / (SIDE * SIDE) > FILLED;
}
