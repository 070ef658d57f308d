/*
 * Draws a list whose rows are cars. useListCars reads the whole list in its order from live data,
 * and useSelection narrows it to the cars that are up now, by followed class, row limit and page.
 * These become the entries that both ListRows and the popout get, so the two agree on the order. A
 * list that isn't known yet is passed on as null, since an empty one would bring up the element's
 * empty text.
 */
import { use, useCallback, useMemo } from 'react';
import type { RepeaterElement } from '#common/document/format/elements.ts';
import { repeaterRowCount } from '#common/document/format/rowCounts.ts';
import { bindingTopics } from '#common/domain/data/bindingTopics.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import { repeaterSourceCars } from '#common/race/dataPoints/repeaterCars.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTowerPageRotation } from '../../timing/tower/useTowerPageRotation.ts';
import { LeaderboardFollowContext, MixedFieldContext } from '../contexts.ts';
import { followedClassFilter } from '../core/followedClassFilter.ts';
import { useLiveValue } from '../core/useLiveValue.ts';
import type { ElementProps } from '../elements/registry.ts';
import { ListPagingContext } from '../ListPagingContext.ts';
import type { ListEntry } from './ListRow.tsx';
import { ListRows } from './ListRows.tsx';
import { rowsBesideHeadings } from './listGrid.ts';
import { listPagingApplies, listTopics, rowNumbersByGroup } from './listSources.ts';
import { type CarChoice, selectCars } from './selectCars.ts';
import { useClassicPaging } from './useClassicPaging.ts';
import { usePopoutParts } from './usePopoutParts.tsx';

/** A list of cars: the timing towers that operators build. */
export function CarList(props: ElementProps<'repeater'>) {
  const { el } = props;
  const cars = useListCars(el);
  const { cars: shown, groupSizes } = useSelection(el, cars ?? noCars);
  const numbers = rowNumbersByGroup(shown.length, groupSizes);
  // The key names the car and not its place, so a car that changes position keeps its row, which
  // can then move.
  const entries = shown.map(
    (car, index): ListEntry => ({ key: `car ${car.carIdx}`, car, item: null, number: numbers[index] ?? 0 }),
  );
  const popout = usePopoutParts(props, entries);
  // Whether the field is mixed is judged by all cars of the list, so turning a page doesn't change
  // it. With groups it is always false.
  return (
    <MixedFieldContext value={groupSizes.length === 0 && isMixedField(cars)}>
      <ListRows {...props} {...popout} entries={cars && entries} groupSizes={groupSizes} />
    </MixedFieldContext>
  );
}

export function isMixedField(cars: readonly StandingsCar[] | null): boolean {
  return cars?.some(({ classId }) => classId !== cars[0]?.classId) ?? false;
}

const noCars: readonly StandingsCar[] = [];

/** All cars of the list in its order; null until they are known. */
export function useListCars(
  el: Pick<RepeaterElement, 'list' | 'sort' | 'sortBy'>,
): readonly StandingsCar[] | null {
  const { list, sort, sortBy } = el;
  const topics = useMemo(
    () => [...new Set([...listTopics(list), ...(sortBy ? bindingTopics(sortBy.binding) : [])])],
    [list, sortBy],
  );
  const read = useCallback(
    (context: BindingContext) => (context.standings ? repeaterSourceCars(list, context, sort, sortBy) : null),
    [list, sort, sortBy],
  );
  return useLiveValue(topics, read, isSameList);
}

/**
 * Cars are compared by identity and in order: a new array of the same objects is the same list,
 * but a swap or a replaced car makes another.
 */
function isSameList(a: readonly StandingsCar[] | null, b: readonly StandingsCar[] | null): boolean {
  return a === b || (a?.length === b?.length && a !== null && a.every((car, index) => car === b?.[index]));
}

/** Which of the cars are up now. */
function useSelection(el: RepeaterElement, all: readonly StandingsCar[]) {
  const follow = use(LeaderboardFollowContext);
  const paging = use(ListPagingContext);
  const classic = useClassicPaging(el);
  const isFollowing = follow?.classView?.kind === 'followed';
  const focusedIdx =
    useTopic('director', (director) => director.focusedCarIdx, Object.is, isFollowing) ?? null;

  const { classView = null, groupByClass = false, maxRows } = follow ?? {};
  const cars = followedClassFilter(all, classView, focusedIdx);
  const classCount = new Set(cars.map(({ classId }) => classId)).size;
  // The element's own grouping holds even for a single class; the one asked for by the context
  // needs at least two.
  const grouped = el.groupBy === 'class' || (groupByClass && classCount > 1);
  // The tightest limit wins, and one that isn't set counts as Infinity: 20 rows of the element
  // with a `maxRows` of 12 and no classic paging give 12.
  const most = Math.min(repeaterRowCount(el), maxRows ?? Infinity, classic?.rows ?? Infinity);
  // Headings take room from the rows. With classic paging one heading is reckoned with, else one
  // for each class.
  const limit = grouped && el.groupHeader ? rowsBesideHeadings(el, most, classic ? 1 : classCount) : most;

  const choice: CarChoice = {
    limit,
    grouped,
    turns: classic && { topRows: classic.topRows, page: 0 },
    paging: listPagingApplies(el.list, paging) ? paging : null,
  };
  // The rotation needs the page count, which only a selection can tell. So page 0 is selected
  // first, and a second selection follows only when another page is up.
  const first = selectCars(cars, choice);
  // Hooks must run on every render, so this is called without classic paging too; its page is then
  // ignored.
  const page = useTowerPageRotation(first.pageCount, classic?.pageMs ?? 0, false);
  return choice.turns && page > 0 ? selectCars(cars, { ...choice, turns: { ...choice.turns, page } }) : first;
}
