/*
 * Checks that a second material overrides only its own fields, and that an unknown id changes
 * nothing.
 */
import { expect, test } from 'vitest';
import { style } from './kit/look.ts';
import { applyMaterial } from './materials.ts';

test('a material replaces what it is about and leaves the rest', () => {
  const carbon = applyMaterial(style({ font: [20, 700], padding: 4, ink: '#ff0000' }), 'carbon-fibre');
  // Both materials have radius 8, so only fill and id differ.
  expect(applyMaterial(carbon, 'matte')).toEqual({
    ...carbon,
    fill: { kind: 'solid', color: { token: 'panel' } },
    materialId: 'matte',
  });
  expect(applyMaterial(carbon, 'sponsor-paper')).toMatchObject({
    padding: 4,
    colorStyle: { token: 'panel' },
  });
  expect(applyMaterial(carbon, 'velvet')).toEqual(carbon);
});
