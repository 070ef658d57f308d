// The field as it stands on the grid: row by row, class after class.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { lapTimesApart } from '#common/race/laps.ts';
import { gridOrder } from '../../../logic/race/gridOrder.ts';

type Cars = readonly StandingsCar[];

export interface GridRow {
  /** On the pole side. */
  pole: StandingsCar;
  /** Beside it; null at the end of a class with an odd number of cars. */
  second: StandingsCar | null;
  className: string;
  classColor: string;
}

export interface GridField {
  /** In the order of the start. */
  cars: Cars;
  rows: readonly GridRow[];
  multiClass: boolean;
  /** Place on the grid among the cars of the class; 0 for a car without one. */
  boxPosOf: (car: StandingsCar) => number;
  overallPosOf: (car: StandingsCar) => number;
  /** Seconds behind the best time of the class; negative when faster, null for its pole and without a time. */
  qualGapOf: (car: StandingsCar) => number | null;
}

/** `preRace`: cars that still have to take their place are shown there. */
export function buildGridField(all: Cars, preRace: boolean): GridField {
  const { pace, gridRank, hasGrid, slotOf, includes, orderKey } = gridOrder(all, { preRace });
  const cars = all.filter(includes).sort((a, b) => orderKey(a) - orderKey(b));
  const classes = [...Map.groupBy(cars, (car) => car.classId).values()];

  // Without a grid by the order: a car that was disqualified has left a place open.
  function boxPosOf(car: StandingsCar): number {
    if (!pace && !hasGrid) return (classes.find((one) => one.includes(car)) ?? []).indexOf(car) + 1;
    return pace?.classRank.get(car.carIdx) ?? gridRank.get(car.carIdx) ?? 0;
  }
  function overallPosOf(car: StandingsCar): number {
    if (!pace && !hasGrid) return cars.indexOf(car) + 1;
    return pace?.overall.get(car.carIdx) ?? slotOf(car) ?? car.position;
  }
  const poleTimes = classPoleTimes(cars, boxPosOf);
  function qualGapOf(car: StandingsCar): number | null {
    const poleSec = poleTimes.get(car.classId);
    const sec = qualTimeOf(car);
    return boxPosOf(car) === 1 || poleSec === undefined || sec === null ? null : lapTimesApart(sec, poleSec);
  }
  return {
    cars,
    rows: classes.flatMap(rowsOf),
    multiClass: classes.length > 1,
    boxPosOf,
    overallPosOf,
    qualGapOf,
  };
}

/** Class id → the time of the car that starts first in its class, seconds. */
export function classPoleTimes(
  cars: Cars,
  boxPosOf: (car: StandingsCar) => number,
): ReadonlyMap<number, number> {
  return new Map(
    cars.flatMap((car): [number, number][] => {
      const sec = boxPosOf(car) === 1 ? qualTimeOf(car) : null;
      return sec === null ? [] : [[car.classId, sec]];
    }),
  );
}

/** Null without a valid lap. */
export function qualTimeOf({ bestQualLapTimeSec: sec }: StandingsCar): number | null {
  return sec !== null && Number.isFinite(sec) && sec > 0 ? sec : null;
}

/** What the first car of a class is called: beside "P4" it stands on no pole but that of its class. */
export const poleKey = (overallPos: number) =>
  overallPos > 1 ? 'overlay.gridIntro.classPole' : 'overlay.gridIntro.polePosition';

/** Seconds between the fastest and the slowest of these cars, wherever they start; null while one of them has no time. */
export function timesWithin(cars: Cars): number | null {
  const secs = cars.flatMap((car) => qualTimeOf(car) ?? []);
  return cars.length > 1 && secs.length === cars.length
    ? lapTimesApart(Math.max(...secs), Math.min(...secs))
    : null;
}

export function carsOfRow({ pole, second }: GridRow): StandingsCar[] {
  return second ? [pole, second] : [pole];
}

function rowsOf(ofClass: Cars): GridRow[] {
  return ofClass.flatMap((pole, index) => {
    if (index % 2 === 1) return [];
    const { className, classColor } = pole;
    return { pole, second: ofClass[index + 1] ?? null, className, classColor };
  });
}
