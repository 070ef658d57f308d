// Browsers draw the part of a broken off file that is there, as if it were the picture.

const PNG = 0x89504e47;
const JPEG = 0xffd8;
const RIFF = 0x52494646;
const END_OF_PNG = 0x49454e44;

/** False when the file of a PNG, JPEG or WebP ends before the picture does. */
export function isWholePicture(bytes: ArrayBuffer): boolean {
  const data = new DataView(bytes);
  if (data.byteLength < 12) return false;
  if (data.getUint32(0) === PNG) return isWholePng(data);
  if (data.getUint16(0) === JPEG) return isWholeJpeg(data);
  return data.getUint32(0) !== RIFF || data.getUint32(4, true) + 8 <= data.byteLength;
}

function isWholePng(data: DataView): boolean {
  // Each part: its length, its name, what it holds, a sum.
  for (let at = 8; at + 12 <= data.byteLength; at += 12 + data.getUint32(at)) {
    if (data.getUint32(at + 4) === END_OF_PNG) return true;
  }
  return false;
}

function isWholeJpeg(data: DataView): boolean {
  const end = data.byteLength - 1;
  let at = 2;
  while (at < end) {
    const mark = data.getUint8(at) === 0xff ? data.getUint8(at + 1) : 0;
    if (mark === 0xd9) return true;
    // Between its marks stand the pixels, where 0 and the marks of restarts mean nothing.
    const isPixels = mark === 0 || mark === 0xff || (mark >= 0xd0 && mark <= 0xd7);
    if (isPixels) at += 1;
    else if (at + 4 > end) return false;
    // Also over the small picture that cameras put into the file.
    else at += 2 + data.getUint16(at + 2);
  }
  return false;
}
