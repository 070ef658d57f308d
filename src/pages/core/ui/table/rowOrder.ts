/**
 * Orders the rows of a table and cuts them into the lines to draw, without changing the array it
 * is given. Groups follow their first rows, so rows that are sorted before `linesOf` decide both
 * the order of the groups and the order within each.
 */
export interface RowGroup {
  readonly key: string | number;
  readonly label: string;
  readonly colour?: string;
}

export interface SortOrder {
  readonly key: string;
  readonly isDown: boolean;
}

export type SortValue = string | number | null | undefined;

/** What has no value stands last either way. */
export function sortRows<R>(rows: readonly R[], by: (row: R) => SortValue, isDown: boolean): readonly R[] {
  // By `numeric`, "Car 2" comes before "Car 10"; by `base`, case and accents make no difference.
  const words = new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' });
  const isEmpty = (value: SortValue) => value === null || value === undefined || value === '';
  return rows
    .map((row) => ({ row, value: by(row) }))
    .sort((a, b) => {
      // Settled before `isDown` is looked at, or turning the order round would bring the empty
      // ones to the top.
      if (isEmpty(a.value) || isEmpty(b.value)) return Number(isEmpty(a.value)) - Number(isEmpty(b.value));
      const order =
        typeof a.value === 'number' && typeof b.value === 'number'
          ? a.value - b.value
          : words.compare(String(a.value), String(b.value));
      // Turning the sign, not the finished list, leaves equal rows in their given order both ways,
      // as the sort is stable.
      return isDown ? -order : order;
    })
    .map(({ row }) => row);
}

export type Line<R> = { readonly row: R } | { readonly group: RowGroup; readonly count: number };

/** Each group under its head, in the order in which their first rows stand. */
export function linesOf<R>(rows: readonly R[], groupOf?: (row: R) => RowGroup): readonly Line<R>[] {
  if (!groupOf) return rows.map((row) => ({ row }));
  // A Map keeps the order in which keys came in. The group object of the first row becomes the
  // head; later ones with the same key add just their row.
  const groups = new Map<RowGroup['key'], { group: RowGroup; rows: R[] }>();
  for (const row of rows) {
    const group = groupOf(row);
    const known = groups.get(group.key);
    if (known) known.rows.push(row);
    else groups.set(group.key, { group, rows: [row] });
  }
  return [...groups.values()].flatMap(({ group, rows: own }): Line<R>[] => [
    { group, count: own.length },
    ...own.map((row) => ({ row })),
  ]);
}
