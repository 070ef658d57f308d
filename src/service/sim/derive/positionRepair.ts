// Simulators can report two cars on one place for a moment. Here every place gets one car.
import { isPlaced, UNCLASSIFIED } from '#common/domain/enums.ts';
import type { SimCar } from '#common/domain/live/simState.ts';

/** Where a car's place of this tick comes from; a higher number is trusted more. */
export const sourcePriority = { telemetry: 3, results: 2, grid: 1, held: 0 } as const;
export type PositionSource = keyof typeof sourcePriority;

export interface Places {
  position: number;
  classPosition: number;
}

export interface PositionEntry {
  car: SimCar;
  pos: number;
}

type Compare = (a: PositionEntry, b: PositionEntry) => number;

export interface Contest {
  scope: 'overall' | 'class';
  classId?: number;
  number: number;
  carIdxs: number[];
}

export interface PositionMove {
  scope: 'overall' | 'class';
  classId?: number;
  carIdx: number;
  source: PositionSource | null;
  from: number;
  to: number;
}

export interface RepairReport {
  contested: Contest[];
  moves: PositionMove[];
}

export interface RepairOptions {
  /** Of two cars the one further round the track comes first. */
  progressTieBreak?: boolean;
  /** Car index → part of a lap beyond the line that its fraction doesn't show. */
  lineFolds?: ReadonlyMap<number, number>;
  onRepair?: (report: RepairReport) => void;
}

/** The very same list when no place is held twice. */
export function repairPositions(
  cars: readonly SimCar[],
  sources: ReadonlyMap<number, PositionSource | null>,
  previous: ReadonlyMap<number, Places> | null,
  { progressTieBreak = false, lineFolds, onRepair }: RepairOptions,
): readonly SimCar[] {
  if (!isContested(cars)) return cars;
  const sourceOf = (car: SimCar) => sources.get(car.carIdx) ?? null;
  const priority = ({ car }: PositionEntry) => {
    const source = sourceOf(car);
    return source ? sourcePriority[source] : 0;
  };
  const progress = ({ car }: PositionEntry) => car.lap + car.lapDistPct + (lineFolds?.get(car.carIdx) ?? 0);
  const tieBreak = (a: PositionEntry, b: PositionEntry, place: keyof Places) => {
    const stayed = (entry: PositionEntry) => Number(previous?.get(entry.car.carIdx)?.[place] === entry.pos);
    return (
      stayed(b) - stayed(a) ||
      (progressTieBreak ? progress(b) - progress(a) : 0) ||
      a.car.carIdx - b.car.carIdx
    );
  };

  const placed = entriesOf(cars, 'position');
  const overall = resolveContestedPositions(
    placed,
    (a, b) => priority(b) - priority(a) || tieBreak(a, b, 'position'),
    'fifo',
  );
  const repaired = (car: SimCar) => overall?.assigned.get(car.carIdx) ?? car.position;

  const contested: Contest[] = contestsOf(overall, { scope: 'overall' });
  const classPlaces = new Map<number, number>();
  for (const [classId, entries] of Map.groupBy(entriesOf(cars, 'classPosition'), ({ car }) => car.classId)) {
    const result = resolveContestedPositions(
      entries,
      (a, b) =>
        repaired(a.car) - repaired(b.car) || priority(b) - priority(a) || tieBreak(a, b, 'classPosition'),
      'priority',
    );
    contested.push(...contestsOf(result, { scope: 'class', classId }));
    for (const [carIdx, place] of result?.assigned ?? []) classPlaces.set(carIdx, place);
  }

  const moves: PositionMove[] = [];
  const result = cars.map((car) => {
    const { carIdx, classId } = car;
    const position = repaired(car);
    const classPosition = classPlaces.get(carIdx) ?? car.classPosition;
    const moved = { carIdx, source: sourceOf(car) };
    if (position !== car.position) {
      moves.push({ scope: 'overall', ...moved, from: car.position, to: position });
    }
    if (classPosition !== car.classPosition) {
      moves.push({ scope: 'class', classId, ...moved, from: car.classPosition, to: classPosition });
    }
    const changed = position !== car.position || classPosition !== car.classPosition;
    return changed ? { ...car, position, classPosition } : car;
  });
  onRepair?.({ contested, moves });
  return result;
}

