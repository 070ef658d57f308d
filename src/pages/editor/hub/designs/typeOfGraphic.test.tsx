/*
 * Checks that begunAs wins over the shape.
 */
import { expect, test } from 'vitest';
import { kindOfGraphic } from './typeOfGraphic.ts';

test('a graphic is called what it was begun as, and else what it looks like', () => {
  // The frame's middle is 880 + 50 = 930, below 0.66 * 1080 = 712.8, and 700 is more than 2 * 100.
  const low = { id: 'a', type: 'panel' as const, frame: { x: 80, y: 880, w: 700, h: 100 } };
  const card = { id: 'card', slug: 'card', name: 'Card', box: { w: 1920, h: 1080 }, elements: [low] };
  expect([kindOfGraphic({ ...card, begunAs: 'popup' })?.id, kindOfGraphic(card)?.id]).toEqual([
    'popup',
    'lowerThird',
  ]);
});
