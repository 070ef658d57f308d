/*
 * Runs `mapElementsDeep` over a real template and collects the result with `visitsOf`, to show
 * that held elements are changed as well as the outer ones.
 */
import { expect, test } from 'vitest';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { findTemplate } from '#common/templates/registry.ts';
import { mapElementsDeep } from './mapElements.ts';
import { visitsOf } from './walk.ts';

test('every element is changed, wherever it stands, and the list stays when none is', () => {
  const { elements } = findTemplate('qorV2Podium')?.make() ?? { elements: [] };
  const named = mapElementsDeep(elements, (element) => ({ ...element, name: 'New' }) as GraphicElement);
  const all = named.flatMap((element) => visitsOf(element));
  // Also fails if the template isn't found, as 0 is not above 0.
  expect(all.length).toBeGreaterThan(elements.length);
  expect(all.every(({ element }) => element.name === 'New')).toBe(true);
  expect(mapElementsDeep(elements, (element) => element)).toBe(elements);
});
