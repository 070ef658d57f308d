// Which cars a repeater lists, in which order.
import { customListCars } from '../../document/data/customLists.ts';
import type { DataBinding } from '../../domain/data/binding.ts';
import { findDataPoint } from '../../domain/data/find.ts';
import type { CarListSource, ListSource } from '../../domain/data/listSource.ts';
import { isChampionshipList, isItemList } from '../../domain/data/lists.ts';
import { isPlaced, UNCLASSIFIED } from '../../domain/enums.ts';
import type { StandingsCar } from '../../domain/live/payloads.ts';
import { compareCarNumbers } from '../carNumber.ts';
import { carByIdx, runningOrder } from '../carTables.ts';
import { isDeletedLap } from '../laps.ts';
import { type BindingContext, carsOf, rowContext } from './context.ts';
import { customSources, resolveDataPoint } from './resolveDataPoint.ts';

export type RepeaterSort = 'position' | 'classPosition' | 'startPosition';

export interface RepeaterSortBy {
  readonly binding: DataBinding;
  readonly direction?: 'asc' | 'desc';
}

/** On each side of the focused car, unless the list says otherwise. */
const NEIGHBOURS = 3;

/** Cars without a place stand last in them; other lists leave them out. Early in practice all in the pits have none. */
const wholeFieldLists: ReadonlySet<string> = new Set<CarListSource['type']>([
  'standingsAll',
  'standingsByClass',
  'pittedCars',
]);

/** Lists of other things than cars give none: their rows come from `resolveRepeaterRows`. */
export function repeaterSourceCars(
  list: ListSource,
  context: BindingContext,
  sort: RepeaterSort = 'position',
  sortBy?: RepeaterSortBy | null,
): StandingsCar[] {
  if (isItemList(list) || isChampionshipList(list)) return [];
  const source = list as CarListSource;
  const cars = carsOf(context);
  if (source.type === 'customData') return customListCars(source, cars, customSources(context));
  if (source.type === 'triggered') return triggeredCars(source.trigger ?? '', cars, context);
  const candidates = candidatesOf(source, cars, context);
  const byPlace = inOrder(candidates, sort === 'classPosition' && !sortBy ? 'classPosition' : 'position');
  const listed = wholeFieldLists.has(source.type) ? [...byPlace.placed, ...byPlace.waiting] : byPlace.placed;
  const ordered = sortBy
    ? sortCarsByBinding(listed, context, sortBy)
    : sort === 'startPosition'
      ? listed.toSorted((a, b) => startSlot(a) - startSlot(b))
      : listed;
  return source.type === 'topN' ? ordered.slice(0, Math.max(0, source.n ?? 0)) : ordered;
}

/** Nobody has a place before the first timed lap: the cars wait in the order of the grid, else of their numbers. */
function inOrder(cars: readonly StandingsCar[], place: 'position' | 'classPosition') {
  const isIn = (car: StandingsCar) => isPlaced(car[place]);
  return {
    placed: cars.filter(isIn).sort((a, b) => a[place] - b[place]),
    waiting: cars
      .filter((car) => !isIn(car))
      .sort((a, b) => startSlot(a) - startSlot(b) || compareCarNumbers(a.carNumber, b.carNumber)),
  };
}

/** Cars without a value stand last in both directions; equal ones keep their order. */
export function sortCarsByBinding(
  cars: readonly StandingsCar[],
  context: BindingContext,
  { binding, direction }: RepeaterSortBy,
): StandingsCar[] {
  const isLap = findDataPoint(binding.scope, binding.field)?.defaultFormatter === 'lapTime';
  // A lap time of 0 is none. Nor does one count that was deleted, or is of a disqualified car.
  const least = isLap ? 0 : -Infinity;
  const counts = (car: StandingsCar) =>
    !isLap || (car.carFlag !== 'dsq' && !isDeletedLap(binding.field, car));
  const sign = direction === 'desc' ? -1 : 1;
  const keyed = cars.map((car) => {
    const value = resolveDataPoint(binding, rowContext(context, { rowCar: car, row: null }));
    const isKnown = typeof value === 'number' && Number.isFinite(value) && value > least;
    return { car, key: isKnown && counts(car) ? value : null };
  });
  return keyed
    .sort((a, b) => {
      if (a.key === b.key) return 0;
      if (a.key === null) return 1;
      return b.key === null ? -1 : (a.key - b.key) * sign;
    })
    .map(({ car }) => car);
}

function triggeredCars(
  trigger: string,
  cars: readonly StandingsCar[],
  { triggers }: BindingContext,
): StandingsCar[] {
  const fires = triggers && Object.hasOwn(triggers, trigger) ? triggers[trigger]?.instances : undefined;
  return fires?.flatMap(({ carIdx }) => carByIdx(cars, carIdx) ?? []) ?? [];
}

function candidatesOf(
  list: Exclude<CarListSource, { type: 'customData' | 'triggered' }>,
  cars: readonly StandingsCar[],
  context: BindingContext,
): readonly StandingsCar[] {
  switch (list.type) {
    case 'standingsByClass':
      return cars.filter((car) => car.classId === list.classId);
    case 'pittedCars':
      return cars.filter((car) => car.onPitRoad);
    case 'focusedNeighbours': {
      const order = runningOrder(cars);
      const place = order.findIndex(({ carIdx }) => carIdx === context.director?.focusedCarIdx);
      const side = Math.max(0, list.n ?? NEIGHBOURS);
      return place < 0 ? [] : order.slice(Math.max(0, place - side), place + side + 1);
    }
    default:
      return cars;
  }
}

/** Cars that didn't start from the grid stand last. */
function startSlot({ startPosition }: StandingsCar): number {
  return startPosition && startPosition > 0 ? startPosition : UNCLASSIFIED;
}
