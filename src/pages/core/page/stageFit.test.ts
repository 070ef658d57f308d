/*
 * Checks the arithmetic that lays the stage behind a source, with plain sizes and no DOM. The last
 * test stubs the globals that isPreviewPage reads.
 */
import { expect, test, vi } from 'vitest';
import { isPreviewPage } from './pageKind.ts';
import { fitCanvas, fitOverlay, isOwnSource } from './stageFit.ts';

test('the whole canvas fits the window', () => {
  expect(fitCanvas({ w: 960, h: 1080 }, { w: 1920, h: 1080 }).scale).toBe(0.5);
  // A window without a size gives 0, for which the scale falls back to 1.
  expect(fitCanvas({ w: 0, h: 0 }, { w: 1920, h: 1080 }).scale).toBe(1);
});

const tower = { x: 100, y: 40, w: 600, h: 820 };
// In the second case 900 - 542 = 358 px are to spare and the left edge is nearer, so the view
// starts at 48 - 12 = 36. Below, 260 - 152 = 108 are spare and the bottom is nearer: 880 - 108 +
// 12 = 784.
test.each([
  ['fills its source', [300, 410], [600, 820], tower, { scale: 0.5, x: -50, y: -20 }],
  [
    'keeps its scale with less to show',
    [900, 260],
    [900, 260],
    { x: 48, y: 880, w: 542, h: 152 },
    { scale: 1, x: -36, y: -784 },
  ],
  [
    'shrinks with more',
    [300, 100],
    [300, 100],
    { x: 1200, y: 48, w: 600, h: 48 },
    { scale: 0.5, x: -600, y: -18 },
  ],
  [
    'grows from the middle',
    [600, 100],
    [600, 100],
    { x: 810, y: 20, w: 300, h: 100 },
    { scale: 1, x: -660, y: -20 },
  ],
  [
    'stands in its place when the source has the size of the picture',
    [1920, 1080],
    [600, 820],
    tower,
    { scale: 1, x: 0, y: 0 },
  ],
  ['waits for a source that has a size', [0, 0], [600, 820], tower, null],
] as const)('an overlay alone %s', (_, [w, h], [sourceW, sourceH], drawn, expected) => {
  expect(fitOverlay({ w, h }, { w: sourceW, h: sourceH }, drawn)).toEqual(expected);
});

// 360 × 200 is within 2% of the picture's shape and passes only by its exact size below 1280 px;
// 1280 × 720 is no longer below.
test.each([
  [[600, 820], [600, 820], true],
  [[300, 410], [600, 820], true],
  [[1920, 1080], [600, 820], false],
  [[2560, 1080], [600, 820], false],
  [[1280, 720], [1280, 720], false],
  [[360, 200], [360, 200], true],
  [[640, 360], [360, 200], false],
] as const)('a source of %o is meant for an overlay of %o alone: %s', ([w, h], [ownW, ownH], expected) => {
  expect(isOwnSource({ w, h }, { w: ownW, h: ownH })).toBe(expected);
});

test.each([
  ['#/overlay/booth-cams?preview', false],
  ['#/overlay/booth-cams?preview&control=1', true],
  ['#/program', false],
])('cameras are placeholders on %s: %s', (hash, expected) => {
  const page = { top: null as unknown };
  // A window that is its own top is not framed, so the address alone decides.
  page.top = page;
  vi.stubGlobal('window', page);
  vi.stubGlobal('location', new URL(`http://studio:8080/${hash}`));
  expect(isPreviewPage()).toBe(expected);
});
