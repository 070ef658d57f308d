/*
 * Checks that both kernels turn premultiplied pixels into the expected bytes, that pictures stay
 * complete while two buffers alternate, that bad regions are refused, and that changedRect gives a
 * tight bounding region. Small pictures let the expected bytes be written out by hand, and a
 * larger one compares the kernels with each other. Asking for 'wasm-simd' throws where the runtime
 * lacks it, so those cases fail there rather than quietly test the other kernel.
 */
import { expect, test } from 'vitest';
import { changedRect } from './changedRect.ts';
import { FrameAssembler } from './frameAssembler.ts';
import type { FrameRect } from './frameRect.ts';

const pixel = (...bytes: number[]) => Uint8Array.from(bytes);

// With transparency a colour becomes colour × 255 / opacity, rounded: 10 at 128 is 19.9, so 20.
// Opacity 0 gives all zeros. Without transparency the colours stay and the opacity becomes 255.
test.each([
  [pixel(10, 20, 30, 128), true, [20, 40, 60, 128]],
  [pixel(255, 0, 0, 255), true, [255, 0, 0, 255]],
  [pixel(9, 9, 9, 0), true, [0, 0, 0, 0]],
  [pixel(10, 20, 30, 128), false, [10, 20, 30, 255]],
])('the pixel %s with transparency %s', (bytes, alpha, expected) => {
  for (const kernel of ['js', 'wasm-simd'] as const) {
    const frame = new FrameAssembler(kernel);
    frame.resize(1, 1);
    frame.apply(bytes, { x: 0, y: 0, w: 1, h: 1 }, alpha);
    expect([...frame.latest]).toEqual(expected);
  }
});

test('both ways give the same bytes for every colour and opacity', () => {
  const pictures = (['js', 'wasm-simd'] as const).map((kernel) => {
    const frame = new FrameAssembler(kernel);
    frame.resize(259, 256);
    // Each row has one opacity, 0 to 255, and each column one colour; in the last column 256 wraps
    // to 0 in a byte.
    const bytes = Uint8Array.from({ length: 257 * 256 * 4 }, (_, at) =>
      at % 4 === 3 ? Math.floor(at / 4 / 257) : (at >> 2) % 257,
    );
    // Starting at x 1 in a picture 259 wide leaves a column free on both sides, so a kernel that
    // writes past its rows shows up too.
    frame.apply(bytes, { x: 1, y: 0, w: 257, h: 256 }, true);
    return Buffer.from(frame.latest);
  });
  expect(pictures[0]?.equals(pictures[1] as Buffer)).toBe(true);
});

test('the newest picture holds every region, though two take turns', () => {
  const frame = new FrameAssembler();
  frame.resize(8, 2);
  const regions: [FrameRect, number][] = [
    [{ x: 0, y: 0, w: 2, h: 1 }, 1],
    [{ x: 7, y: 1, w: 1, h: 1 }, 2],
    [{ x: 4, y: 0, w: 1, h: 2 }, 3],
    [{ x: 1, y: 0, w: 1, h: 1 }, 4],
  ];
  for (const [rect, value] of regions) {
    frame.apply(new Uint8Array(rect.w * rect.h * 4).fill(value), rect, false);
  }
  // Sixteen pixels in two rows of eight: the 4 has replaced the second 1, and the 3 stands at 4
  // and 12, one row apart.
  const blue = [...frame.latest].filter((_, at) => at % 4 === 0);
  expect(blue).toEqual([1, 4, 0, 0, 3, 0, 0, 0, 0, 0, 0, 0, 3, 0, 0, 2]);
});

test.each([
  [{ x: 3, y: 0, w: 2, h: 1 }, 8, 'region 2x1@3,0 is outside the 4x1 frame'],
  [{ x: 0.5, y: 0, w: 1, h: 1 }, 8, 'region 1x1@0.5,0 is outside the 4x1 frame'],
  [{ x: 2, y: 0, w: 2, h: 1 }, 7, 'region carries 7 bytes, needs 8'],
])('refuses %j with %i bytes', (rect, length, message) => {
  const frame = new FrameAssembler();
  frame.resize(4, 1);
  expect(() => frame.apply(new Uint8Array(length), rect, true)).toThrow(message);
});

test('the changed region is the smallest that holds all differences', () => {
  const before = Buffer.alloc(8 * 6 * 4);
  const after = Buffer.from(before);
  expect(changedRect(before, after, 8, 6)).toBeNull();
  for (const [x, y] of [
    [2, 4],
    [5, 1],
    [3, 2],
  ] as const) {
    // Only the opacity byte differs. The columns run from 2 to 5 and the rows from 1 to 4, hence 4
    // × 4 at 2,1.
    after[(y * 8 + x) * 4 + 3] = 1;
  }
  expect(changedRect(before, after, 8, 6)).toEqual({ x: 2, y: 1, w: 4, h: 4 });
});
