import { use, useCallback, useMemo, useRef } from 'react';
import { repeaterRowCount } from '#common/document/format/rowCounts.ts';
import { listDef } from '#common/domain/data/lists.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import type { BindingContext, ListItemRow } from '#common/race/dataPoints/context.ts';
import { resolveRepeaterRows } from '#common/race/dataPoints/repeaterRows.ts';
import { useLiveValue } from '../core/useLiveValue.ts';
import type { ElementProps } from '../elements/registry.ts';
import { ListPagingContext } from '../ListPagingContext.ts';
import type { ListEntry } from './ListRow.tsx';
import { ListRows } from './ListRows.tsx';
import { listPagingApplies, listRowKey, listTopics, pageOfRows } from './listSources.ts';

/** A list whose rows are records or drivers of the championship. */
export function RepeaterView(props: ElementProps<'repeater'>) {
  const { el } = props;
  const rows = useListRecords(el.list, repeaterRowCount(el));
  const paging = use(ListPagingContext);
  const entries = useMemo(() => {
    if (!rows) return null;
    const page = listPagingApplies(el.list, paging) ? pageOfRows(rows, paging) : rows;
    return page.map(
      (item, index): ListEntry => ({ key: listRowKey(item, index), car: item.car, item, number: index + 1 }),
    );
  }, [rows, el.list, paging]);
  return <ListRows {...props} entries={entries} />;
}

/** The first rows of the list; null until they are known. Unchanged ones stay the same records. */
export function useListRecords(
  list: ElementProps<'repeater'>['el']['list'],
  limit: number,
): readonly ListItemRow[] | null {
  const topics = useMemo(() => listTopics(list), [list]);
  const last = useRef<readonly ListItemRow[]>(null);
  const read = useCallback(
    (context: BindingContext) => {
      const isKnown = context[(listDef(list.type)?.topic ?? 'standings') as keyof BindingContext] != null;
      const rows = isKnown ? resolveRepeaterRows(list, context).slice(0, limit) : null;
      last.current = keepSame(last.current, rows);
      return last.current;
    },
    [topics, list, limit],
  );
  return useLiveValue(topics, read);
}
