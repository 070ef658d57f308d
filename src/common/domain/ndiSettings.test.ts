/*
 * Runs missing, out-of-range and mistyped stored values through the normalizer and compares the
 * settings that come out.
 */
import { expect, test } from 'vitest';
import { normalizeNdiSettings } from './ndiSettings.ts';

// 1000 / 32 rounds to 31, so the width is 992; 40 lies as near to 30 as to 50, and the earlier
// rate wins.
test.each([
  [undefined, { enabled: false, sourceName: '', width: 1920, height: 1080, fps: 60, alpha: true }],
  [
    { width: 1000, height: 5, fps: 55, alpha: 0 },
    { width: 992, height: 558, fps: 60, alpha: true },
  ],
  [
    { width: 9999, fps: 40, alpha: false },
    { width: 3840, height: 2160, fps: 30, alpha: false },
  ],
  [
    { enabled: 1, width: '800', sourceName: ' Race (main)\n1 ' },
    { enabled: false, width: 1920, sourceName: 'Race main 1' },
  ],
])('%j', (stored, settings) => {
  expect(normalizeNdiSettings(stored)).toMatchObject(settings);
});
