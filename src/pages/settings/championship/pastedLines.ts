/** The lines of a sheet that were pasted below a table's last row: what each says for which column. */
export function pastedLines(
  lines: readonly (readonly string[])[],
  columns: readonly string[],
  /** Where the pasted cells begin. */
  first: string | undefined,
): (readonly [column: string, text: string])[][] {
  const from = Math.max(0, columns.indexOf(first ?? ''));
  return lines
    .filter((cells) => cells.some((cell) => cell.trim() !== ''))
    .map((cells) =>
      cells.flatMap((text, index) => {
        const column = columns[from + index];
        return column === undefined ? [] : [[column, text] as const];
      }),
    );
}
