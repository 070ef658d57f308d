import type { DriverStandingsRow } from './types.ts';

/**
 * The rank of each row among those of its class. Whoever shares a rank in the whole table shares it here; where the rules
 * break a tie, it is broken here as well.
 */
export function withClassRanks<Row extends Pick<DriverStandingsRow, 'rank' | 'carClass'>>(
  rows: readonly Row[],
  rankOf: (row: Row) => number = ({ rank }) => rank,
): (Row & { classRank: number })[] {
  const classes = Map.groupBy(rows, ({ carClass }) => carClass ?? '');
  return rows.map((row) => {
    const ahead = (classes.get(row.carClass ?? '') ?? []).filter((other) => rankOf(other) < rankOf(row));
    return { ...row, classRank: ahead.length + 1 };
  });
}
