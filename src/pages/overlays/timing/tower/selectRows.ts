// Which cars the tower shows, in which order, and on how many pages.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { Leaderboard } from '#common/domain/scene/leaderboard.ts';
import { towerClassView } from '#common/domain/scene/towerClassView.ts';
import { fieldByPlace } from '#common/race/carTables.ts';
import type { ListedAs } from '#common/race/rowGaps.ts';
import { apportionRows, pageTower } from '../../../logic/tower/pageTower.ts';
import { topWithFocus } from '../../../logic/tower/topWithFocus.ts';
import { orderUntimedLast } from '../../../logic/tower/untimedCars.ts';
import { groupByClassInOrder } from './classGroups.ts';

/** Fits its home on the screen. */
export const DEFAULT_ROWS = 17;
const TOP_OF_CLASS = 3;

export interface RowSelection {
  /** Row by row; grouped, class by class. */
  cars: readonly StandingsCar[];
  grouped: boolean;
  /** Which distances between them mean something. */
  listedAs: ListedAs;
  /** So many stay while the others turn. */
  fixedCount: number;
  page: number;
  pageCount: number;
  homed: boolean;
  /** Changes when the tower turns to another class or another choice of classes. */
  viewKey: string;
}

export interface SelectionMoment {
  focusedIdx: number | null;
  /** Class of the followed car, once it has held. */
  followedClass: number | null;
  page: number;
  isNonRace: boolean;
  /** The operator leaves the names of classes out. */
  hidesClass?: boolean;
}

export function selectRows(
  field: readonly StandingsCar[],
  tower: Leaderboard,
  moment: SelectionMoment,
): RowSelection {
  const { focusedIdx, page } = moment;
  const ordered = inOrder(field, moment.isNonRace);
  const isMulticlass = field.some((car) => car.classId !== field[0]?.classId);
  const grouped = tower.groupByClass && !moment.hidesClass && isMulticlass;
  const { kind } = towerClassView(tower);
  if (tower.cycleBottom && isMulticlass && (kind === 'followed' || (kind === 'all' && grouped)))
    return turnClasses(ordered, tower, page, grouped);

  const view = viewOf(ordered, tower, moment);
  const classCount = new Set(view.cars.map((car) => car.classId)).size;
  const rows = tower.maxRows || DEFAULT_ROWS;
  // The heading of a class takes the place of a row, so that the tower keeps its height.
  const maxRows = grouped ? Math.max(classCount, rows - classCount) : rows;
  const listedAs = isMulticlass ? view.listedAs : 'field';
  const still = {
    grouped,
    viewKey: view.key,
    fixedCount: 0,
    page: 0,
    pageCount: 1,
    homed: false,
    listedAs: grouped && listedAs === 'field' ? 'classes' : listedAs,
  } as const;

  if (tower.cycleBottom) {
    const shown = pageTower(view.cars, { maxRows, topRows: tower.cycleTopRows, page }, focusedIdx, grouped);
    return { ...still, ...shown, cars: grouped ? byClass(shown.cars) : shown.cars };
  }
  if (!grouped) return { ...still, cars: topWithFocus(view.cars, maxRows, focusedIdx) };
  const groups = groupByClassInOrder(view.cars);
  const counts = rowsOfClasses(
    groups.map(({ cars }) => cars.length),
    maxRows,
  );
  const cars = groups.flatMap((group, index) => firstOf(group.cars, counts[index] ?? 1, focusedIdx));
  return { ...still, cars };
}

/**
 * One class after the other, each with all of its pages. The tower never waits for the followed car: the camera always
 * follows one, and most of a large field would never be seen.
 */
export function turnClasses(
  cars: readonly StandingsCar[],
  { maxRows, cycleTopRows }: Pick<Leaderboard, 'maxRows' | 'cycleTopRows'>,
  page: number,
  grouped: boolean,
): RowSelection {
  const rows = Math.max(1, (maxRows || DEFAULT_ROWS) - (grouped ? 1 : 0));
  const pages = groupByClassInOrder(cars).flatMap((group) => {
    const pageOf = (index: number) =>
      pageTower(group.cars, { maxRows: rows, topRows: cycleTopRows, page: index }, null, false);
    return Array.from({ length: pageOf(0).pageCount }, (_, index) => ({ group, ...pageOf(index) }));
  });
  const pageCount = pages.length;
  const shown = pages[page % pageCount];
  return {
    cars: shown?.cars ?? [],
    grouped,
    listedAs: 'class',
    viewKey: `class ${shown?.group.classId}`,
    fixedCount: shown?.fixedCount ?? 0,
    page: page % pageCount,
    pageCount,
    homed: false,
  };
}

/** The first three of every class where there is room, at least its leader; large classes get more of the rest. */
export function rowsOfClasses(sizes: readonly number[], maxRows: number): number[] {
  const each = Math.min(TOP_OF_CLASS, Math.max(1, Math.floor(maxRows / sizes.length)));
  const top = sizes.map((size) => Math.min(size, each));
  const left = maxRows - top.reduce((sum, rows) => sum + rows, 0);
  const more = apportionRows(
    sizes.map((size) => Math.max(0, size - each)),
    left,
  );
  return top.map((rows, index) => rows + (more[index] ?? 0));
}

/** Cars without a place come last; outside races those without a time have none. */
function inOrder(cars: readonly StandingsCar[], isNonRace: boolean): readonly StandingsCar[] {
  const ordered = fieldByPlace(cars);
  return isNonRace ? orderUntimedLast(ordered) : ordered;
}

function viewOf(
  cars: readonly StandingsCar[],
  tower: Leaderboard,
  { followedClass, focusedIdx }: SelectionMoment,
): { cars: readonly StandingsCar[]; key: string; listedAs: ListedAs } {
  const view = towerClassView(tower);
  const ofClass = (classId: number) => cars.filter((car) => car.classId === classId);
  // A choice of another event would leave the tower nearly empty.
  if (view.kind === 'class' && ofClass(view.classId).length > 0)
    return { cars: ofClass(view.classId), key: `class ${view.classId}`, listedAs: 'class' };
  const isMulticlass = cars.some((car) => car.classId !== cars[0]?.classId);
  if (view.kind === 'top3' && isMulticlass) {
    const top = groupByClassInOrder(cars).flatMap((group) => group.cars.slice(0, TOP_OF_CLASS));
    return { cars: top, key: 'top3', listedAs: 'classes' };
  }
  const followed =
    view.kind === 'followed' && isMulticlass && followedClass !== null ? ofClass(followedClass) : [];
  if (followed.length === 0) return { cars, key: 'all', listedAs: 'field' };
  const shown = firstOf(followed, tower.maxPerClass, focusedIdx);
  return { cars: shown, key: `class ${followedClass}`, listedAs: 'class' };
}

/** The followed car and the one behind it take the last rows; where there is no room for both, the followed one. */
function firstOf(cars: readonly StandingsCar[], rows: number, focusedIdx: number | null) {
  const limit = Math.max(1, rows);
  return topWithFocus(cars, limit, focusedIdx).slice(0, limit);
}

function byClass(cars: readonly StandingsCar[]): readonly StandingsCar[] {
  return groupByClassInOrder(cars).flatMap((group) => group.cars);
}
