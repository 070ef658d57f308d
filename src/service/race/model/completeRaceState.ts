// Makes a snapshot safe to count with: a simulator's odd moment must not stop the race model or reach a page.
import { isPlaced, UNCLASSIFIED } from '#common/domain/enums.ts';
import { emptySimState, type SimCar, type SimState } from '#common/domain/live/simState.ts';
import { unknownCar } from '#common/domain/live/unknownCar.ts';
import { mapSame } from '#common/lib/mapSame.ts';

// What the race model adds itself is not asked of a source.
const {
  stageResults: _stageResults,
  stageBoundariesFrozen: _boundaries,
  raceStats: _raceStats,
  pitCycle: _pitCycle,
  positionHistory: _positionHistory,
  pitLog: _pitLog,
  ...stateDefaults
} = emptySimState();

const carFields = Object.keys(unknownCar);
const carFallbacks = Object.values(unknownCar);

/** Lists found in order; sources keep the same list until something changes in it. */
const checkedLists = new WeakSet<object>();

/**
 * The snapshot itself when nothing is wrong with it, else a copy: missing and impossible values take their defaults,
 * places that are none become "without a place", and entries without a car index are left out.
 */
export function completeRaceState(state: SimState): SimState {
  const complete = withDefaults<Partial<SimState>>(state, stateDefaults) as SimState;
  const cars = soundCars(complete.cars);
  return withoutNaN(cars === complete.cars ? complete : { ...complete, cars }, cars);
}

function soundCars(cars: SimCar[]): SimCar[] {
  return cars.every(isSound) ? cars : cars.filter(hasIndex).map(soundCar);
}

function hasIndex(car: SimCar | null | undefined): boolean {
  return Number.isInteger(car?.carIdx) && (car?.carIdx ?? -1) >= 0;
}

/**
 * Looks at each field of a car once, as this runs for the whole field at each snapshot. Sources make their cars from the
 * unknown one, so its fields come first and in its order; a car that was made otherwise goes the long way.
 */
function isSound(car: SimCar): boolean {
  if (!hasIndex(car)) return false;
  let count = 0;
  for (const key in car) {
    const value: unknown = car[key as keyof SimCar];
    if (count < carFields.length) {
      if (key !== carFields[count] || !fits(value, carFallbacks[count])) return false;
      count += 1;
    } else if (typeof value === 'number' && !Number.isFinite(value)) return false;
    if (typeof value === 'object' && withoutNaN(value) !== value) return false;
  }
  return count === carFields.length && hasPlaces(car);
}

function soundCar(given: SimCar): SimCar {
  const car = withoutNaN(withDefaults<Partial<SimCar>>(given, unknownCar) as SimCar);
  if (hasPlaces(car)) return car;
  const { position, classPosition, startPosition } = car;
  return {
    ...car,
    position: isPlaceField(position) ? position : UNCLASSIFIED,
    classPosition: isPlaceField(classPosition) ? classPosition : UNCLASSIFIED,
    startPosition: isStartPlace(startPosition) ? startPosition : null,
  };
}

function hasPlaces({ position, classPosition, startPosition }: SimCar): boolean {
  return isPlaceField(position) && isPlaceField(classPosition) && isStartPlace(startPosition);
}

function isStartPlace(place: number | null): boolean {
  return place === null || (isPlaced(place) && isPlaceField(place));
}

function isPlaceField(position: number): boolean {
  return Number.isInteger(position) && position > 0 && position <= UNCLASSIFIED;
}

function withDefaults<T extends object>(record: T, defaults: T): T {
  let repaired: T | undefined;
  for (const key in defaults) {
    if (fits(record[key], defaults[key])) continue;
    repaired ??= { ...record };
    repaired[key] = structuredClone(defaults[key]);
  }
  return repaired ?? record;
}

/** Whether the value is of the default's kind; where the default is null anything may stand. */
function fits(value: unknown, fallback: unknown): boolean {
  if (typeof value === 'number')
    return Number.isFinite(value) && (fallback === null || typeof fallback === 'number');
  if (fallback === null) return value !== undefined;
  return (
    typeof value === typeof fallback && value !== null && Array.isArray(value) === Array.isArray(fallback)
  );
}

/** Null in place of every number that is none; the same object when there was no such number. `checked`: a part without. */
function withoutNaN<T>(value: T, checked?: unknown): T {
  if (typeof value === 'number') return (Number.isFinite(value) ? value : null) as T;
  if (typeof value !== 'object' || value === null) return value;
  if (Array.isArray(value)) {
    if (value.length === 0 || checkedLists.has(value)) return value;
    const sound = mapSame(value, (item) => withoutNaN(item)) as T & object;
    checkedLists.add(sound);
    return sound;
  }
  let repaired: T | undefined;
  for (const key in value) {
    const inner = value[key];
    // Nearly every value of the field ends here, at each snapshot.
    if (typeof inner === 'number' ? Number.isFinite(inner) : typeof inner !== 'object') continue;
    if (inner === checked) continue;
    const sound = withoutNaN(inner);
    if (sound === inner) continue;
    repaired ??= { ...value };
    repaired[key] = sound;
  }
  return repaired ?? value;
}
