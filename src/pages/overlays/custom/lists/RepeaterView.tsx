/*
 * Draws lists whose rows are records. Live data is read into keyed records, cut to the row count
 * of the element, then to the current page if paging applies, and handed to ListRows with numbers.
 * Null travels the whole way and means that the data is not there yet, while an empty array is a
 * known list without rows.
 */
import { use, useCallback, useMemo, useRef } from 'react';
import { repeaterRowCount } from '#common/document/format/rowCounts.ts';
import type { ListSource } from '#common/domain/data/listSource.ts';
import { listDef } from '#common/domain/data/lists.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import type { BindingContext, ListItemRow } from '#common/race/dataPoints/context.ts';
import { resolveRepeaterRows } from '#common/race/dataPoints/repeaterRows.ts';
import { useLiveValue } from '../core/useLiveValue.ts';
import type { ElementProps } from '../elements/registry.ts';
import { ListPagingContext } from '../ListPagingContext.ts';
import type { ListEntry } from './ListRow.tsx';
import { ListRows } from './ListRows.tsx';
import { listPagingApplies, listRowKeys, listTopics, pageOfRows } from './listSources.ts';

/** A list whose rows are records or drivers of the championship. */
export function RepeaterView(props: ElementProps<'repeater'>) {
  const { el } = props;
  const rows = useListRecords(el.list, repeaterRowCount(el));
  const paging = use(ListPagingContext);
  const entries = useMemo(() => {
    if (!rows) return null;
    const page = listPagingApplies(el.list, paging) ? pageOfRows(rows, paging) : rows;
    // Numbered after paging, so the first row of each page is 1 again.
    return page.map((row, index): ListEntry => ({ ...row, number: index + 1 }));
  }, [rows, el.list, paging]);
  return <ListRows {...props} entries={entries} />;
}

/** A row and its key among the others. */
export interface ListRecord {
  readonly key: string;
  readonly car: ListItemRow['car'];
  readonly item: ListItemRow;
}

/** The first rows of the list; null until they are known. Unchanged ones stay the same records. */
export function useListRecords(list: ListSource, limit: number): readonly ListRecord[] | null {
  const topics = useMemo(() => listTopics(list), [list]);
  const last = useRef<readonly ListRecord[]>(null);
  const read = useCallback(
    (context: BindingContext) => {
      // The loose comparison takes undefined and null alike as not known. A list type without a
      // definition waits for the standings.
      const isKnown = context[(listDef(list.type)?.topic ?? 'standings') as keyof BindingContext] != null;
      last.current = keepSame(last.current, isKnown ? firstRecords(list, context, limit) : null);
      return last.current;
    },
    [topics, list, limit],
  );
  return useLiveValue(topics, read);
}

function firstRecords(list: ListSource, context: BindingContext, limit: number): ListRecord[] {
  const rows = resolveRepeaterRows(list, context);
  // Keys are made from all rows before the cut, since lists with the newest first count from the
  // oldest. Three rows of driver 7 get 7:2, 7:1 and 7:0, and a limit of 2 keeps the first two;
  // cutting first would rename rows as new ones arrive.
  const keys = listRowKeys(list, rows);
  return rows.slice(0, limit).map((item, index) => ({ key: keys[index] ?? '', car: item.car, item }));
}
