/*
 * Paints two small pictures on an OffscreenCanvas and checks what hasOwnGround says of each. A red
 * area that fills the canvas counts as a ground; letters without one do not.
 */
import { expect, test } from 'vitest';
import { hasOwnGround } from './hasOwnGround.ts';

function drawn(draw: (context: OffscreenCanvasRenderingContext2D) => void): Promise<Blob> {
  const canvas = new OffscreenCanvas(400, 160);
  draw(canvas.getContext('2d') as OffscreenCanvasRenderingContext2D);
  return canvas.convertToBlob();
}

test.each<[string, boolean, Parameters<typeof drawn>[0]]>([
  [
    'white letters on a red sign',
    true,
    (context) => {
      context.fillStyle = 'red';
      context.fillRect(0, 0, 400, 160);
    },
  ],
  [
    'letters alone',
    false,
    (context) => {
      // Nothing is painted behind the letters, so the pixels around them stay transparent.
      context.font = '900 140px sans-serif';
      context.fillText('ACME', 0, 140, 400);
    },
  ],
])('%s: %s', async (_, answer, draw) => {
  expect(await hasOwnGround(await drawn(draw))).toBe(answer);
});
