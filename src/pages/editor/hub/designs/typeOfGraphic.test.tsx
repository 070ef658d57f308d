import { expect, test } from 'vitest';
import { noteBegun } from '../../state/begunAs.ts';
import { kindOfGraphic } from './typeOfGraphic.ts';

test('a graphic is called what it was begun as, and else what it looks like', () => {
  const low = { id: 'a', type: 'panel' as const, frame: { x: 80, y: 880, w: 700, h: 100 } };
  const nameOf = (id: string) =>
    kindOfGraphic({ id, slug: id, name: id, box: { w: 1920, h: 1080 }, elements: [low] })?.id;
  noteBegun('card', 'popup');
  expect([nameOf('card'), nameOf('another')]).toEqual(['popup', 'lowerThird']);
});
