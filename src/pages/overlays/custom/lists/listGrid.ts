import type { RepeaterElement } from '#common/document/format/elements.ts';
import { listLimits } from '#common/document/format/limits.ts';
import { clamp } from '#common/lib/clamp.ts';

type Grid = Pick<
  RepeaterElement,
  'frame' | 'rowHeight' | 'rowGap' | 'columns' | 'columnGap' | 'columnStagger' | 'groupHeaderHeight'
>;

export interface ListPlace {
  readonly left: number;
  readonly top: number;
}

export interface ListGrid {
  readonly columnWidth: number;
  readonly rows: readonly ListPlace[];
  /** Over each group. */
  readonly headings: readonly ListPlace[];
}

/** Where the rows of a list stand in it, px. Without groups there is one, without a heading. */
export function listGrid(el: Grid, count: number, groupSizes: readonly number[]): ListGrid {
  const { frame, rowHeight, rowGap = 0, columnGap = 0, columnStagger = 0 } = el;
  const columns = columnCount(el);
  const columnWidth = (frame.w - columnGap * (columns - 1)) / columns;
  const rows: ListPlace[] = [];
  const headings: ListPlace[] = [];
  let top = 0;
  for (const size of groupSizes.length > 0 ? groupSizes : [count]) {
    if (groupSizes.length > 0) {
      headings.push({ left: 0, top });
      top += headingStep(el);
    }
    for (let index = 0; index < size; index++) {
      const column = index % columns;
      rows.push({
        left: column * (columnWidth + columnGap),
        top: top + Math.floor(index / columns) * (rowHeight + rowGap) + column * columnStagger,
      });
    }
    top += Math.ceil(size / columns) * (rowHeight + rowGap);
  }
  return { columnWidth, rows, headings };
}

/**
 * How many of the wanted rows there is room for under the headings of so many classes: a list grows with its headings as
 * far as its frame goes, and no further than it would be without them.
 */
export function rowsBesideHeadings(el: Grid, wanted: number, classCount: number): number {
  const { frame, rowHeight, rowGap = 0 } = el;
  const columns = columnCount(el);
  const step = rowHeight + rowGap;
  const height = Math.max(frame.h + rowGap, Math.ceil(wanted / columns) * step);
  const room = Math.floor((height - classCount * headingStep(el)) / step) * columns;
  return clamp(room, Math.min(wanted, classCount), wanted);
}

function columnCount({ columns = 1 }: Grid): number {
  return clamp(Math.round(columns), 1, listLimits.columns);
}

function headingStep({ groupHeaderHeight = 0, rowGap = 0 }: Grid): number {
  return groupHeaderHeight > 0 ? groupHeaderHeight + rowGap : 0;
}
