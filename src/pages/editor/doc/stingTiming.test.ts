/*
 * Checks on shipped templates when a sting hides the picture and whether it hides all of it. Some
 * are changed first, to open the picture while the graphic stays playable.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { createOverlayFromTemplate, templateRegistry } from '#common/templates/registry.ts';
import { canBeSting, coversPicture, stingTiming } from './stingTiming.ts';

function template(wanted: string): GraphicDoc {
  const entry = templateRegistry.find(({ id }) => id === wanted);
  if (!entry) throw new Error(`No template ${wanted}`);
  return createOverlayFromTemplate(entry, wanted);
}
const without = (doc: GraphicDoc, part: string): GraphicDoc => ({
  ...doc,
  elements: doc.elements.filter(({ id }) => id !== part),
});

test('a sting covers the picture from when its last part has come in, until the first leaves', () => {
  const doors = template('stingSplitDoors');
  expect(stingTiming(doors)).toEqual({
    coverStartMs: 400,
    coverEndMs: 1300,
    durationMs: 1780,
    coveredShare: 1,
  });
  expect([canBeSting(doors), coversPicture(doors)]).toEqual([true, true]);
});

// Without its lower part the graphic covers at least half, enough for a sting, but less than the
// 0.98 that counts as full.
test('nobody is told that a cut is hidden where the picture stays open', () => {
  const halved = without(template('stingSplitDoors'), 'sd-bottom');
  expect([canBeSting(halved), coversPicture(halved)]).toEqual([true, false]);
  const glass = template('stingBrandSweep');
  // An opacity of 0.6 is below the 0.9 a cover needs, so no element counts.
  const clear = {
    ...glass,
    elements: glass.elements.map((one) => ({ ...one, style: { ...one.style, opacity: 0.6 } })),
  };
  expect(coversPicture(clear)).toBe(false);
  expect(canBeSting(template('champLowerThird'))).toBe(false);
});
