import { teamCell } from '#common/league/teamCell.ts';
import { spokenNames } from '#common/race/driverNames.ts';

type Cell = readonly [column: string, text: string];

/** The lines of a sheet that were pasted below a table's last row: what each says for which column. */
export function pastedLines(
  lines: readonly (readonly string[])[],
  columns: readonly string[],
  /** Where the pasted cells begin. */
  first: string | undefined,
): Cell[][] {
  const from = Math.max(0, columns.indexOf(first ?? ''));
  return lines
    .filter((cells) => cells.some((cell) => cell.trim() !== ''))
    .map((cells) =>
      cells.flatMap((text, index) => {
        const column = columns[from + index];
        return column === undefined ? [] : [[column, text]];
      }),
    );
}

/** What cells that came together say: drivers of a list that is sorted by surname as they are called. */
export function spokenCells(cells: readonly Cell[]): (cell: Cell) => string {
  const names = cells.flatMap(([column, text]) => (column === 'driver' ? text : []));
  // One alone was typed so.
  const spoken = names.length > 1 ? spokenNames(names) : String;
  return ([column, text]) => (column === 'driver' ? spoken(text) : plainCell(column, text));
}

/** "#12" is car 12. */
export function plainCell(column: string, text: string): string {
  if (column === 'car') return text.replace(/^\s*#\s*/, '');
  return column === 'team' ? teamCell(text) : text;
}
