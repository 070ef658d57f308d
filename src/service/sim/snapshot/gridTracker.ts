// Where each car starts a race, and whether the field stands on the grid as expected.
import { isPlaced, type RacePhase, type SessionKind } from '#common/domain/enums.ts';
import type { RoundResult } from '#common/domain/live/raceRecords.ts';
import type { GridCheck, GridReady, SimCar } from '#common/domain/live/simState.ts';
import type { GridInvert } from '#common/domain/scene/grid.ts';
import type { CarIdentity } from '#common/race/carIdentity.ts';
import { invertTopN, isHeatRaceName } from '#common/race/heats.ts';
import { isFlagOut } from '#common/race/raceStates.ts';
import { shownCars } from '#common/race/shownRace.ts';
import { heatGridOrder } from '../derive/heatGridOrder.ts';

export interface GridMemory {
  /** Car index → start place. */
  slots: Map<number, number>;
  /** The race has begun: start places stay. */
  locked: boolean;
  check: GridCheck | null;
  ready: GridReady | null;
  offGrid: Set<number>;
}

export interface GridInput {
  racePhase: RacePhase;
  cars: readonly SimCar[];
  /** The simulator's cars, in the same order. Their identity finds their results of earlier heats. */
  raws: readonly { who: CarIdentity; place: number }[];
  teamRacing: boolean;
  sessionNum: number;
  /** The car indexes in qualifying order. */
  qualifying: readonly number[];
  /** Null in an event without heats. */
  heat: {
    label: string | null;
    rounds: readonly RoundResult[];
    invert: Record<GridCheck['kind'], GridInvert>;
    /** The inversion that the simulator's web service tells for this event. */
    apiInvert: Record<GridCheck['kind'], GridInvert> | null;
  } | null;
}

/** Two cars may have changed places for another reason. */
const CLEARLY_INVERTED = 3;

export function newGridMemory(): GridMemory {
  return { slots: new Map(), locked: false, check: null, ready: null, offGrid: new Set() };
}

/** Changes the memory in place and writes `startPosition` and `offGrid` into the cars of a race. */
export function stepGrid(grid: GridMemory, input: GridInput): void {
  const { racePhase, cars } = input;
  const isForming = racePhase === 'pre';
  if (!grid.locked) {
    if (isForming || grid.slots.size === 0) lineUp(grid, input);
    // How a heat's grid was inverted may be told only after we joined it.
    const isKnown = !input.heat || grid.slots.size > 0;
    grid.locked = isKnown && (racePhase === 'racing' || isFlagOut(racePhase));
  }
  for (const car of cars) {
    car.startPosition = grid.slots.get(car.carIdx) ?? null;
    if (isForming) {
      if (car.startPosition !== null && isAwayFromGrid(car)) grid.offGrid.add(car.carIdx);
      else grid.offGrid.delete(car.carIdx);
    } else if (car.lapsCompleted > 0) grid.offGrid.delete(car.carIdx);
    if (grid.offGrid.has(car.carIdx)) car.offGrid = true;
  }
  if (isForming || grid.ready?.reason !== 'raceStarted' || grid.ready.entries.length !== cars.length) {
    grid.ready = readiness(cars, isForming);
  }
}

/**
 * Outside a race the grid is that of the places of now. Called up before anybody has one, it would cover the picture in the
 * midst of qualifying, with the first lap time. Null where nothing speaks against it.
 */
export function unplacedGrid(cars: SimCar[], kind: SessionKind): GridReady | null {
  if (shownCars(cars, kind).some(({ position }) => isPlaced(position))) return null;
  const entries = cars.map(({ carIdx }) => ({ carIdx, slot: null }));
  return { ready: false, reason: 'noGrid', entries };
}

function isAwayFromGrid(car: SimCar): boolean {
  return car.onPitRoad || car.trackLoc === 'in-pit-stall' || car.trackLoc === 'not-in-world';
}

function readiness(cars: readonly SimCar[], isForming: boolean): GridReady {
  const entries = cars.map((car) => ({ carIdx: car.carIdx, slot: car.startPosition }));
  if (!isForming) return { ready: false, reason: 'raceStarted', entries };
  const present = cars.filter((car) => car.trackLoc !== 'not-in-world');
  const ready = present.length > 0 && present.every((car) => car.startPosition !== null);
  const isPartial = cars.some((car) => car.startPosition !== null);
  return { ready, reason: ready ? null : isPartial ? 'partial' : 'noGrid', entries };
}

