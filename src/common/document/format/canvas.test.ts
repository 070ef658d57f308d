/*
 * Checks which canvas sizes are accepted, what replaces a malformed one, and which keep a graphic
 * off air.
 */
import { expect, test } from 'vitest';
import { canvasOffAir, docCanvas, isCanvasSize } from './canvas.ts';

test('a picture for social media stays off air', () => {
  expect([{ w: 1080, h: 1350 }, { w: 1080, h: 1350, d: 1 }, { w: 5, h: 5 }, null].map(isCanvasSize)).toEqual([
    true,
    false,
    false,
    false,
  ]);
  expect(docCanvas({ canvas: { w: '5' } })).toEqual({ w: 1920, h: 1080 });
  const portrait = { canvas: { w: 1080, h: 1920 } };
  const square = { canvas: { w: 1080, h: 1080 }, canvasOnAir: true };
  // 1080 × 1080 isn't among the on-air sizes, so `canvasOnAir` doesn't help the square.
  expect([{}, portrait, { ...portrait, canvasOnAir: true }, square].map(canvasOffAir)).toEqual([
    false,
    true,
    false,
    true,
  ]);
});
