import type { CapturedFinishRow } from '#common/league/points/liveRound.ts';

/** Places in class as they follow from those in the race; without known classes the rows stay as they are. */
export function withClassPlaces(rows: readonly CapturedFinishRow[]): CapturedFinishRow[] {
  if (!rows.some(({ carClass }) => carClass)) return [...rows];
  return rows.map((row) => {
    const isAhead = (other: CapturedFinishRow) =>
      (other.carClass ?? '') === (row.carClass ?? '') &&
      other.finishPos > 0 &&
      other.finishPos < row.finishPos;
    // Drivers who share a car share its place.
    const ahead = new Set(rows.filter(isAhead).map(({ finishPos }) => finishPos));
    const classPos = row.finishPos > 0 ? ahead.size + 1 : 0;
    // Cells that are still being typed in hold on to their row.
    return classPos === row.classPos ? row : { ...row, classPos };
  });
}

/** The rows of different cars that would get the points of one place twice. */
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
  const hasTwoCars = ([first, ...others]: readonly CapturedFinishRow[]) =>
    others.some(({ carNumber }) => !carNumber || carNumber !== first?.carNumber);
  return new Set([...placed.values()].filter(hasTwoCars).flat());
}
