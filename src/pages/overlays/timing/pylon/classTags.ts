import { classHeadCars } from '../../../logic/tower/pylonClassView.ts';
import type { PylonSlots } from './pylonPanes.ts';

export interface ClassTag {
  /** Of its first row. */
  slot: number;
  /** That it runs along. */
  rows: number;
  name: string;
  colour: string;
}

/** One for each run of a class. */
export function classTags(slots: PylonSlots): ClassTag[] {
  const heads = classHeadCars(slots);
  const tags: ClassTag[] = [];
  for (const [slot, car] of slots.entries()) {
    if (heads.has(car.carIdx)) {
      tags.push({ slot, rows: 0, name: car.className, colour: car.classColor });
    }
    const tag = tags.at(-1);
    if (tag) tag.rows = slot + 1 - tag.slot;
  }
  return tags;
}
