import type { CapturedFinishRow } from '#common/league/points/liveRound.ts';

/** Places in class as they follow from those in the race; without known classes the rows stay as they are. */
export function withClassPlaces(rows: readonly CapturedFinishRow[]): CapturedFinishRow[] {
  if (!rows.some(({ carClass }) => carClass)) return [...rows];
  return rows.map((row) => {
    const isAhead = (other: CapturedFinishRow) =>
      (other.carClass ?? '') === (row.carClass ?? '') &&
      other.finishPos > 0 &&
      other.finishPos < row.finishPos;
    const classPos = row.finishPos > 0 ? rows.filter(isAhead).length + 1 : 0;
    // Cells that are still being typed in hold on to their row.
    return classPos === row.classPos ? row : { ...row, classPos };
  });
}

/** The rows that would get the points of one place twice. */
export function sharedPlaces(
  rows: readonly CapturedFinishRow[],
  byClass: boolean,
): ReadonlySet<CapturedFinishRow> {
  const placeOf = ({ carClass = '', finishPos }: CapturedFinishRow) =>
    `${byClass ? carClass : ''} ${finishPos}`;
  const placed = Map.groupBy(
    rows.filter(({ finishPos }) => finishPos > 0),
    placeOf,
  );
  return new Set([...placed.values()].filter(({ length }) => length > 1).flat());
}
