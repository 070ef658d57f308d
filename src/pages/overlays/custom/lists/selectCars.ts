import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { pageTower } from '../../../logic/tower/pageTower.ts';
import { groupByClassInOrder } from '../../timing/tower/classGroups.ts';
import { rowsOfClasses, turnClasses } from '../../timing/tower/selectRows.ts';
import type { ListPaging } from '../ListPagingContext.ts';
import { pageOfRows } from './listSources.ts';

export interface CarChoice {
  /** Rows at most. */
  limit: number;
  grouped: boolean;
  /** How the list turns its pages like the timing tower: the first rows stay; grouped, one class after the other. */
  turns: { topRows: number; page: number } | null;
  /** How a board turns them that the graphic stands in for. */
  paging: ListPaging | null;
}

export interface CarSelection {
  /** Grouped: class by class. */
  cars: readonly StandingsCar[];
  /** Of each class; none without groups. */
  groupSizes: readonly number[];
  pageCount: number;
}

/** `cars` in the order of the list. */
export function selectCars(cars: readonly StandingsCar[], choice: CarChoice): CarSelection {
  const { limit, grouped, turns, paging } = choice;
  if (limit <= 0) return { pageCount: 1, cars: [], groupSizes: [] };
  if (turns) {
    // It never waits for the followed car: the camera always follows one, and most of the field would not be seen.
    const { topRows, page } = turns;
    const shown = grouped
      ? turnClasses(cars, { maxRows: limit, cycleTopRows: topRows }, page, false)
      : pageTower(cars, { maxRows: limit, topRows, page }, null, false);
    return { pageCount: shown.pageCount, ...inGroups(shown.cars, grouped) };
  }
  if (paging) {
    const page = pageOfRows(inGroups(cars, grouped).cars.slice(0, limit), paging);
    return { pageCount: 1, ...inGroups(page, grouped) };
  }
  return { pageCount: 1, ...inGroups(grouped ? firstOfClasses(cars, limit) : cars.slice(0, limit), grouped) };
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
