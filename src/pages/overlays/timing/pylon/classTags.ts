import { classHeadCars } from '../../../logic/tower/pylonClassView.ts';
import type { PylonSlots } from './pylonPanes.ts';
import type { PylonRowProps } from './pylonRowProps.ts';

/** Car index → the tag of its class, for the first car of each run of a class. */
export function classTags(slots: PylonSlots): ReadonlyMap<number, PylonRowProps['classTag']> {
  const heads = classHeadCars(slots);
  const tags = new Map<number, { name: string; rows: number }>();
  let tag: { name: string; rows: number } | undefined;
  for (const car of slots) {
    if (!car) continue;
    if (heads.has(car.carIdx)) {
      tag = { name: car.className.toUpperCase(), rows: 0 };
      tags.set(car.carIdx, tag);
    }
    if (tag) tag.rows++;
  }
  return tags;
}
