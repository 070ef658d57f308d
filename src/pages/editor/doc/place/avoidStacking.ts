/*
 * Shifts a group of elements diagonally, as one, until none of its top left corners falls on the
 * corner of an element already there. It tries down and right first, then up and left, and hands
 * the elements back unmoved when nothing stacks or no step helps.
 */
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { CASCADE_STEP } from './freeSpot.ts';
import { boundsOf, movedBy } from './keptIn.ts';

const MOST_STEPS = 40;

/** Moves the elements together until they don't hide another one: a copy right over its original can't be seen. */
export function avoidStacking(
  { box, elements: others }: Pick<GraphicDoc, 'box' | 'elements'>,
  elements: readonly GraphicElement[],
): readonly GraphicElement[] {
  const bounds = boundsOf(elements);
  if (!bounds) return elements;
  const corner = (x: number, y: number) => `${Math.round(x)} ${Math.round(y)}`;
  const taken = new Set(others.map(({ frame }) => corner(frame.x, frame.y)));
  const hides = (by: number) => elements.some(({ frame }) => taken.has(corner(frame.x + by, frame.y + by)));
  if (!hides(0)) return elements;
  for (const direction of [1, -1])
    for (let step = 1; step <= MOST_STEPS; step++) {
      const by = direction * step * CASCADE_STEP;
      const [x, y] = [bounds.x + by, bounds.y + by];
      // The group as a whole must stay in the box, so near the lower right edge the second
      // direction gets its turn.
      const isInside = x >= 0 && y >= 0 && x + bounds.w <= box.w && y + bounds.h <= box.h;
      if (isInside && !hides(by)) return movedBy(elements, by, by);
    }
  return elements;
}
