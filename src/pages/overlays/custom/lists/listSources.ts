// What lists show: their rows from the live broadcast, and which of them are up.

import type { ListSource } from '#common/domain/data/listSource.ts';
import { isChampionshipList, isItemList, type ListKind, listDef } from '#common/domain/data/lists.ts';
import { topicsOfSelector } from '#common/domain/data/selectors.ts';
import type { Topic } from '#common/domain/live/payloads.ts';
import { clamp } from '#common/lib/clamp.ts';
import { pageCount, pageOf } from '#common/lib/pages.ts';
import type { ListItemRow } from '#common/race/dataPoints/context.ts';
import type { ListPaging } from '../ListPagingContext.ts';

/** Whether the rows are records and not cars of the field. Drivers who are absent have no car. */
export function isCustomList(list: ListSource): boolean {
  return (
    isItemList(list) ||
    isChampionshipList(list) ||
    (list.type === 'customData' && list.includeAbsent === true)
  );
}

/** The topics with which the rows can change. */
export function listTopics(list: ListSource): readonly Topic[] {
  const def = listDef(list.type);
  const selector = def?.ofCar && 'car' in list ? topicsOfSelector(list.car) : [];
  return [
    ...new Set<Topic>(['standings', ...(def ? [def.topic, ...(def.extraTopics ?? [])] : []), ...selector]),
  ];
}

const newestFirst: readonly ListKind[] = [
  'recentIncidents',
  'pitStops',
  'driverChanges',
  'penalties',
  'raceCues',
];

/** Rows keep them wherever they move: each is the first, the second … of its driver, counted from the oldest. */
export function listRowKeys(list: ListSource, rows: readonly ListItemRow[]): readonly string[] {
  const turns = list.type === 'carLaps' ? list.newestFirst === true : newestFirst.includes(list.type);
  const counts = new Map<number | string, number>();
  const keys = (turns ? rows.toReversed() : rows).map(({ custId, car }) => {
    const who = custId ?? (car ? `car ${car.carIdx}` : 'x');
    const count = counts.get(who) ?? 0;
    counts.set(who, count + 1);
    return `${who}:${count}`;
  });
  return turns ? keys.reverse() : keys;
}

/** Lists of the whole field or of a class; others are short, or have an order of their own. */
const fieldLists: readonly ListKind[] = ['standingsAll', 'topN', 'standingsByClass'];

export function isFieldList({ type }: ListSource): boolean {
  return fieldLists.includes(type);
}

export function listPagingApplies(list: ListSource, paging: ListPaging | null): paging is ListPaging {
  if (!paging || paging.size <= 0) return false;
  return paging.lists === 'car' ? isFieldList(list) : isChampionshipList(list);
}

export function pageOfRows<Row>(rows: readonly Row[], { size, index, hold }: ListPaging): readonly Row[] {
  const last = pageCount(rows.length, size) - 1;
  return pageOf(rows, hold ? clamp(index, 0, last) : index, size);
}

/** Counted from 1 in each group; rows beyond the groups go on from there. */
export function rowNumbersByGroup(count: number, groupSizes: readonly number[]): number[] {
  const numbers = groupSizes
    .flatMap((size) => Array.from({ length: size }, (_, index) => index + 1))
    .slice(0, count);
  while (numbers.length < count) numbers.push(numbers.length + 1);
  return numbers;
}
