/** What is needed of a column to share out the width of a table. */
export interface ColumnRoom {
  readonly key: string;
  /** Numbers stand right, signs in the middle. */
  readonly align?: 'l' | 'c' | 'r';
  /** In px: the narrowest that shows all of it; a name may be cut. */
  readonly minWidth?: number;
  /** The lowest goes first when there isn't room for all; absent = it always stays. */
  readonly drop?: number;
  readonly isName?: boolean;
}

/** In px, by column key: those that the operator has set. */
export type SetWidths = Readonly<Record<string, number | undefined>>;

export interface FittedColumns<C extends ColumnRoom> {
  readonly shown: readonly C[];
  readonly hidden: readonly C[];
  /** What the shown ones need, in px. */
  readonly minWidth: number;
}

const USUAL_WIDTH = 60;

/** Without a width to fit into, all are shown. */
export function fitColumns<C extends ColumnRoom>(
  chosen: readonly C[],
  available: number | null,
  widths: SetWidths = {},
): FittedColumns<C> {
  const widthOf = ({ key, minWidth = USUAL_WIDTH }: C) => widths[key] ?? minWidth;
  const dropped = new Set<C>();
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
  { shown, minWidth }: FittedColumns<ColumnRoom>,
  available: number,
  widths: SetWidths = {},
): ReadonlyMap<string, number> {
  const spare = available - minWidth;
  const room = shown.map(({ key, align = 'l', minWidth: min = USUAL_WIDTH }) =>
    widths[key] === undefined ? min * (MAX_GROWTH[align] - 1) : 0,
  );
  const total = room.reduce((sum, part) => sum + part, 0);
  const share = total > 0 ? Math.min(1, Math.max(0, spare) / total) : 0;
  return new Map(
    shown.map(({ key, minWidth: min = USUAL_WIDTH, isName }, index) => {
      const width = (widths[key] ?? min) + (room[index] ?? 0) * share;
      return [key, Math.floor(isName && spare < 0 ? Math.max(MIN_NAME, width + spare) : width)];
    }),
  );
}
