// The places of a tick: from the best source that has one, each held by one car, and in the order of the road.
import { isPlaced, UNCLASSIFIED } from '#common/domain/enums.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { classCounter } from '#common/race/classCounter.ts';
import { orderPlacedCars } from '#common/race/orderPlacedCars.ts';
import { LEFT_TRACK_SEC } from '../constants.ts';
import { byPlace } from '../derive/byPlace.ts';
import { applyLiveOrder, roadProgress } from '../derive/liveOrder.ts';
import {
  type Places,
  type PositionSource,
  type RepairOptions,
  renumberPositions,
  repairPositions,
} from '../derive/positionRepair.ts';
import { placeStoppedCars } from '../derive/stoppedCars.ts';
import type { RawCar } from '../types.ts';

export interface PlaceInput {
  /** The simulator's cars, in the same order. */
  raws: readonly RawCar[];
  /** Places in the results of the running session. */
  rows: ReadonlyMap<number, Places>;
  /** Places of the tick before. */
  previous: ReadonlyMap<number, Places>;
  stage: 'timed' | 'grid' | 'race';
}

/** Writes a place into every car. */
export function assignPlaces(cars: readonly SimCar[], input: PlaceInput): void {
  cars.forEach((car, i) => {
    const { carIdx, startPosition } = car;
    const raw = input.raws[i];
    const source = sourceOf(car, raw, input);
    if (source === 'telemetry') place(car, raw?.place, raw?.classPlace);
    else if (source === 'grid') place(car, startPosition, startPosition);
    else {
      const places = source && (source === 'results' ? input.rows : input.previous).get(carIdx);
      place(car, places?.position, places?.classPosition);
    }
  });
  if (input.stage === 'grid') orderPlacedCars(cars);
  else if (cars.some((car) => isPlaced(car.position) && !isPlaced(car.classPosition))) rankInClass(cars);
}

/** The best source that has a place for the car. */
function sourceOf(
  { carIdx, startPosition }: SimCar,
  raw: RawCar | undefined,
  { stage, rows, previous }: PlaceInput,
): PositionSource | null {
  if (stage === 'grid') return isPlaced(startPosition) ? 'grid' : null;
  if (isPlaced(raw?.place)) return 'telemetry';
  if (isPlaced(rows.get(carIdx)?.position)) return 'results';
  return stage === 'race' && isPlaced(previous.get(carIdx)?.position) ? 'held' : null;
}

function place(car: SimCar, position?: number | null, classPosition?: number | null): void {
  car.position = position ?? UNCLASSIFIED;
  car.classPosition = isPlaced(classPosition) ? classPosition : UNCLASSIFIED;
}

/** For simulators that give overall places only. */
function rankInClass(cars: readonly SimCar[]): void {
  const placeInClass = classCounter();
  for (const car of byPlace(cars, ({ position }) => position)) car.classPosition = placeInClass(car.classId);
}

/** Every place held by one car, without holes. */
export function settlePlaces(
  cars: readonly SimCar[],
  input: PlaceInput,
  options: RepairOptions,
): readonly SimCar[] {
  if (isSettled(cars)) return cars;
  const sources = cars.map((car, i) => [car.carIdx, sourceOf(car, input.raws[i], input)] as const);
  const settled = repairPositions(cars, new Map(sources), input.previous, options);
  renumberPositions(settled);
  return settled;
}

/** Nearly always so: then the repair need not look for what is wrong. */
function isSettled(cars: readonly SimCar[]): boolean {
  const placeInClass = classCounter();
  return byPlace(cars, (car) => car.position).every(
    (car, i) => car.position === i + 1 && car.classPosition === placeInClass(car.classId),
  );
}

/** A race starts behind the line: until a car has crossed it, its first lap has not begun. */
export class StartLine {
  readonly #behind = new Set<number>();

  /** Call it at the green. */
  open(cars: readonly SimCar[]): void {
    this.#behind.clear();
    for (const car of cars) if (car.lapsCompleted === 0 && car.lapDistPct > 0.5) this.#behind.add(car.carIdx);
  }

  /** Answers the cars that have crossed the line just now. */
  step(cars: readonly SimCar[]): number[] {
    if (this.#behind.size === 0) return [];
    return cars
      .filter((car) => car.lapDistPct < 0.5 && this.#behind.delete(car.carIdx))
      .map((car) => car.carIdx);
  }

  /** Lap fractions below 0 for the cars that are still behind the line. */
  fractions(cars: readonly SimCar[]): Map<number, number> {
    const behind = this.#behind.size > 0 ? cars.filter((car) => this.#behind.has(car.carIdx)) : [];
    return new Map(behind.map((car) => [car.carIdx, car.lapDistPct - 1]));
  }

  /** While some cars are behind the line, the others are a lap ahead of them by the count. */
  ahead(cars: readonly SimCar[]): number[] {
    if (this.#behind.size === 0) return [];
    return cars.map((car) => car.carIdx).filter((carIdx) => !this.#behind.has(carIdx));
  }
}

export interface RoadOrderInput {
  /** Off: only cars that stop, or that the simulator gives no place, are put in where they belong. */
  liveOrder: boolean;
  raws: readonly RawCar[];
  midLapLaps: ReadonlyMap<number, number>;
  fractions: ReadonlyMap<number, number>;
  /** It has been in the pit lane on this lap. */
  hasStopped: (car: SimCar) => boolean;
  /** When each car was last seen in the world. */
  seenAt: (carIdx: number) => number;
  lapsInResults: (carIdx: number) => number | undefined;
  time: number;
}

export function orderByRoad(cars: readonly SimCar[], input: RoadOrderInput): void {
  if (input.liveOrder || !input.raws.every((raw) => isPlaced(raw.place))) applyRoadOrder(cars, input);
  if (!input.liveOrder) placeStoppedCars(cars, input.hasStopped, (car) => roadProgress(car, input));
}

function applyRoadOrder(cars: readonly SimCar[], input: RoadOrderInput): void {
  const fixed = new Set<number>();
  const progress = new Map<number, number>();
  for (const { carIdx, trackLoc } of cars) {
    if (trackLoc !== 'not-in-world') continue;
    fixed.add(carIdx);
    const laps = input.lapsInResults(carIdx);
    const hasLeft = input.time - input.seenAt(carIdx) > LEFT_TRACK_SEC;
    if (hasLeft && laps !== undefined) progress.set(carIdx, laps + 1);
  }
  applyLiveOrder(cars, {
    midLapLaps: input.midLapLaps,
    progress,
    fixed,
    insertion: !input.liveOrder,
    fractions: input.fractions,
  });
}
