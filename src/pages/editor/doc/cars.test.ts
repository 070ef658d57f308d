/*
 * Builds a document from a podium template, picks the elements that mention second place and turns
 * them to fourth place in one edit. Mentions are counted in the JSON text, so they are found at
 * any depth.
 */
import { expect, test } from 'vitest';
import { createOverlayFromTemplate, findTemplate } from '#common/templates/registry.ts';
import { carsOf, changeCar } from './cars.ts';

test('a step of a podium tells of another car in all its values, colours, conditions and pictures', () => {
  const podium = findTemplate('qorV2Podium');
  if (!podium) throw new Error('no podium');
  const doc = createOverlayFromTemplate(podium, 'podium');
  const place = (position: number) => ({ type: 'byPosition', position }) as const;
  // Splitting yields one piece more than there are matches. The match needs type before position,
  // the key order of place.
  const mentions = (position: number, of: object) =>
    JSON.stringify(of).split(JSON.stringify(place(position))).length - 1;
  const step = doc.elements.filter((element) => mentions(2, element) > 0);
  const next = changeCar(place(2), place(4))(doc, { ids: step.map(({ id }) => id) });
  expect(carsOf(step)).toEqual([place(2)]);
  expect([mentions(2, next), mentions(4, next)]).toEqual([0, mentions(2, doc)]);
});
