/*
 * Checks the calculations behind the monitor without rendering anything: how the room is shared
 * out, when a source gets a warning, and how large an overlay is designed to be. Most expected
 * numbers follow from the 16:9 stage and the fixed widths of the panels.
 */
import { expect, test } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { overlayDesignSize } from '../../overlays/overlayDesignSize.ts';
import { canvasWidth, editLayout } from './monitorLayout.ts';
import { obsSourceWarning, overlaySourceWarning, programSourceWarning } from './sourceWarnings.ts';

const size = (width: number, height: number) => ({ width, height });

test('the picture is as large as the room allows, with its panels beside it', () => {
  expect(canvasWidth(size(1000, 900), 26)).toBe(1000);
  // The bars take 26 of 296, and the 270 left allow a width of 270 × 16 / 9 = 480. In the next
  // case the bars are taller than the room, and the width stops at 0 instead of going negative.
  expect(canvasWidth(size(1000, 296), 26)).toBe(480);
  expect(canvasWidth(size(1000, 20), 26)).toBe(0);
  // The inspector has its own column only beside a picture that couldn't be larger.
  expect(editLayout(size(1100, 700), 26)).toEqual({ canvas: 804, stacked: false, side: 0 });
  // The layers and the gap leave 1604, and the height allows about 1198. The remaining 406 hold
  // the inspector and its gap, 304 together.
  expect(editLayout(size(1900, 700), 26)).toMatchObject({
    canvas: canvasWidth(size(1900, 700), 26),
    side: 296,
  });
  expect(editLayout(size(400, 700), 26)).toEqual({ canvas: 400, stacked: true, side: 0 });
});

// The rows hold both sides of the tolerance: 1792 of 1920 is about 93 % and warns, 1824 is 95 %
// and doesn't. A source without a width gives no warning.
test.each([
  [1920, 1080, size(1280, 720), null],
  [1280, 720, size(1920, 1080), 'small'],
  [1920, 1200, size(1920, 1080), 'shape'],
  [1792, 1008, size(1920, 1080), 'small'],
  [1824, 1026, size(1920, 1080), null],
  [1920, 1080, size(3840, 2160), null],
  [1280, 720, size(0, 0), 'small'],
  [0, 1080, size(1920, 1080), null],
])('a program source of %s × %s for %o: %s', (width, height, output, kind) => {
  expect(programSourceWarning(size(width, height), output)?.kind ?? null).toBe(kind);
});

// Half the size at the same proportions is 'small'; the full width with another height is 'shape'.
test.each([
  [1920, 1080, null],
  [900, 260, null],
  [450, 130, 'small'],
  [900, 400, 'shape'],
])('a source of %s × %s for an overlay of 900 × 260: %s', (width, height, kind) => {
  const warning = overlaySourceWarning(size(width, height), { w: 900, h: 260 });
  expect(warning?.kind ?? null).toBe(kind);
});

test('the worst source is told first', () => {
  const designSizeOf = (key: string) => overlayDesignSize(key, null, defaultSceneConfig);
  const sources = [
    { ...size(800, 800), overlay: 'status' },
    { ...size(700, 700), overlay: 'ticker' },
    { ...size(5, 5), overlay: 'gone' },
  ];
  // The ticker comes ahead of the program source, which gets a warning of its own in the next
  // check, where no overlays are listed.
  expect(obsSourceWarning([size(1280, 720)], sources, designSizeOf)).toMatchObject({
    kind: 'shape',
    overlay: 'ticker',
  });
  expect(obsSourceWarning([size(1280, 720)], [], designSizeOf)).toMatchObject({
    kind: 'small',
    overlay: null,
  });
});

test('some overlays change their size with their settings', () => {
  const config = mergeSceneConfig(defaultSceneConfig, {
    championshipOverlay: { takeover: true },
    raceInfo: { cardW: 1000 },
  });
  expect(overlayDesignSize('championship-standings', null, config)).toEqual({ w: 1920, h: 1080 });
  expect(overlayDesignSize('race-info', null, config)?.w).toBe(1000);
  expect(overlayDesignSize('custom:a', { w: 300, h: 200 }, config)).toEqual({ w: 300, h: 200 });
});
