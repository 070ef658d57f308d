import type { SimCar, SimState } from '#common/domain/live/simState.ts';

type ByClass = Readonly<Record<number, string>>;

/** The state with the operator's names of classes; the state itself when none of them changes a car. */
export function applyClassNames(state: SimState, names: ByClass): SimState {
  return withClassField(state, 'className', names);
}

export function applyClassColors(state: SimState, colors: ByClass): SimState {
  return withClassField(state, 'classColor', colors);
}

function withClassField(state: SimState, field: 'className' | 'classColor', values: ByClass): SimState {
  const chosen = (car: SimCar) => values[car.classId] ?? car[field];
  if (!state.cars.some((car) => chosen(car) !== car[field])) return state;
  return { ...state, cars: state.cars.map((car) => ({ ...car, [field]: chosen(car) })) };
}
