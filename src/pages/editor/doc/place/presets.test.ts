/*
 * Checks the corner computed for a preset, from its id through the margin to the rounded target.
 */
import { expect, test } from 'vitest';
import { placeMargin, placePresets, presetTarget } from './presets.ts';

const screen = { w: 1920, h: 1080 };

// Safe margins are 96 and 54 px, so bottomLeft gets y = 1080 - 100 - 54 = 926.
test.each([
  ['topLeft', false, { w: 600, h: 100 }, { x: 64, y: 64 }],
  ['bottomRight', false, { w: 600, h: 100 }, { x: 1256, y: 916 }],
  ['middleCentre', true, { w: 600, h: 100 }, { x: 660, y: 490 }],
  ['bottomLeft', true, { w: 600, h: 100 }, { x: 96, y: 926 }],
  // Too large for air on both sides.
  ['topRight', false, { w: 1900, h: 100 }, { x: 20, y: 64 }],
])('%s, safe on televisions %s', (id, isTvSafe, size, corner) => {
  const preset = placePresets.find((one) => one.id === id);
  // An unknown id yields undefined here and fails the comparison.
  expect(preset && presetTarget(size, screen, preset, placeMargin(screen, isTvSafe))).toEqual(corner);
});
