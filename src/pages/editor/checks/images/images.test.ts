import { expect, test } from 'vitest';
import { judgePixels } from './analyseImage.ts';

const pixels = (...counts: readonly [count: number, r: number, g: number, b: number, a: number][]) =>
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
  expect(judgePixels(data)).toEqual(judged);
});
