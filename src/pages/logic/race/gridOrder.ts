// The order in which the field starts: as it is lined up behind the pace car, else as the grid has it.
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { classGridRanks } from './places.ts';

type Cars = readonly StandingsCar[];

export interface PaceOrder {
  order: StandingsCar[];
  /** Car index → place in the line, and among the cars of the class. */
  overall: ReadonlyMap<number, number>;
  classRank: ReadonlyMap<number, number>;
}

export interface GridOrder {
  /** Null when the cars aren't lined up, or when the grid tells it better. */
  pace: PaceOrder | null;
  /** Car index → place on the grid among the cars of the class. */
  gridRank: ReadonlyMap<number, number>;
  hasGrid: boolean;
  slotOf: (car: StandingsCar) => number | null;
  /** Whether the car takes part in the start. */
  includes: (car: StandingsCar) => boolean;
  /** Sorts the field; infinite for a car without a place. */
  orderKey: (car: StandingsCar) => number;
}

/** Null unless the simulator has lined up at least half of the gridded field. */
export function paceOrder(cars: Cars): PaceOrder | null {
  const lined = cars.filter((car) => car.paceLine !== null && car.paceRow !== null);
  const gridded = cars.filter((car) => slotOf(car) !== null);
  if (lined.length < 2 || lined.length * 2 < gridded.length) return null;
  const isOutside = ({ paceLine }: StandingsCar) => Number((paceLine ?? 0) > 0);
  return numbered(
    lined.sort(
      (a, b) => (a.paceRow ?? 0) - (b.paceRow ?? 0) || isOutside(a) - isOutside(b) || a.position - b.position,
    ),
  );
}

/** `preRace`: cars that have a start place but don't stand on the grid yet are still expected there. */
export function gridOrder(cars: Cars, { preRace }: { preRace: boolean }): GridOrder {
  const lined = paceOrder(cars);
  const gridRank = classGridRanks(cars);
  const missing =
    preRace && lined ? cars.filter((car) => !lined.overall.has(car.carIdx) && slotOf(car) !== null) : [];
  // Lined up as on the grid: then the grid also says where the missing cars belong, else they go to the back.
  const gridRules = lined !== null && missing.length > 0 && followsGrid(lined.order);
  const pace = lined && !gridRules ? numbered([...lined.order, ...missing.sort(bySlot)]) : null;
  const hasGrid = gridRules || gridRank.size > 0;
  const paceSlot = (car: StandingsCar) => lined?.overall.get(car.carIdx) ?? null;

  function includes(car: StandingsCar): boolean {
    if (car.offGrid && !preRace) return false;
    if (gridRules) return slotOf(car) !== null || paceSlot(car) !== null;
    if (pace) return pace.overall.has(car.carIdx) || (preRace && slotOf(car) !== null);
    return hasGrid ? gridRank.has(car.carIdx) : isPlaced(car.position);
  }

  function orderKey(car: StandingsCar): number {
    const key = pace
      ? (pace.overall.get(car.carIdx) ?? slotOf(car))
      : hasGrid
        ? (slotOf(car) ?? paceSlot(car))
        : car.position;
    return key ?? Number.POSITIVE_INFINITY;
  }
  return { pace, gridRank, hasGrid, slotOf, includes, orderKey };
}

function slotOf({ startPosition }: StandingsCar): number | null {
  return isPlaced(startPosition) ? startPosition : null;
}

function bySlot(a: StandingsCar, b: StandingsCar): number {
  return (slotOf(a) ?? 0) - (slotOf(b) ?? 0);
}

function followsGrid(order: Cars): boolean {
  const slots = order.map(slotOf);
  return slots.every((slot, index) => slot !== null && slot >= (slots[index - 1] ?? 0));
}

function numbered(order: StandingsCar[]): PaceOrder {
  const classes = [...Map.groupBy(order, (car) => car.classId).values()];
  return {
    order,
    overall: new Map(order.map((car, index) => [car.carIdx, index + 1])),
    classRank: new Map(classes.flatMap((ofClass) => ofClass.map((car, index) => [car.carIdx, index + 1]))),
  };
}
