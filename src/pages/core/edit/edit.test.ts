/*
 * Checks the arithmetic behind dragging, nudging, stretching and sequence moves by plain calls,
 * with no page drawn. One overlay is used throughout: it is seen at 400, 200 while its stored
 * offset is 300, 150, so a mix-up of the two would show in the results.
 */
import { expect, test } from 'vitest';
import { moveBy, nudge, resizeByGrip } from './editGeometry.ts';
import { movePhases } from './useSequenceMove.ts';

const rect = { x: 400, y: 200, w: 600, h: 100 };
const box = { x: 300, y: 150, scale: 1 };

test('an overlay stays on the stage and holds to its middle lines', () => {
  expect(moveBy({ rect, box }, -900, 5000)).toEqual({
    box: { x: -100, y: 930, ax: 0, ay: 980 },
    guides: { x: false, y: false },
  });
  // The wanted edge 666 lies near enough to 660, where the overlay is centred, so it lands there:
  // 300 + 660 - 400 = 560.
  expect(moveBy({ rect, box }, 266, 0)).toEqual({
    box: { x: 560, y: 150, ax: 660, ay: 200 },
    guides: { x: true, y: false },
  });
  // Wider than the stage, it has no room to move, and a centred place would be negative, so the
  // edge stays at 0.
  expect(moveBy({ rect: { ...rect, x: 0, w: 2500 }, box }, 40, 0).box.ax).toBe(0);
});

test('a key moves an overlay off the middle line, and not off the stage', () => {
  const centred = { ...rect, x: 660 };
  expect(nudge({ rect: centred, box }, 1, 0)).toEqual({ x: 301, y: 150, ax: 661, ay: 200 });
  expect(nudge({ rect: { ...rect, x: 4 }, box: { ...box, ax: 4, ay: 200 } }, -10, 10)).toEqual({
    x: 296,
    y: 160,
    ax: 0,
    ay: 210,
  });
});

test.each([
  ['the far corner keeps the near one', 'se', 600, 100, true, { scale: 2, x: 200, y: 100 }],
  ['the near corner keeps the far one', 'nw', 300, 50, true, { scale: 0.5, x: 650, y: 225 }],
  ['an edge stretches one axis alone', 'e', 300, 999, false, { scaleX: 1.5, x: 250 }],
  ['an edge keeps the shape when it is locked', 's', 0, 100, true, { scale: 2, x: 200, y: 100 }],
  ['no overlay vanishes', 'e', -9999, 0, false, { scaleX: 0.1, x: 390 }],
] as const)('stretching: %s', (_, grip, dx, dy, locked, expected) => {
  // `toEqual` ignores keys that are undefined, so the cleared `scaleX` and `scaleY` of a uniform
  // stretch needn't be listed.
  expect(resizeByGrip(grip, { rect, box }, dx, dy, locked)).toEqual(expected);
});

test('a touch that changes nothing writes nothing', () => {
  expect(resizeByGrip('se', { rect, box }, 0, 0, true)).toBeNull();
});

test('a sequence slides an overlay from its old place, or fades it over', () => {
  const step = { key: 'status', x: 9, y: 0, anim: 'slide', speedMs: 400 } as const;
  const from = { x: 1 };
  const to = { x: 9 };
  expect(movePhases(step, from, to).map(({ move }) => move?.layout)).toEqual([from, to, undefined]);
  // An odd time shows the rounding: half of 401 becomes 201, while the end stays at 401 + 30 =
  // 431.
  const fade = movePhases({ ...step, anim: 'fade', speedMs: 401 }, from, to);
  expect(fade.map(({ afterMs, move }) => [afterMs, move?.layout.x, move?.opacity])).toEqual([
    [0, 1, 0],
    [201, 9, undefined],
    [431, undefined, undefined],
  ]);
});
