/**
 * The last row that goes through. Where ranks are shared nobody may hold the rank of the cut itself: of 1, 2, 2, 4 it is
 * the second after a cut at 3. Null when the table doesn't reach the cut.
 */
export function rowAtCut<Row extends { readonly rank: number }>(
  rows: readonly Row[],
  cutLine: number,
): Row | null {
  let last: Row | null = null;
  for (const row of rows) if (row.rank <= cutLine && row.rank >= (last?.rank ?? 1)) last = row;
  return last?.rank === cutLine || rows.some((row) => row.rank > cutLine) ? last : null;
}

/** Which ranks would go through now. Before anybody has points it is nobody: the order is that of the entry list. */
export function aboveCutIn(points: readonly number[], cutLine: number | null): (rank: number) => boolean {
  const hasBegun = points.some((total) => total !== 0);
  return (rank) => cutLine === null || (hasBegun && rank <= cutLine);
}
