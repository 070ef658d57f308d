// Which cars elements are about, wherever they say so: in values, colours, conditions and pictures.
import equal from 'fast-deep-equal';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { type CarSelector, isSelectorType } from '#common/domain/data/selectors.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { mapSame } from '#common/lib/mapSame.ts';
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

/** In the row of a list: what told of the car in the picture, or of the one team of a look, tells of the row's car. */
export function aboutRow(element: GraphicElement): GraphicElement {
  const moved = mapCars(element, (car) => (car.type === 'focused' ? { type: 'row' } : car));
  if (moved.type !== 'image' || moved.source !== 'brand:teamLogo') return moved;
  const { source: _, ...picture } = moved;
  return { ...picture, binding: { scope: 'car', selector: { type: 'row' }, field: 'teamLogo' } };
}

/** The very same part when nothing in it changes. */
function mapCars<T>(part: T, change: (car: CarSelector) => CarSelector): T {
  if (Array.isArray(part)) return mapSame(part, (item) => mapCars(item, change)) as T;
  if (!isRecord(part)) return part;
  const changed = Object.entries(part).map(([key, value]) => {
    const isCar = (key === 'selector' || key === 'car') && isRecord(value) && isSelectorType(value.type);
    return [key, isCar ? change(value as CarSelector) : mapCars(value, change)] as const;
  });
  return changed.some(([key, value]) => value !== part[key]) ? (Object.fromEntries(changed) as T) : part;
}
