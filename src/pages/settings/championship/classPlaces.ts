import { withClassPlaces } from '#common/league/points/classPlaces.ts';
import type { CapturedFinishRow } from '#common/league/points/liveRound.ts';

/** Whether cars lie behind a disqualified one. */
export function holdsUpOthers(rows: readonly CapturedFinishRow[]): boolean {
  const last = Math.max(0, ...rows.map(({ dsq, finishPos }) => (dsq ? 0 : finishPos)));
  return rows.some(({ dsq, finishPos }) => dsq && finishPos > 0 && finishPos < last);
}

/** Disqualified cars go to the end, and those behind them move up, as in the results on air. */
export function withDisqualifiedLast(rows: readonly CapturedFinishRow[]): CapturedFinishRow[] {
  const held = new Set(rows.map(({ dsq, finishPos }) => (dsq ? 0 : finishPos)));
  const left = rows.map(({ finishPos }) => finishPos).filter((place) => place > 0 && !held.has(place));
  const free = [...new Set(left)].sort((a, b) => a - b);
  const firstOfThem = Math.max(0, ...rows.map(({ finishPos }) => finishPos)) - free.length + 1;
  return withClassPlaces(
    rows.map((row) => {
      const at = free.indexOf(row.finishPos);
      const movedUp = row.finishPos - free.filter((place) => place < row.finishPos).length;
      const finishPos = at < 0 ? movedUp : firstOfThem + at;
      return finishPos === row.finishPos ? row : { ...row, finishPos, classPos: finishPos };
    }),
  );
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
