/*
 * Lays the operator's class names and colors over the cars and the results of a state, and hands
 * back the same objects wherever nothing changes, so that callers can compare by reference.
 */
import type { ResultRow } from '#common/domain/live/raceRecords.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { mapSame } from '#common/lib/mapSame.ts';

type ByClass = Readonly<Record<number, string>>;

/** The state with the operator's names of classes; the state itself when none of them changes a car or a result. */
export function applyClassNames(state: SimState, names: ByClass): SimState {
  return withClassField(state, 'className', names);
}

export function applyClassColors(state: SimState, colors: ByClass): SimState {
  return withClassField(state, 'classColor', colors);
}

function withClassField(state: SimState, field: 'className' | 'classColor', values: ByClass): SimState {
  if (Object.keys(values).length === 0) return state;
  const look = <T extends SimCar | ResultRow>(entry: T): T => {
    // A class that the operator hasn't named keeps its own value. An empty string counts as
    // chosen, since ?? passes over only null and undefined.
    const chosen = values[entry.classId] ?? entry[field];
    return chosen === entry[field] ? entry : { ...entry, [field]: chosen };
  };
  // Keeps the result object unless one of its rows changed.
  const lookOfRows = <T extends { rows: ResultRow[] }>(result: T): T => {
    const rows = mapSame(result.rows, look);
    return rows === result.rows ? result : { ...result, rows };
  };
  const cars = mapSame(state.cars, look);
  const sessionResults = state.sessionResults && mapSame(state.sessionResults, lookOfRows);
  const roundResults = state.roundResults && mapSame(state.roundResults, lookOfRows);
  const isSame =
    cars === state.cars && sessionResults === state.sessionResults && roundResults === state.roundResults;
  // One changed car is enough for a new state, but untouched lists in it stay the same arrays.
  return isSame ? state : { ...state, cars, sessionResults, roundResults };
}
