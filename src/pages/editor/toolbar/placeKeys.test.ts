/*
 * Runs placeKeys on keys of 78 by 30 px with a gap of 8 in a view of 1000 by 500, one row for each
 * way a place is chosen.
 */
import { expect, test } from 'vitest';
import type { Rect } from '#common/lib/rects.ts';
import { placeKeys } from './placeKeys.ts';

const rect = (x: number, y: number, w: number, h: number): Rect => ({ x, y, w, h });
const view = rect(0, 0, 1000, 500);
const middle = rect(400, 200, 200, 50);

// Above `middle` is 200 - 8 - 30 = 162, below it 200 + 50 + 8 = 258, and at its right edge 400 +
// 200 - 78 = 522.
test.each<[string, Rect, Rect[], { x: number; y: number }]>([
  ['above', middle, [], { x: 400, y: 162 }],
  ['below at the upper edge', rect(400, 10, 200, 50), [], { x: 400, y: 68 }],
  [
    'where no other is hidden',
    middle,
    [rect(300, 100, 150, 90), rect(300, 260, 150, 90)],
    { x: 522, y: 162 },
  ],
  ['over the panel behind all', middle, [rect(0, 0, 1000, 500)], { x: 400, y: 162 }],
  [
    'over as little as possible',
    middle,
    [rect(0, 0, 1000, 199), rect(0, 268, 1000, 200), rect(0, 199, 395, 60), rect(605, 199, 395, 60)],
    { x: 400, y: 258 },
  ],
  ['in sight on what fills the view', rect(-50, -50, 1200, 700), [], { x: 0, y: 0 }],
])('the keys stand %s', (_, selection, others, place) => {
  expect(placeKeys({ selection, others, view }, { w: 78, h: 30 }, { x: 8, y: 8 })).toEqual(place);
});
