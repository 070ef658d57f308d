// A disqualified car has neither won nor lost a second: it stands last, without a gap, and the next car leads.
// Simulators leave it in its place until the results are official.
import { isPlaced } from '../domain/enums.ts';
import type { ResultRow } from '../domain/live/raceRecords.ts';
import type { SimCar, SimState } from '../domain/live/simState.ts';
import { closeUpCars, movedUp } from './closeUpCars.ts';
import { isBeforeStart } from './raceStates.ts';

interface Placed {
  readonly classId: number;
  readonly position: number;
  readonly classPosition: number;
}

const noGaps = { gapToLeaderSec: null, intervalSec: null, classIntervalSec: null };
const noGapsAtLine = { lapsDown: null, gapToWinnerSec: null, intervalSec: null, classIntervalSec: null };

/** On the grid each car keeps its box. */
export function withDisqualifiedLast(state: SimState): SimState {
  if (isBeforeStart(state.sessionKind, state.racePhase)) return state;
  const cars = disqualifiedLast(state.cars);
  return cars === state.cars ? state : { ...state, cars };
}

/** The same cars while nobody is disqualified. */
export function disqualifiedLast(cars: SimCar[]): SimCar[] {
  const out = cars.filter((car) => car.carFlag === 'dsq' && isPlaced(car.position));
  if (out.length === 0) return cars;
  const others = cars.filter((car) => !out.includes(car));
  const last = behind(others, out).map(
    (car): SimCar => ({
      ...car,
      ...noGaps,
      ...(car.finish && { finish: { ...car.finish, ...noGapsAtLine } }),
    }),
  );
  return [...closeUpCars(cars, others), ...last];
}

/** The same for a table of results, by place. */
export function rowsWithDisqualifiedLast(rows: ResultRow[]): ResultRow[] {
  const out = rows.filter((row) => row.dsq && isPlaced(row.position));
  const others = rows.filter((row) => !out.includes(row));
  const winner = others.find((row) => movedUp(row, out).position === 1);
  if (out.length === 0 || !winner) return rows;
  const { gapToWinnerSec: winnerGap, lapsDown: winnerDown = 0 } = winner;
  const closer = others.map((row) => ({
    ...row,
    ...movedUp(row, out),
    ...(typeof row.gapToWinnerSec === 'number' &&
      typeof winnerGap === 'number' && { gapToWinnerSec: Math.max(0, row.gapToWinnerSec - winnerGap) }),
    ...(row.lapsDown !== undefined && { lapsDown: Math.max(0, row.lapsDown - winnerDown) }),
  }));
  const last = behind(others, out).map((row) => ({
    ...row,
    ...(row.gapToWinnerSec !== undefined && { gapToWinnerSec: null }),
  }));
  return [...closer, ...last].sort((a, b) => a.position - b.position);
}

/** With the places behind the others, in their own order. */
function behind<Row extends Placed>(others: readonly Placed[], out: readonly Row[]): Row[] {
  const placed = others.filter((row) => isPlaced(row.position));
  const inClass = Map.groupBy(placed, (row) => row.classId);
  return out
    .toSorted((a, b) => a.position - b.position)
    .map((row, index, ordered) => {
      const ahead = ordered.slice(0, index).filter(({ classId }) => classId === row.classId).length;
      const classPosition = (inClass.get(row.classId)?.length ?? 0) + ahead + 1;
      return { ...row, position: placed.length + index + 1, classPosition };
    });
}
