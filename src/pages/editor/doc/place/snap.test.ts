/*
 * Checks by plain numbers how frames hold to lines and gaps when they are moved or resized. The
 * tests share no state but a fixed picture and a helper that makes frames, so each result can be
 * reckoned by hand.
 */
import { expect, test } from 'vitest';
import { equalSpacing, resizeByGrip, snapMove, snapResize } from './snap.ts';
import { resizeInShape, snapShape } from './snapShape.ts';

const box = { w: 1000, h: 500 };
/**
 * Neighbours at y 300 share no height with a frame at 100 to 150: they give lines to hold to, but
 * no gaps.
 */
const at = (x: number, y = 100, w = 100, h = 50) => ({ x, y, w, h });

// In the first case the middle, 253, is 1 px from 254, while both sides are 3 px from their lines:
// the frame moves by 1.
test.each([
  ['the closer line wins', at(203), [at(200, 300), at(0, 300, 254)], 204, [254]],
  ['of equal ways the left edge counts', at(203), [at(200, 300, 256)], 200, [200]],
  ['the middle of the picture', at(453.4), [], 450, [500]],
  ['nothing near: whole pixels', at(301.6, 20), [], 302, []],
] as const)('a moved frame holds to lines: %s', (_, frame, others, x, lines) => {
  const { frame: held, guides } = snapMove(frame, { box, others, threshold: 6 });
  expect([held.x, guides.v]).toEqual([x, lines]);
});

test('the edges of the picture go before nearer lines', () => {
  // The bottom, 102, is only 1 px from the neighbour at 103, yet the top goes 4 px to 0.
  const targets = { box, others: [at(300, 103, 100, 9)], threshold: 6, edges: { v: [0, 1000], h: [0, 500] } };
  expect(snapMove(at(897, 4, 100, 98), targets).frame).toEqual(at(900, 0, 100, 98));
});

// In the `nw` case the right and bottom sides lie on 1000 and 500 already. If they counted, their
// way of 0 would win and the factor would be 1.
test.each([
  ['its right side meets the edge', 'se', at(0, 0, 996, 300), 1000 / 996, { v: [1000], h: [] }],
  ['the nearer side leads', 'se', at(0, 0, 996, 498), 500 / 498, { v: [], h: [500] }],
  ['only what moves counts', 'nw', at(4, 200, 996, 300), 1000 / 996, { v: [0], h: [] }],
  ['nothing near', 'se', at(20, 20, 200, 100), 1, { v: [], h: [] }],
] as const)('who keeps its shape holds to one line: %s', (_, grip, frame, by, lines) => {
  expect(snapShape(grip, frame, { box, others: [], threshold: 6 })).toEqual({
    by: expect.closeTo(by),
    guides: { ...lines, gaps: [] },
  });
});

test.each([
  ['se', at(184, 77, 288, 94), at(184, 77, 311, 102), 182],
  ['se', at(44, 126, 384, 120), at(44, 126, 392, 123), 253],
  ['nw', at(164, 183, 105, 28), at(166, 184, 103, 27), 180],
] as const)('an edge lies on the very line that holds it: %s of %j', (grip, base, wanted, line) => {
  // This box is much larger than that of the limits, to keep its middle away: in the second case a
  // height of 500 would pull the bottom from 249 to 250, not 253.
  const targets = { box: { w: 5000, h: 5000 }, others: [], threshold: 6, lines: { v: [], h: [line] } };
  const limits = { box, aspect: base.w / base.h };
  const { frame, guides } = resizeInShape(grip, wanted, base, limits, targets);
  // First case: the height 102 becomes 105, and 77 + 105 = 182. Reckoned from the rounded width of
  // 311 it would be about 104.49, and the edge would land on 181.
  expect([guides.h, grip === 'nw' ? frame.y : frame.y + frame.h]).toEqual([[line], line]);
});

test.each([
  ['midway', [at(0), at(400)], 197, 200, [100, 100]],
  ['as far as the two before', [at(0), at(130)], 263, 260, [30, 30]],
  ['as far as the two behind', [at(500), at(650)], 352, 350, [50, 50]],
  ['not across other rows', [at(0, 300), at(400, 300)], 197, null, []],
] as const)('gaps are made equal: %s', (_, others, x, held, gaps) => {
  const found = equalSpacing(at(x), 'h', { others, threshold: 6 });
  expect(found && x + found.delta).toBe(held);
  expect(found?.marks.map(({ gap }) => gap) ?? []).toEqual(gaps);
});

// With `n` and an aspect of 2 the height grows to 100 and the width to 200, from the middle: x
// goes from 200 to 150.
test.each([
  ['w', 500, 0, {}, { x: 299, y: 100, w: 1, h: 50 }],
  ['e', 9999, 0, {}, { x: 200, y: 100, w: 800, h: 50 }],
  ['n', 0, -50, { aspect: 2 }, { x: 150, y: 50, w: 200, h: 100 }],
  // The shape is kept at the edge of the picture, too.
  ['se', 9999, 0, { aspect: 2 }, { x: 200, y: 100, w: 800, h: 400 }],
  ['s', 0, -49, { minH: 20 }, { x: 200, y: 100, w: 100, h: 20 }],
] as const)('grip %s by %i, %i', (grip, dx, dy, limits, expected) => {
  expect(resizeByGrip(grip, dx, dy, at(200), { box, ...limits })).toEqual(expected);
});

test('what reaches out of the picture keeps its far edge while the near one moves', () => {
  expect(resizeByGrip('e', 10, 0, at(-50), { box })).toEqual(at(-50, 100, 110));
  const resized = snapResize('e', at(-50, 100, 297), { box, others: [at(250, 300)], threshold: 6 });
  expect([resized.frame, resized.guides.v]).toEqual([at(-50, 100, 300), [250]]);
});
