// How the operator has arranged a table: its columns in order, and their widths. All tables of one name share it.
import { useMemo } from 'react';
import { isRecord } from '#common/lib/isRecord.ts';
import { readIds } from '../../storage/useStoredList.ts';
import { useStoredState } from '../../storage/useStoredState.ts';
import type { SetWidths } from './fitColumns.ts';

/** Stands for the position, which always comes first. */
export const PLACE = 'pos';

interface ArrangedColumn {
  readonly key: string;
  /** Only on the table once the operator adds it. */
  readonly extra?: boolean;
}

export interface Arrangement {
  /** Keys of the shown columns. */
  readonly columns: readonly string[];
  readonly hidesPlace: boolean;
  readonly widths: SetWidths;
}

export function useArrangement(
  name: string,
  columns: readonly ArrangedColumn[],
): [arrangement: Arrangement, change: (change: Partial<Arrangement>) => void] {
  // Titles change with the language; the arrangement goes by the keys.
  const keys = JSON.stringify(columns.map(({ key, extra }) => [key, extra ?? false]));
  const read = useMemo(() => {
    const all: [string, boolean][] = JSON.parse(keys);
    return (stored: string | null) => readArrangement(stored, all);
  }, [keys]);
  const [arrangement, set] = useStoredState(name, read, JSON.stringify);
  return [arrangement, (change) => set({ ...arrangement, ...change })];
}

function readArrangement(stored: string | null, all: readonly [key: string, extra: boolean][]): Arrangement {
  const movable = all.map(([key]) => key).filter((key) => key !== PLACE);
  const initial: Arrangement = {
    columns: all.flatMap(([key, extra]) => (extra || key === PLACE ? [] : [key])),
    hidesPlace: false,
    widths: {},
  };
  try {
    const value: unknown = JSON.parse(stored ?? 'null');
    if (!isRecord(value)) return initial;
    const columns = [...new Set(readIds(JSON.stringify(value.columns)))].filter((key) =>
      movable.includes(key),
    );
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

/** To the other side of its neighbour on the table; the same list where it has none. */
export function movedColumn(
  columns: readonly string[],
  key: string,
  step: 1 | -1,
  seen = columns,
): readonly string[] {
  const neighbour = seen[seen.indexOf(key) + step];
  if (!seen.includes(key) || neighbour === undefined) return columns;
  return columns.toSpliced(columns.indexOf(key), 1).toSpliced(columns.indexOf(neighbour), 0, key);
}

/** Behind the column that it follows at first. */
export function withColumn(
  columns: readonly string[],
  key: string,
  all: readonly string[],
): readonly string[] {
  const before = new Set(all.slice(0, all.indexOf(key)));
  return columns.toSpliced(columns.findLastIndex((one) => before.has(one)) + 1, 0, key);
}
