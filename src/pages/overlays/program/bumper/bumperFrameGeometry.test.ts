/*
 * Checks with plain numbers how a frame advert divides the 1920 by 1080 stage between race and
 * bands.
 */
import { expect, test } from 'vitest';
import { bumperRegions, bumperWindows, windowsClipPath } from './bumperFrameGeometry.ts';

test('an advert leaves the race its window and takes the bands beside it', () => {
  const windows = bumperWindows({ template: 'squeeze' });
  expect(windows).toMatchObject([{ x: 640, y: 0, w: 1280, h: 720, source: 'transparent' }]);
  // The base runs the full width below the window, 1080 - 720 = 360 high. The side ends where the
  // base begins, so the corner belongs to one band only.
  expect(bumperRegions(windows)).toEqual({
    base: { x: 0, y: 720, w: 1920, h: 360 },
    side: { x: 0, y: 0, w: 640, h: 720 },
  });
  expect(bumperRegions([{ x: 100, y: 100, w: 1720, h: 880 }])).toEqual({ base: null, side: null });
  expect(bumperWindows({ template: 'windows' })).toHaveLength(2);
  expect(bumperWindows({ template: 'split' })).toEqual([]);
  const overlapping = [
    { x: 0, y: 0, w: 960, h: 540 },
    { x: 480, y: 0, w: 960, h: 540 },
  ];
  // The frame, two windows and their overlap: five corners each, and the way back.
  expect(windowsClipPath(overlapping).split(',')).toHaveLength(1 + 4 * 6);
});