/** Results of earlier sessions first; cars without any line up behind, as the simulator places them. */
function lineUp(grid: GridMemory, input: GridInput): void {
  const present = new Set(racers(input).map((car) => car.carIdx));
  const qualified = input.qualifying.filter((carIdx) => present.has(carIdx));
  let order = qualified;
  if (input.heat) {
    const heatOrder = heatGridOrder(
      input.heat.rounds,
      input.sessionNum,
      input.raws.map(({ who }) => who),
      { teamRacing: input.teamRacing },
    );
    const isHeat = heatOrder.size === 0 || isHeatRaceName(input.heat.label);
    const kind = isHeat ? 'heat' : 'feature';
    const base = isHeat ? qualified : [...heatOrder.keys()].filter((carIdx) => present.has(carIdx));
    const invert = chooseInvert(input.heat, kind, base, input);
    if (!invert) return;
    order = invertTopN(base, invert.count);
    grid.check = checkGrid(kind, order, invert, input.cars);
  }

  const known = new Set(order);
  const others = input.raws
    .filter(({ who, place }) => !known.has(who.carIdx) && isPlaced(place) && input.racePhase === 'pre')
    .sort((a, b) => a.place - b.place);
  grid.slots = new Map(
    [...order, ...others.map(({ who }) => who.carIdx)].map((carIdx, i) => [carIdx, i + 1]),
  );
}

/**
 * Simulators list all drivers of an event with heats. Who sits this race out has no place in it and isn't there; before
 * anybody has a place nobody can tell.
 */
function racers({ cars, raws, heat }: GridInput): readonly SimCar[] {
  if (!heat || !raws.some(({ place }) => isPlaced(place))) return cars;
  return cars.filter((car, index) => car.trackLoc !== 'not-in-world' || isPlaced(raws[index]?.place));
}

interface Invert {
  count: number | 'all';
  fromApi: boolean;
  detected: boolean;
}

/** Null once the race has begun and nobody tells: the cars no longer stand as they started. */
function chooseInvert(
  heat: NonNullable<GridInput['heat']>,
  kind: GridCheck['kind'],
  base: readonly number[],
  { cars, racePhase }: GridInput,
): Invert | null {
  const set = heat.invert[kind];
  if (set !== 'auto') return { count: set, fromApi: false, detected: false };
  const api = heat.apiInvert?.[kind];
  if (api !== undefined && api !== 'auto') return { count: api, fromApi: true, detected: false };
  if (racePhase !== 'pre') return null;

  const standing = linedUp(cars);
  if (standing.length < 2 || outOfPlace(standing, base) === 0) {
    return { count: 0, fromApi: false, detected: false };
  }
  for (let count = 2; count <= base.length; count++) {
    if (outOfPlace(standing, invertTopN(base, count)) === 0) return { count, fromApi: false, detected: true };
  }
  const count = invertedFront(standing, base);
  return { count, fromApi: false, detected: count > 0 };
}

/** Somebody may have been sent to the end of the grid, from further back or from among them: the rest is turned round all the same. */
function invertedFront(standing: readonly number[], base: readonly number[]): number {
  const count = base.indexOf(standing[0] ?? -1) + 1;
  const expected = base.slice(0, count).reverse();
  const present = expected.filter((carIdx) => standing.includes(carIdx));
  let turned = 0;
  for (const carIdx of present) if (carIdx === standing[turned]) turned += 1;
  return turned >= CLEARLY_INVERTED && turned * 2 > present.length ? count : 0;
}

function checkGrid(
  kind: GridCheck['kind'],
  order: readonly number[],
  { count, fromApi, detected }: Invert,
  cars: GridInput['cars'],
): GridCheck {
  const standing = linedUp(cars);
  const misplaced = outOfPlace(standing, order);
  const field = order.length;
  return {
    kind,
    invert: count === 'all' || (field > 0 && count >= field) ? 'all' : count,
    field,
    outOfPlace: misplaced,
    matchesGrid: standing.length >= 2 && misplaced === 0,
    fromApi,
    detected,
    confirmed: standing.length > 0 && standing.length * 2 >= field,
    onGrid: standing.length,
  };
}

/** The cars that stand in a row of the grid, from the front. */
function linedUp(cars: GridInput['cars']): number[] {
  return cars
    .filter((car) => car.paceLine !== null && car.paceRow !== null)
    .sort((a, b) => (a.paceRow ?? 0) - (b.paceRow ?? 0) || (a.paceLine ?? 0) - (b.paceLine ?? 0))
    .map((car) => car.carIdx);
}

/** How many stand where the order has another car. Whom it doesn't know starts behind the others. */
function outOfPlace(standing: readonly number[], order: readonly number[]): number {
  const expected = order.filter((carIdx) => standing.includes(carIdx));
  const known = standing.filter((carIdx) => order.includes(carIdx));
  return known.filter((carIdx, i) => carIdx !== expected[i]).length;
}
