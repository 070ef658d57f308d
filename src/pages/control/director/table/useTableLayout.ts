// How the operator has arranged the live timing: its columns in order, and their widths. All its tables share it.
import { useMemo } from 'react';
import { isRecord } from '#common/lib/isRecord.ts';
import { readIds } from '../../../core/storage/useStoredList.ts';
import { useStoredState } from '../../../core/storage/useStoredState.ts';
import { type DriverColumn, driverColumn, driverTableColumns } from './driverTableColumns.ts';

/** Stands for the position, which always comes first. */
export const PLACE = 'pos';

export interface TableLayout {
  /** Keys of the shown columns. */
  readonly columns: readonly string[];
  readonly hidesPlace: boolean;
  /** In px, by column key. */
  readonly widths: Readonly<Record<string, number | undefined>>;
}

const initial: TableLayout = {
  columns: driverTableColumns.filter(({ extra }) => !extra).map(({ key }) => key),
  hidesPlace: false,
  widths: {},
};

export interface TableArrangement {
  readonly layout: TableLayout;
  readonly columns: readonly DriverColumn[];
  readonly change: (change: Partial<TableLayout>) => void;
}

export function useTableLayout(): TableArrangement {
  const [layout, setLayout] = useStoredState('qor.liveTiming.layout.v1', readLayout, JSON.stringify);
  return useMemo(
    () => ({
      layout,
      columns: layout.columns.flatMap((key) => driverColumn(key) ?? []),
      change: (change) => setLayout({ ...layout, ...change }),
    }),
    [layout, setLayout],
  );
}

function readLayout(stored: string | null): TableLayout {
  try {
    const value: unknown = JSON.parse(stored ?? 'null');
    if (!isRecord(value)) return initial;
    const columns = [...new Set(readIds(JSON.stringify(value.columns)))].filter(driverColumn);
    const widths = isRecord(value.widths) ? Object.entries(value.widths) : [];
    return {
      columns: columns.length > 0 ? columns : initial.columns,
      hidesPlace: value.hidesPlace === true,
      widths: Object.fromEntries(
        widths.flatMap(([key, px]) => (typeof px === 'number' && px > 0 ? [[key, px] as const] : [])),
      ),
    };
  } catch {
    return initial;
  }
}

/** The neighbour of the column takes its place. */
export function movedColumn(columns: readonly string[], key: string, step: 1 | -1): readonly string[] {
  const from = columns.indexOf(key);
  const neighbour = columns[from + step];
  if (from < 0 || neighbour === undefined) return columns;
  return columns.with(from, neighbour).with(from + step, key);
}

/** Behind the column that it follows at first. */
export function withColumn(columns: readonly string[], key: string): readonly string[] {
  const all = driverTableColumns.map((column) => column.key as string);
  const before = new Set(all.slice(0, all.indexOf(key)));
  return columns.toSpliced(columns.findLastIndex((one) => before.has(one)) + 1, 0, key);
}
