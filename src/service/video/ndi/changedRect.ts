import { BYTES_PER_PIXEL, type FrameRect, wordsOf } from './frameRect.ts';

/** The smallest region that holds all pixels in which two pictures of one size differ; null when they are the same. */
export function changedRect(before: Buffer, after: Buffer, width: number, height: number): FrameRect | null {
  const stride = width * BYTES_PER_PIXEL;
  const isSameRow = (y: number) => {
    const start = y * stride;
    return before.compare(after, start, start + stride, start, start + stride) === 0;
  };
  let top = 0;
  while (top < height && isSameRow(top)) top += 1;
  if (top === height) return null;
  let bottom = height - 1;
  while (isSameRow(bottom)) bottom -= 1;

  const old = wordsOf(before);
  const now = wordsOf(after);
  let left = width;
  let right = -1;
  for (let y = top; y <= bottom; y += 1) {
    const start = y * width;
    let x = 0;
    while (x < left && old[start + x] === now[start + x]) x += 1;
    left = x;
    x = width - 1;
    while (x > right && old[start + x] === now[start + x]) x -= 1;
    right = x;
  }
  return { x: left, y: top, w: right - left + 1, h: bottom - top + 1 };
}
