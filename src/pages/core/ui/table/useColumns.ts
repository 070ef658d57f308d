import { useLayoutEffect, useMemo, useState } from 'react';
import { type ColumnRoom, fitColumns, type SetWidths, shareWidth } from './fitColumns.ts';
import { type Arrangement, PLACE, useArrangement } from './useArrangement.ts';

export interface ShownColumn extends ColumnRoom {
  /** The panel's width, in px, from which there is room for it. */
  readonly from?: number;
  readonly extra?: boolean;
  readonly isIdle?: boolean;
}

interface Shown<C> {
  readonly columns: readonly C[];
  /** In px; null where the browser finds them. */
  readonly widths: ReadonlyMap<string, number> | null;
  readonly arrangement: Arrangement;
  readonly change: (change: Partial<Arrangement>) => void;
}

/** The columns that the table's place has room for, as the operator has arranged them under the name. */
export function useColumns<C extends ShownColumn>(
  table: HTMLElement | null,
  all: readonly C[],
  name: string | undefined,
): Shown<C> {
  // Without a name nothing is ever changed.
  const [arrangement, change] = useArrangement(name ?? '', all);
  const isArranged = name !== undefined;
  const width = usePlaceWidth(table, all, isArranged);
  const shown = useMemo(
    () =>
      isArranged
        ? arrangeColumns(all, arrangement, width)
        : { columns: all.filter(({ from = 0 }) => from <= width), widths: null },
    [isArranged, all, arrangement, width],
  );
  return { ...shown, arrangement, change };
}

function arrangeColumns<C extends ShownColumn>(
  all: readonly C[],
  { columns, hidesPlace, widths }: Arrangement,
  width: number,
): { columns: readonly C[]; widths: ReadonlyMap<string, number> } {
  const place = hidesPlace ? undefined : all.find(({ key }) => key === PLACE);
  const placeWidth = place?.minWidth ?? 0;
  const chosen = columns.flatMap((key) => all.find((column) => column.key === key && !column.isIdle) ?? []);
  const room = width - placeWidth;
  const fitted = fitColumns(chosen, room > 0 ? room : null, widths);
  const shared = shareWidth(fitted, room, widths as SetWidths);
  return {
    columns: [...(place ? [place] : []), ...fitted.shown],
    widths: new Map([...shared, ...(place ? [[PLACE, placeWidth] as const] : [])]),
  };
}

/** Without an arrangement, the largest `from` that there is room for: it changes only when a column comes or goes. */
function usePlaceWidth(table: HTMLElement | null, all: readonly ShownColumn[], isExact: boolean): number {
  const [width, setWidth] = useState(0);
  useLayoutEffect(() => {
    const place = table?.parentElement;
    if (!place) return;
    const steps = all.map(({ from = 0 }) => from);
    const measure = () =>
      setWidth(
        isExact ? place.clientWidth : Math.max(0, ...steps.filter((from) => from <= place.clientWidth)),
      );
    // The observer hears of it only after the table has been painted.
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(place);
    return () => observer.disconnect();
  }, [table, all, isExact]);
  return width;
}
