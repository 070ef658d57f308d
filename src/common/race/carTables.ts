// What many readers ask of one list of cars. Each table is made when first asked for, once for each list, so a page
// full of graphics pays for it once a payload.
import { isPlaced } from '../domain/enums.ts';
import type { StandingsCar } from '../domain/live/payloads.ts';
import { oncePer } from '../lib/oncePer.ts';
import { normaliseCarNumber } from './carNumber.ts';
import { type IntervalChain, intervalChain, secondsApart } from './intervalChain.ts';
import { areAllLapsTold, lapTimeOrder, type TimedLap } from './laps.ts';
import { gapToLeader } from './relativeGap.ts';

type Cars = readonly StandingsCar[];

/** Sums of the same distances differ by less. */
const ROUNDING_SEC = 1e-6;

const byIdx = oncePer((cars: Cars) => firstBy(cars, (car) => car.carIdx));
const byCustId = oncePer((cars: Cars) => firstBy(cars, (car) => (car.custId > 0 ? car.custId : null)));

export function carByIdx(cars: Cars, carIdx: number | null | undefined): StandingsCar | null {
  return (typeof carIdx === 'number' && byIdx(cars).get(carIdx)) || null;
}

export function carByCustId(cars: Cars, custId: number | null | undefined): StandingsCar | null {
  return (typeof custId === 'number' && byCustId(cars).get(custId)) || null;
}

/**
 * The car that a number means. Operators see and choose the simulator's numbers, which count before those of a league; "7"
 * also finds car "07" where no car is exactly "7". Cars of two classes may have the same: then the one with that index is
 * meant, else always the same one.
 */
export function carByNumber(
  cars: Cars,
  carNumber: string,
  carIdx?: number | null | undefined,
): StandingsCar | null {
  const found = numbered(cars).get(carNumber) ?? numberedLoosely(cars).get(normaliseCarNumber(carNumber));
  return found?.find((car) => car.carIdx === carIdx) ?? found?.[0] ?? null;
}

const numbered = oncePer((cars: Cars) => byNumber(cars, (carNumber) => carNumber));
const numberedLoosely = oncePer((cars: Cars) => byNumber(cars, normaliseCarNumber));

function byNumber(cars: Cars, formOf: (carNumber: string) => string): ReadonlyMap<string, Cars> {
  // They change places during a race, and must not change roles with that.
  const inOrder = cars.toSorted((a, b) => a.carIdx - b.carIdx);
  const entries = [
    ...inOrder.map((car) => ({ car, number: formOf(car.simCarNumber ?? car.carNumber) })),
    ...inOrder
      .filter(({ simCarNumber }) => simCarNumber !== undefined)
      .map((car) => ({ car, number: formOf(car.carNumber) })),
  ];
  const groups = Map.groupBy(entries, ({ number }) => number);
  return new Map([...groups].map(([number, group]) => [number, group.map(({ car }) => car)]));
}

/** The cars with a place, by place. */
export const runningOrder = oncePer((cars: Cars) =>
  cars.filter((car) => isPlaced(car.position)).sort((a, b) => a.position - b.position),
);

/** All cars by place; those without one stand last. */
export const fieldByPlace = oncePer(
  (cars: Cars): Cars => [...runningOrder(cars), ...cars.filter((car) => !isPlaced(car.position))],
);

/** Class id → its cars with a place, by place in class. */
export const classOrders = oncePer((cars: Cars): ReadonlyMap<number, StandingsCar[]> => {
  const placed = cars.filter((car) => isPlaced(car.classPosition));
  return Map.groupBy(
    placed.sort((a, b) => a.classPosition - b.classPosition),
    (car) => car.classId,
  );
});

export const raceLeader = oncePer((cars: Cars) => cars.find((car) => car.position === 1) ?? null);

/** The car ahead in an order; null for the first one. */
export function carAhead(order: Cars, { carIdx }: Pick<StandingsCar, 'carIdx'>): StandingsCar | null {
  return carsAhead(order).get(carIdx) ?? null;
}

const carsAhead = oncePer(
  (order: Cars) => new Map(order.map((car, i) => [car.carIdx, order[i - 1] ?? null])),
);

/**
 * Seconds between two cars of a class: added up from car to car, since gaps to the overall leader are measured in his
 * laps; in his own class they tell it themselves. Null while not known.
 */
export function classGap(cars: Cars, ahead: StandingsCar, behind: StandingsCar): number | null {
  const isLeader = ahead.position === 1 && gapToLeader(ahead) === 0;
  if (isLeader) return gapToLeader(behind);
  const chain = classChains(cars).get(behind.classId);
  return chain ? secondsApart(chain, ahead.carIdx, behind.carIdx) : null;
}

