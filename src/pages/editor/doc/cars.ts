// Which cars elements are about, wherever they say so: in values, colours, conditions and pictures.
import equal from 'fast-deep-equal';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { type CarSelector, isSelectorType } from '#common/domain/data/selectors.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { patched } from '#common/lib/patched.ts';
import type { Edit } from './edit.ts';
import { changeElements } from './elements.ts';

/** Each once. The car of a list's row isn't one: it goes with its row. */
export function carsOf(elements: readonly GraphicElement[]): readonly CarSelector[] {
  const cars: CarSelector[] = [];
  for (const element of elements) {
    mapCars(element, (car) => {
      if (car.type !== 'row' && !cars.some((known) => equal(known, car))) cars.push(car);
      return car;
    });
  }
  return cars;
}

/** All that the selected elements tell of the one car they tell of another. */
export const changeCar =
  (from: CarSelector, to: CarSelector): Edit =>
  (doc, selection) =>
    changeElements(doc, selection, (element) => mapCars(element, (car) => (equal(car, from) ? to : car)));

/**
 * In the row of a list: what told of the car in the picture, or of the one team of a look, tells of the row's car; and its
 * place is the one by which the rows follow each other.
 */
export const aboutRow =
  (list: GraphicElement) =>
  (element: GraphicElement): GraphicElement => {
    const placed = mapRecords(element, (part) => {
      const { selector, field } = part;
      const isPlace = field === 'classPosition' && isRecord(selector) && selector.type === 'focused';
      return isPlace ? { ...part, field: placeInRows(list) } : part;
    });
    const moved = mapCars(placed, (car) => (car.type === 'focused' ? { type: 'row' } : car));
    if (moved.type !== 'image' || moved.source !== 'brand:teamLogo') return moved;
    const { source: _, ...picture } = moved;
    return { ...picture, binding: { scope: 'car', selector: { type: 'row' }, field: 'teamLogo' } };
  };

/** The place by which the rows of a list follow each other. */
export function placeInRows(list: GraphicElement | undefined): 'position' | 'classPosition' {
  if (list?.type !== 'repeater') return 'position';
  const { groupBy, sort, sortBy } = list;
  const isInClass =
    groupBy === 'class' || list.list.type === 'standingsByClass' || (sort === 'classPosition' && !sortBy);
  return isInClass ? 'classPosition' : 'position';
}

function mapCars<T>(part: T, change: (car: CarSelector) => CarSelector): T {
  return mapRecords(part, (record) => {
    const cars = ['selector', 'car'].flatMap((key) => {
      const car = record[key];
      return isRecord(car) && isSelectorType(car.type) ? [[key, change(car as CarSelector)] as const] : [];
    });
    return patched(record, Object.fromEntries(cars));
  });
}

type Part = Readonly<Record<string, unknown>>;

/** Changes all that stands in a part, and then the part itself. The very same when nothing in it changes. */
function mapRecords<T>(part: T, change: (record: Part) => Part): T {
  if (Array.isArray(part)) return mapSame(part, (item) => mapRecords(item, change)) as T;
  if (!isRecord(part)) return part;
  const inner = Object.entries(part).map(([key, value]) => [key, mapRecords(value, change)] as const);
  const isChanged = inner.some(([key, value]) => value !== part[key]);
  return change(isChanged ? Object.fromEntries(inner) : part) as T;
}
