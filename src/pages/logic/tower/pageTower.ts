// A tower with fewer rows than cars: the first rows stay, the others turn through the rest of the field.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { clamp } from '#common/lib/clamp.ts';
import { wrap } from '#common/lib/wrap.ts';

export interface TowerPage {
  /** The rows to draw, in this order. */
  cars: readonly StandingsCar[];
  /** So many of them stay on every page; 0 when each class has its own. */
  fixedCount: number;
  /** At least 1. */
  pageCount: number;
  /** The page is up because the followed car is on it: the tower must not turn. */
  homed: boolean;
  /** Counts from 0. */
  page: number;
  /** Rows that turn; 0 when everything fits, and when each class has its own. */
  blockSize: number;
}

export interface TowerPaging {
  /** 0 = no limit. */
  maxRows: number;
  /** Rows that stay: of the field, or of each class. */
  topRows: number;
  /** May run past the last page; it wraps. */
  page: number;
}

/** `cars` in the order of the tower. */
export function pageTower(
  cars: readonly StandingsCar[],
  paging: TowerPaging,
  focusedIdx: number | null | undefined,
  byClass: boolean,
): TowerPage {
  const { maxRows, topRows } = paging;
  if (maxRows <= 0 || cars.length <= maxRows) {
    const fixedCount = clamp(topRows, 0, cars.length);
    return { cars, fixedCount, pageCount: 1, homed: false, page: 0, blockSize: 0 };
  }
  return byClass ? pageClasses(cars, paging, focusedIdx) : pageField(cars, paging, focusedIdx);
}

function pageField(
  cars: readonly StandingsCar[],
  { maxRows, topRows, page: wantedPage }: TowerPaging,
  focusedIdx: number | null | undefined,
): TowerPage {
  const fixedCount = clamp(topRows, 0, maxRows - 1);
  const blockSize = maxRows - fixedCount;
  const rest = cars.slice(fixedCount);
  const pageCount = Math.ceil(rest.length / blockSize);
  const focusedAt = rest.findIndex((car) => car.carIdx === focusedIdx);
  const page = focusedAt < 0 ? wrap(wantedPage, pageCount) : Math.floor(focusedAt / blockSize);
  return {
    cars: [...cars.slice(0, fixedCount), ...fullPageOf(rest, page, blockSize)],
    fixedCount,
    pageCount,
    homed: focusedAt >= 0 && pageCount > 1,
    page,
    blockSize,
  };
}

/** Every class turns through its own cars, in a share of the rows that goes by their number. */
function pageClasses(
  cars: readonly StandingsCar[],
  { maxRows, topRows, page: wantedPage }: TowerPaging,
  focusedIdx: number | null | undefined,
): TowerPage {
  const fixedOfClass = Math.max(0, topRows);
  const groups = [...Map.groupBy(cars, (car) => car.classId).values()].map((ofClass) => ({
    top: ofClass.slice(0, fixedOfClass),
    rest: ofClass.slice(fixedOfClass),
  }));
  const freeRows = maxRows - groups.reduce((sum, { top }) => sum + top.length, 0);
  const shares = apportionRows(
    groups.map(({ rest }) => rest.length),
    freeRows,
  );
  const classes = groups.map((group, index) => {
    const share = shares[index] ?? 0;
    return { ...group, share, pageCount: share > 0 ? Math.ceil(group.rest.length / share) : 1 };
  });

  const pageCount = Math.max(...classes.map((one) => one.pageCount));
  const home = classes.flatMap(({ rest, share }) => {
    const focusedAt = share > 0 ? rest.findIndex((car) => car.carIdx === focusedIdx) : -1;
    return focusedAt < 0 ? [] : [Math.floor(focusedAt / share)];
  })[0];
  const page = home ?? wrap(wantedPage, pageCount);
  return {
    cars: classes.flatMap((one) => [...one.top, ...fullPageOf(one.rest, page % one.pageCount, one.share)]),
    fixedCount: 0,
    pageCount,
    homed: home !== undefined && pageCount > 1,
    page,
    blockSize: 0,
  };
}

/** Shares `total` rows out in proportion to the weights, never more than its weight to anyone; largest remainders first. */
export function apportionRows(weights: readonly number[], total: number): number[] {
  const sum = weights.reduce((all, weight) => all + weight, 0);
  const rows = clamp(total, 0, sum);
  if (rows <= 0) return weights.map(() => 0);
  const quotas = weights.map((weight) => (weight / sum) * rows);
  const counts = quotas.map(Math.floor);
  const left = rows - counts.reduce((all, count) => all + count, 0);
  const byRemainder = quotas
    .map((quota, index) => ({ index, remainder: quota % 1 }))
    .sort((a, b) => b.remainder - a.remainder);
  const extra = new Set(byRemainder.slice(0, left).map(({ index }) => index));
  return counts.map((count, index) => count + (extra.has(index) ? 1 : 0));
}

/** The last page begins earlier, so that it is full as well. */
export function fullPageOf<T>(list: readonly T[], page: number, size: number): readonly T[] {
  const from = clamp(page * size, 0, Math.max(0, list.length - size));
  return list.slice(from, from + size);
}
