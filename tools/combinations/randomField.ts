// Who races: a league's drivers, teams and classes, drawn by lot.
import type { Field } from '../../src/pages/editor/checks/combinations/hardRace.ts';
import { MAX_DRIVERS } from '../../src/service/sim/mock/drivers.ts';
import { driverLists, entriesOf } from '../shows/driverList.ts';
import { type Lot, picker } from '../shows/lot.ts';

/** Words without an end are for those who try shows: nobody expects a list to look well with them. */
const lists = driverLists.filter((list) => list !== 'endless');
const counts = [2, 3, 6, 11, 18, 26, 30, 41, 64];
// biome-ignore format: one list, read as one
const classNames = ['GT3', 'Porsche 911 GT3 Cup (992)', 'LMP2 Pro-Am', 'فئة النماذج الأولية', 'Große Tourenwagen über 2 Liter', 'AM', 'M'];
const MOST_CLASSES = 5;

export function randomField(lot: Lot): Field & { readonly name: string } {
  const pick = picker(lot);
  const [list, cars] = [pick(lists), pick(counts)];
  const entryOf = entriesOf(list, lot);
  const [classes, first] = [1 + Math.floor(lot() * MOST_CLASSES), Math.floor(lot() * classNames.length)];
  const entries = Array.from({ length: MAX_DRIVERS }, (_, index) => ({
    ...entryOf(index),
    carClass: classNames[(first + (index % classes)) % classNames.length] ?? '',
  }));
  return { name: `${list}, ${cars} cars, ${classes} classes`, entries, cars };
}
