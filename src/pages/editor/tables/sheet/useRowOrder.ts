import { useEffect, useMemo, useState } from 'react';
import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import type { CustomCellValue } from '#common/document/data/types.ts';
import { calcLimits } from '#common/domain/calcLimits.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { useStoredState } from '../../../core/storage/useStoredState.ts';
import { sortRowKeys } from './sortRowKeys.ts';

/** `by`: "label", or the id of a column. */
export interface RowSort {
  readonly by: string;
  readonly desc: boolean;
}

interface StoredOrder {
  readonly added: readonly string[];
  readonly sort: RowSort | null;
  /** Wall clock, milliseconds. */
  readonly at: number;
}
type Orders = Readonly<Record<string, StoredOrder>>;

const KEY = 'qor.customData.rowOrder';
/** Of a full table, and of those who are in the session and have no row. */
const MAX_KEYS = customDataLimits.rows + calcLimits.fieldRows;
/** Those of a few leagues. */
const MAX_TABLES = 48;

/**
 * Rows are stored by their keys, and those of drivers are numbers: the order in which somebody added them is this
 * browser's to remember. A chosen sort stands as it was made, so that no row runs away while it is typed in.
 */
export function useRowOrder(
  tableId: string,
  keys: readonly string[],
  cellOf: (key: string, by: string) => CustomCellValue | undefined,
) {
  const [orders, store] = useStoredState(KEY, readOrders, JSON.stringify);
  const stored = Object.hasOwn(orders, tableId) ? orders[tableId] : undefined;
  const sort = stored?.sort ?? null;
  const added = useMemo(() => reconciled(stored?.added ?? [], keys), [stored, keys]);
  const sorted = (by: RowSort) => sortRowKeys(added, (key) => cellOf(key, by.by), by.desc);
  const [shown, setShown] = useState(() => (sort ? sorted(sort) : null));

  const remember = (next: Pick<StoredOrder, 'added' | 'sort'>) => {
    const all = { ...orders, [tableId]: { ...next, added: next.added.slice(0, MAX_KEYS), at: Date.now() } };
    const latest = Object.entries(all).sort(([, a], [, b]) => b.at - a.at);
    store(Object.fromEntries(latest.slice(0, MAX_TABLES)));
  };
  // Rows that another window has added and this one doesn't know yet stay remembered.
  const isKnown = useMemo(() => {
    const known = new Set(stored?.added);
    return keys.every((key) => known.has(key));
  }, [stored, keys]);
  useEffect(() => {
    if (!isKnown) remember({ added, sort });
  });

  return {
    order: useMemo(() => (shown ? reconciled(shown, added) : added), [shown, added]),
    sort,
    setSort(next: RowSort | null) {
      setShown(next && sorted(next));
      remember({ added, sort: next });
    },
    /** New rows stand last, however the others are sorted. */
    append(rowKeys: readonly string[]) {
      const behind = (list: readonly string[]) => [
        ...list.filter((key) => !rowKeys.includes(key)),
        ...rowKeys,
      ];
      if (shown) setShown(behind(reconciled(shown, added)));
      remember({ added: behind(added), sort });
    },
  };
}

/** Without rows that are gone, and with the new ones behind. */
function reconciled(order: readonly string[], keys: readonly string[]): readonly string[] {
  const left = new Set(keys);
  const known = order.filter((key) => left.delete(key));
  return [...known, ...left];
}

function readOrders(stored: string | null): Orders {
  try {
    const orders: unknown = JSON.parse(stored ?? '{}');
    if (!isRecord(orders)) return {};
    const known = Object.entries(orders).filter(([, order]) => isOrder(order));
    return Object.fromEntries(known) as Orders;
  } catch {
    return {};
  }
}

function isOrder(value: unknown): boolean {
  if (!isRecord(value) || !Array.isArray(value.added) || typeof value.at !== 'number') return false;
  return value.sort === null || (isRecord(value.sort) && typeof value.sort.by === 'string');
}
