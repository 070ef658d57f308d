/*
 * Checks resizing, turning and slanting of transformed elements by dragging. The resize cases send
 * points of the frame through drawnMatrix and seenAt, so that the drag and the corners are
 * compared where they are seen. The angle cases expect whole degrees, worked out from a shared
 * frame whose middle is (500, 250).
 */
import { expect, test } from 'vitest';
import type { StyleSpec } from '#common/document/format/style.ts';
import { drawnMatrix, seenAt } from './drawn.ts';
import { resizeTurned, rotateFromDrag, skewFromDrag } from './turned.ts';

const frame = { x: 400, y: 200, w: 200, h: 100 };
const box = { w: 1920, h: 1080 };

test.each<[string, StyleSpec]>([
  ['turned', { rotate: 30 }],
  ['on its head', { rotate: 180 }],
  ['slanted about its corner', { skewX: -20, rotate: 10, transformOrigin: 'top-left' }],
  ['mirrored', { flipX: true, rotate: 45, transformOrigin: 'bottom' }],
  ['tilted back', { tiltX: 30 }],
  ['tilted aside', { tiltY: 30, perspective: 600 }],
])('a grip of an element that is %s follows the pointer, and the opposite corner stays', (_, style) => {
  const seen = (of: typeof frame, corner: 'nw' | 'se') =>
    seenAt(
      drawnMatrix(of, style),
      corner === 'nw' ? { x: of.x, y: of.y } : { x: of.x + of.w, y: of.y + of.h },
    );
  // 60 to the right and 40 down in its own axes.
  const from = seenAt(drawnMatrix(frame, style), { x: 600, y: 300 });
  const to = seenAt(drawnMatrix(frame, style), { x: 660, y: 340 });
  const [dx, dy] = [to.x - from.x, to.y - from.y];
  const next = resizeTurned('se', dx, dy, frame, style, { box });
  const isTilted = style.tiltX !== undefined || style.tiltY !== undefined;
  // In perspective a new size also changes how the frame is seen, so 60 and 40 don't settle it
  // alone.
  if (!isTilted) expect(next).toMatchObject({ w: 260, h: 140 });
  const [before, after] = [seen(frame, 'nw'), seen(next, 'nw')];
  // The place is rounded to whole px at the end: up to 0.5 each way, about 0.71 together.
  expect(Math.hypot(before.x - after.x, before.y - after.y)).toBeLessThan(1);
  const grip = seen(next, 'se');
  const pointer = seen(frame, 'se');
  expect(Math.hypot(pointer.x + dx - grip.x, pointer.y + dy - grip.y)).toBeLessThan(1);
});

test('the handle turns it by as much as the pointer goes round, the short way', () => {
  const above = { x: 500, y: 100 };
  const right = { x: 650, y: 250 };
  expect(rotateFromDrag(above, right, frame, {}, false)).toBe(90);
  // 170 + 90 = 260, which comes back as 260 - 360.
  expect(rotateFromDrag(above, right, frame, { rotate: 170 }, false)).toBe(-100);
  expect(rotateFromDrag(above, { x: 540, y: 100 }, frame, {}, true)).toBe(15);
});

// From the middle the lever is 50 px: atan(50 / 50) is 45. With the pivot on the lower edge it is
// -100, hence -45. 9999 / 100 gives about 89.4, cut to 75.
test.each<[string, 'x' | 'y', number, number, StyleSpec, number]>([
  ['the lower handle to the right', 'x', 50, 0, {}, 45],
  ['turned, it slants along itself', 'x', 0, 50, { rotate: 90 }, 45],
  ['the handle is above when it stands on its lower edge', 'x', 100, 0, { transformOrigin: 'bottom' }, -45],
  ['no further than the format allows', 'y', 0, 9999, {}, 75],
])('slanting: %s', (_, axis, dx, dy, style, degrees) => {
  expect(skewFromDrag(axis, dx, dy, frame, style, false)).toBe(degrees);
});
