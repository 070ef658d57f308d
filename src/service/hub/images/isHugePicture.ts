/**
 * A few bytes can claim a picture that takes gigabytes to draw: it would end the pages on air. `bytes` may be the
 * beginning of a file; what can't be read counts as harmless, since no page draws it.
 */
export async function isHugePicture(bytes: Buffer, maxSide: number): Promise<boolean> {
  const { default: sharp } = await import('sharp');
  // Reads the head alone.
  const size = await sharp(bytes, { limitInputPixels: false })
    .metadata()
    .catch(() => null);
  return size !== null && Math.max(size.width, size.height) > maxSide;
}