/** Whether two cars hold the same place, overall or in their class. */
function isContested(cars: readonly SimCar[]): boolean {
  const overall = new Set<number>();
  const inClass = new Set<number>();
  for (const { position, classPosition, classId } of cars) {
    const classKey = classId * UNCLASSIFIED + classPosition;
    if (overall.has(position) || inClass.has(classKey)) return true;
    if (isPlaced(position)) overall.add(position);
    if (isPlaced(classPosition)) inClass.add(classKey);
  }
  return false;
}

interface Resolution {
  /** Car index → new place, for the cars that move. */
  assigned: Map<number, number>;
  /** Place → the cars that were reported on it. */
  contested: Map<number, number[]>;
}

/**
 * Null when no place is held twice. "fifo" pushes the later cars down one by one; with "priority" a car that
 * lost its place competes for the next one with the car reported there.
 */
export function resolveContestedPositions(
  entries: readonly PositionEntry[],
  compare: Compare,
  mode: 'fifo' | 'priority',
): Resolution | null {
  const byPlace = Map.groupBy(entries, (entry) => entry.pos);
  if (byPlace.size === entries.length) return null;

  const contested = new Map<number, number[]>();
  for (const [place, held] of byPlace) {
    if (held.length > 1) {
      contested.set(
        place,
        held.map(({ car }) => car.carIdx),
      );
    }
  }
  const assigned = new Map<number, number>();
  const assign = ({ car, pos }: PositionEntry, place: number) => {
    if (place !== pos) assigned.set(car.carIdx, place);
  };

  if (mode === 'fifo') {
    let last = Number.NEGATIVE_INFINITY;
    for (const entry of entries.toSorted((a, b) => a.pos - b.pos || compare(a, b))) {
      last = Math.max(entry.pos, last + 1);
      assign(entry, last);
    }
    return { assigned, contested };
  }

  const places = [...byPlace.keys()].sort((a, b) => a - b);
  let waiting: PositionEntry[] = [];
  let next = 0;
  let place = places[0] ?? 0;
  while (waiting.length > 0 || next < places.length) {
    if (waiting.length === 0) place = places[next] ?? place;
    if (places[next] === place) {
      waiting = [...waiting, ...(byPlace.get(place) ?? [])].sort(compare);
      next += 1;
    }
    const winner = waiting.shift();
    if (winner) assign(winner, place);
    place += 1;
  }
  return { assigned, contested };
}

/** Closes the holes between places, overall and in each class, in place. Says whether any place changed. */
export function renumberPositions(cars: readonly SimCar[]): boolean {
  let changed = closeHoles(cars, 'position');
  for (const classCars of Map.groupBy(cars, (car) => car.classId).values()) {
    changed = closeHoles(classCars, 'classPosition') || changed;
  }
  return changed;
}

function closeHoles(cars: readonly SimCar[], field: keyof Places): boolean {
  const places = new Set<number>();
  let last = 0;
  for (const { [field]: place } of cars) {
    if (!isPlaced(place)) continue;
    places.add(place);
    last = Math.max(last, place);
  }
  if (places.size === last) return false;
  const ranks = new Map([...places].sort((a, b) => a - b).map((place, i) => [place, i + 1]));
  let changed = false;
  for (const car of cars) {
    const rank = ranks.get(car[field]);
    if (rank === undefined || rank === car[field]) continue;
    car[field] = rank;
    changed = true;
  }
  return changed;
}

function entriesOf(cars: readonly SimCar[], field: keyof Places): PositionEntry[] {
  return cars.filter((car) => isPlaced(car[field])).map((car) => ({ car, pos: car[field] }));
}

function contestsOf(result: Resolution | null, scope: Pick<Contest, 'scope' | 'classId'>): Contest[] {
  return Array.from(result?.contested ?? [], ([number, carIdxs]) => ({ ...scope, number, carIdxs }));
}
