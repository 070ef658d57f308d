import type { DriverColumn } from './driverTableColumns.ts';

export interface FittedColumns {
  readonly shown: readonly DriverColumn[];
  readonly hidden: readonly DriverColumn[];
  /** What the shown ones need, in px. */
  readonly minWidth: number;
}

/** `widths`: those that the operator has set, by column key. Without a width to fit into, all are shown. */
export function fitColumns(
  chosen: readonly DriverColumn[],
  available: number | null,
  widths: Readonly<Record<string, number | undefined>> = {},
): FittedColumns {
  const widthOf = ({ key, minWidth }: DriverColumn) => widths[key] ?? minWidth;
  const dropped = new Set<DriverColumn>();
  let minWidth = chosen.reduce((sum, column) => sum + widthOf(column), 0);
  if (available !== null) {
    // Of equals the last one goes first.
    const inDropOrder = chosen
      .toReversed()
      .filter(({ drop }) => drop !== undefined)
      .sort((a, b) => (a.drop ?? 0) - (b.drop ?? 0));
    for (const column of inDropOrder) {
      if (minWidth <= available) break;
      dropped.add(column);
      minWidth -= widthOf(column);
    }
  }
  return {
    shown: chosen.filter((column) => !dropped.has(column)),
    hidden: chosen.filter((column) => dropped.has(column)),
    minWidth,
  };
}

/** Names get the most of the room that is left over; no column grows so wide that the eye loses its row. */
const MAX_GROWTH = { l: 2.6, c: 1.6, r: 1.7 } as const;

/** So much of a name says who it is. */
const MIN_NAME = 56;

/** The width of each column in px. When even the last columns don't fit, names are cut. */
export function shareWidth(
  { shown, minWidth }: FittedColumns,
  available: number,
  widths: Readonly<Record<string, number | undefined>> = {},
): ReadonlyMap<string, number> {
  const spare = available - minWidth;
  const room = shown.map(({ key, align, minWidth: min }) =>
    widths[key] === undefined ? min * (MAX_GROWTH[align] - 1) : 0,
  );
  const total = room.reduce((sum, part) => sum + part, 0);
  const share = total > 0 ? Math.min(1, Math.max(0, spare) / total) : 0;
  return new Map(
    shown.map(({ key, minWidth: min }, index) => {
      const width = (widths[key] ?? min) + (room[index] ?? 0) * share;
      const isCut = spare < 0 && key === 'driver';
      return [key, Math.floor(isCut ? Math.max(MIN_NAME, width + spare) : width)];
    }),
  );
}
