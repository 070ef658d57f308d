import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { pageTower } from '../../../logic/tower/pageTower.ts';
import { groupByClassInOrder } from '../../timing/tower/classGroups.ts';
import { rowsOfClasses } from '../../timing/tower/selectRows.ts';
import type { ListPaging } from '../ListPagingContext.ts';
import { pageOfRows } from './listSources.ts';

export interface CarChoice {
  /** Rows at most. */
  limit: number;
  grouped: boolean;
  /** How the list turns its pages like the timing tower; the first rows stay. */
  turns: { topRows: number; page: number; focusedIdx: number | null } | null;
  /** How a board turns them that the graphic stands in for. */
  paging: ListPaging | null;
}

export interface CarSelection {
  /** Grouped: class by class. */
  cars: readonly StandingsCar[];
  /** Of each class; none without groups. */
  groupSizes: readonly number[];
  pageCount: number;
  /** It stays on the page of the followed car. */
  homed: boolean;
}

/** `cars` in the order of the list. */
export function selectCars(cars: readonly StandingsCar[], choice: CarChoice): CarSelection {
  const { limit, grouped, turns, paging } = choice;
  const still = { pageCount: 1, homed: false };
  if (limit <= 0) return { ...still, cars: [], groupSizes: [] };
  if (turns) {
    const { topRows, page, focusedIdx } = turns;
    const shown = pageTower(cars, { maxRows: limit, topRows, page }, focusedIdx, grouped);
    return { ...inGroups(shown.cars, grouped), pageCount: shown.pageCount, homed: shown.homed };
  }
  if (paging) return { ...still, ...inGroups(pageOfRows(cars.slice(0, limit), paging), grouped) };
  return { ...still, ...inGroups(grouped ? firstOfClasses(cars, limit) : cars.slice(0, limit), grouped) };
}

/** Slow classes would have no place among the first of the whole field. */
function firstOfClasses(cars: readonly StandingsCar[], limit: number): readonly StandingsCar[] {
  if (cars.length <= limit) return cars;
  const groups = groupByClassInOrder(cars);
  const counts = rowsOfClasses(
    groups.map((group) => group.cars.length),
    limit,
  );
  return groups.flatMap((group, index) => group.cars.slice(0, counts[index])).slice(0, limit);
}

function inGroups(cars: readonly StandingsCar[], grouped: boolean) {
  if (!grouped) return { cars, groupSizes: [] };
  const groups = groupByClassInOrder(cars);
  return {
    cars: groups.flatMap((group) => group.cars),
    groupSizes: groups.map((group) => group.cars.length),
  };
}
