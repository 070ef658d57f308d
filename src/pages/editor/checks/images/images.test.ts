/*
 * Feeds hand-made pixel buffers to `judgePixels`, without a canvas or a real picture, to pin down
 * its tone, cut-out and lost shares.
 */
import { expect, test } from 'vitest';
import { judgePixels } from './analyseImage.ts';

/**
 * The same pixel `count` times over. Buffers need a square number of pixels, such as 100, because
 * `lostShare` takes the root as the side.
 */
type Run = readonly [count: number, r: number, g: number, b: number, a: number];
const pixels = (...counts: readonly Run[]) =>
  new Uint8ClampedArray(
    counts.flatMap(([count, ...pixel]) => Array.from({ length: count }, () => pixel).flat()),
  );

test.each<[string, Uint8ClampedArray, object]>([
  ['a white logo', pixels([50, 255, 255, 255, 255], [50, 0, 0, 0, 0]), { tone: 'light', isCutOut: true }],
  ['a black logo', pixels([50, 10, 10, 10, 255], [50, 0, 0, 0, 0]), { tone: 'dark', isCutOut: true }],
  ['a colourful one', pixels([50, 220, 40, 40, 255], [50, 0, 0, 0, 0]), { tone: null, isCutOut: true }],
  ['a photo', pixels([100, 255, 255, 255, 255]), { tone: null, isCutOut: false }],
  ['nothing', pixels([100, 0, 0, 0, 0]), { tone: null, isCutOut: false }],
])('%s', (_, data, judged) => {
  expect(judgePixels(data)).toMatchObject(judged);
});

test('a dark word beside a red sign is lost on dark plates only', () => {
  const row = [
    [5, 220, 40, 40, 255],
    [4, 20, 50, 80, 255],
    [1, 0, 0, 0, 0],
  ] as const;
  // Ten equal rows: four of the nine drawn columns are wholly dark, but each row is only 4/9 dark,
  // below `MOST`.
  const { lostOn } = judgePixels(pixels(...Array.from({ length: 10 }, () => row).flat()));
  expect(lostOn.dark).toBeCloseTo(4 / 9);
  expect(lostOn.light).toBe(0);
});
