import { expect, test } from 'vitest';
import { equalSpacing, resizeByGrip, snapMove, snapResize } from './snap.ts';

const box = { w: 1000, h: 500 };
const at = (x: number, y = 100, w = 100, h = 50) => ({ x, y, w, h });

test.each([
  ['the closer line wins', at(203), [at(200, 300), at(0, 300, 254)], 204, [254]],
  ['of equal ways the left edge counts', at(203), [at(200, 300, 256)], 200, [200]],
  ['the middle of the picture', at(453.4), [], 450, [500]],
  ['nothing near: whole pixels', at(301.6, 20), [], 302, []],
] as const)('a moved frame holds to lines: %s', (_, frame, others, x, lines) => {
  const { frame: held, guides } = snapMove(frame, { box, others, threshold: 6 });
  expect([held.x, guides.v]).toEqual([x, lines]);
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
