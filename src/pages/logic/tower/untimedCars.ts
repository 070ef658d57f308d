// Practice and qualifying: cars without a lap time have no place of their own.
import type { StandingsCar } from '#common/domain/live/payloads.ts';

export function hasBestLap({ bestLapTimeSec }: StandingsCar): boolean {
  return bestLapTimeSec !== null && bestLapTimeSec > 0;
}

export function timedCars(cars: readonly StandingsCar[]): StandingsCar[] {
  return cars.filter(hasBestLap);
}

/** They go to the end, by car number. The same list when every car has a time. */
export function orderUntimedLast(cars: readonly StandingsCar[]): readonly StandingsCar[] {
  const timed = timedCars(cars);
  if (timed.length === cars.length) return cars;
  const untimed = cars.filter((car) => !hasBestLap(car));
  return [...timed, ...untimed.sort(byCarNumber)];
}

function byCarNumber(a: StandingsCar, b: StandingsCar): number {
  return numberOf(a) - numberOf(b) || a.carNumber.localeCompare(b.carNumber) || a.carIdx - b.carIdx;
}

/** "A1" is no number and comes after all that are. */
function numberOf({ carNumber }: StandingsCar): number {
  const number = Number.parseInt(carNumber, 10);
  return Number.isNaN(number) ? Number.MAX_SAFE_INTEGER : number;
}
