const PNG = 0x89504e47;

/** How many pixels a PNG says it has; 0 for other files. Browsers don't tell of one that is too large for them. */
export async function pngPixels(file: Blob): Promise<number> {
  const bytes = await file
    .slice(0, 24)
    .arrayBuffer()
    .catch(() => new ArrayBuffer(0));
  const data = new DataView(bytes);
  return data.byteLength === 24 && data.getUint32(0) === PNG ? data.getUint32(16) * data.getUint32(20) : 0;
}
