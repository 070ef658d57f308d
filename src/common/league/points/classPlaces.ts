import type { RoundRow } from './types.ts';

type Placed = Pick<RoundRow, 'carClass' | 'finishPos' | 'classPos'>;

/** Places in class as they follow from those in the race; without known classes the rows stay as they are. */
export function withClassPlaces<Row extends Placed>(rows: readonly Row[]): Row[] {
  if (!rows.some(({ carClass }) => carClass)) return [...rows];
  const classOf = ({ carClass = '' }: Placed) => carClass;
  // Drivers who share a car share its place.
  const places = new Map(
    [...Map.groupBy(rows, classOf)].map(([carClass, ofClass]) => [
      carClass,
      [...new Set(ofClass.map(({ finishPos }) => finishPos))]
        .filter((place) => place > 0)
        .sort((a, b) => a - b),
    ]),
  );
  return rows.map((row) => {
    const classPos = (places.get(classOf(row))?.indexOf(row.finishPos) ?? -1) + 1;
    // Cells that are still being typed in hold on to their row.
    return classPos === row.classPos ? row : { ...row, classPos };
  });
}