/**
 * How far a car of the running order is behind another one, below 0 when it is ahead: within a class as its cars tell it,
 * else added up over all of them. Behind the overall leader it is the gap to him.
 */
function gapBetween(cars: Cars, from: StandingsCar, to: StandingsCar): number | null {
  const [ahead, behind] = to.position < from.position ? [to, from] : [from, to];
  const sec =
    ahead.classId === behind.classId
      ? classGap(cars, ahead, behind)
      : ahead.position === 1
        ? gapToLeader(behind)
        : secondsApart(fieldChain(cars), ahead.carIdx, behind.carIdx);
  return sec === null || ahead === from ? sec : 0 - sec;
}

/**
 * The same, also of a car that has lost time and keeps its place until the next timing line: till then the gaps to the
 * leader tell.
 */
export function distanceBetween(cars: Cars, from: StandingsCar, to: StandingsCar): number | null {
  const [gapFrom, gapTo] = [gapToLeader(from), gapToLeader(to)];
  return gapBetween(cars, from, to) ?? (gapFrom === null || gapTo === null ? null : gapTo - gapFrom);
}

const classChains = oncePer(
  (cars: Cars) =>
    new Map(
      [...classOrders(cars)].map(([classId, order]) => [
        classId,
        chainOf(order, (car) => car.classIntervalSec),
      ]),
    ),
);

const fieldChain = oncePer((cars: Cars) => chainOf(runningOrder(cars), (car) => car.intervalSec));

/**
 * A car that has spun keeps its place for a while, and the next one has no interval to it: gaps bridge that. They also
 * bridge a car of which nothing is known, else all behind it would have no gap.
 */
function chainOf(order: Cars, intervalOf: (car: StandingsCar) => number | null): IntervalChain {
  const [first] = order;
  const known = order.filter((car) => car === first || intervalOf(car) !== null || gapToLeader(car) !== null);
  let before = first;
  let lastGap = first ? gapToLeader(first) : null;
  let since = 0;
  const chain = intervalChain(known, (car) => {
    const gap = gapToLeader(car);
    const bridged = gap === null || lastGap === null ? null : gap - lastGap - since;
    const measured = carAhead(order, car) === before ? intervalOf(car) : null;
    const interval = measured ?? bridged;
    before = car;
    since += interval ?? 0;
    if (gap !== null) [lastGap, since] = [gap, 0];
    return interval;
  });
  return withoutLostPlaces(chain);
}

/** Who has fallen behind cars that are placed after him has no gap until the next timing line. */
function withoutLostPlaces(chain: IntervalChain): IntervalChain {
  const smallestBehind = new Map<number, number>();
  const inPlace = [...chain].reverse().filter(([, { stretch, sec }]) => {
    const smallest = smallestBehind.get(stretch) ?? Number.POSITIVE_INFINITY;
    if (sec - smallest > ROUNDING_SEC) return false;
    smallestBehind.set(stretch, sec);
    return true;
  });
  return new Map(inPlace.reverse());
}

/** The car with the fastest lap of this session. Nothing counts of who is disqualified. */
export const fastestCar = oncePer((cars: Cars) => fastestOf(cars));

export const fastestCarsOfClasses = oncePer(
  (cars: Cars): ReadonlyMap<number, StandingsCar | null> =>
    new Map([...Map.groupBy(cars, (car) => car.classId)].map(([id, ofClass]) => [id, fastestOf(ofClass)])),
);

function fastestOf(cars: Cars): StandingsCar | null {
  if (!areAllLapsTold(cars)) return null;
  let fastest: StandingsCar | null = null;
  let best: TimedLap | null = null;
  const inOrder = lapTimeOrder(cars);
  for (const car of cars) {
    const { bestLapTimeSec: sec, bestLapNum: lap, bestLapFromQual, carFlag } = car;
    if (sec === null || !(sec > 0) || bestLapFromQual || carFlag === 'dsq') continue;
    const own = { sec, lap };
    if (!best || inOrder(own, best) < 0) [fastest, best] = [car, own];
  }
  return fastest;
}

function firstBy<K>(cars: Cars, keyOf: (car: StandingsCar) => K | null): Map<K, StandingsCar> {
  const found = new Map<K, StandingsCar>();
  for (const car of cars) {
    const key = keyOf(car);
    if (key !== null && !found.has(key)) found.set(key, car);
  }
  return found;
}
